// Draws the opened screens, each with what lies over it.
import { Component, Fragment, type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import { navigator } from '@/controller/router/navigator';
import type { ScreenRoute } from '@/controller/router/screen_route';
import { dropEarlyTaps, dropSecondTap } from '@/platform/second_tap';
import { ProviderConfig } from '@/provider/provider_config';
import { RouteContext, useNotifier } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { handleException } from '@/utils/handle_exception';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { UserWatermark } from './custom_watarmark';
import css from './screen_stack.module.css';

const failure = '页面出现异常';

export function ScreenStack() {
  const { screens, top, isWatermarked } = useNotifier(navigator);
  const topIndex = top ? screens.indexOf(top) : -1;
  return (
    <>
      {screens.map((screen, index) => (
        <Screen
          key={screen.key}
          screen={screen}
          isTop={screen === top}
          className={index > topIndex ? css.leaving : css.screen}
        />
      ))}
      {isWatermarked && <UserWatermark />}
    </>
  );
}

interface ScreenProps {
  screen: ScreenRoute;
  isTop: boolean;
  className: string;
}

function Screen({ screen, isTop, className }: ScreenProps) {
  const section = useFocus(isTop);
  return (
    <section
      ref={section}
      className={className}
      data-fades={screen.fades || undefined}
      inert={!isTop}
      aria-hidden={screen.leaving || undefined}
    >
      <Layer isTop={isTop && !screen.topOverlay} className={css.page}>
        <ErrorBoundary>
          <RouteContext value={screen}>
            <Page screen={screen} />
          </RouteContext>
        </ErrorBoundary>
      </Layer>
      {screen.overlays.map((overlay) => (
        <Layer
          key={overlay.key}
          isDialog
          isTop={isTop && overlay === screen.topOverlay}
          isLeaving={overlay.leaving}
        >
          <ErrorBoundary onFailure={overlay.close}>{overlay.content}</ErrorBoundary>
        </Layer>
      ))}
    </section>
  );
}

interface LayerProps {
  /** Whether the user can reach it. */
  isTop: boolean;
  isDialog?: boolean;
  isLeaving?: boolean;
  className?: string;
  children: ReactNode;
}

/** A page, or a dialog or sheet over it. */
function Layer({ isTop, isDialog, isLeaving, className, children }: LayerProps) {
  const layer = useRef<HTMLDivElement>(null);
  // The first of two quick taps may have opened it, or closed what lay over it.
  useLayoutEffect(() => {
    if (!isTop) return;
    if (isDialog) dropEarlyTaps(layer.current!);
    else dropSecondTap();
  }, [isTop, isDialog]);
  return (
    <div
      ref={layer}
      className={className}
      inert={!isTop}
      data-leaving={isLeaving || undefined}
      aria-hidden={isLeaving || undefined}
    >
      {children}
    </div>
  );
}

/**
 * Screen readers go on where the focus is: at the title of a screen that has opened, and at the
 * button that was left when the user comes back.
 */
function useFocus(isTop: boolean) {
  const section = useRef<HTMLElement>(null);
  const left = useRef<Element>(null);
  useLayoutEffect(() => {
    if (!isTop) return;
    const screen = section.current!;
    if (!screen.contains(document.activeElement)) {
      const title = screen.querySelector('h1');
      if (title) title.tabIndex = -1;
      // A field would bring its keyboard back.
      const next = left.current instanceof HTMLButtonElement ? left.current : title;
      next?.focus({ preventScroll: true });
    }
    return () => {
      left.current = document.activeElement;
    };
  }, [isTop]);
  return section;
}

function Page({ screen }: { screen: ScreenRoute }): ReactNode {
  const [page] = useState(() => {
    const { ProviderModel: model, NotifierType: type } = screen.map;
    const view = <screen.view />;
    return model
      ? ProviderConfig.getNotifierProvider(String(model), view, type ? String(type) : undefined)
      : view;
  });
  return page;
}

interface BoundaryProps {
  /** Takes away what cannot be drawn; without it the user may try again. */
  onFailure?: () => void;
  children: ReactNode;
}

/** A page, dialog or sheet that cannot be drawn takes no other with it. */
class ErrorBoundary extends Component<BoundaryProps, { attempt: number; failed: boolean }> {
  override state = { attempt: 0, failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  override componentDidCatch(error: unknown) {
    handleException(error);
    if (!this.props.onFailure) return;
    Alert(failure);
    this.props.onFailure();
  }

  override render() {
    const { attempt, failed } = this.state;
    if (!failed) return <Fragment key={attempt}>{this.props.children}</Fragment>;
    if (this.props.onFailure) return null;
    return (
      <div className={css.failed} role="alert">
        <p>{failure}</p>
        <WYXTextButton
          text="重试"
          onPressed={() => this.setState({ attempt: attempt + 1, failed: false })}
        />
        {navigator.canPop && <WYXTextButton text="返回" onPressed={() => navigator.pop()} />}
      </div>
    );
  }
}
