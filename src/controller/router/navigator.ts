// The stack of opened screens. It lives in memory only: parameters carry tokens and personal data,
// so neither the address nor the browser's history knows them.
import type { ReactNode } from 'react';
import { interceptBack } from '@/platform/back_button';
import { ChangeNotifier } from '@/utils/change_notifier';
import { nextKey, type Overlay, type ScreenRoute } from './screen_route';

export interface PushOptions {
  /** Close every screen below the new one. */
  clearStack?: boolean;
  /** Take the place of the screen on top. */
  replace?: boolean;
}

export interface OverlayOptions {
  /** What a back press does; it closes the overlay when not given. */
  onBack?: () => void;
}

/** How long a closed screen, dialog or sheet stays visible while it moves away. */
const transitionMs = 250;

class Navigator extends ChangeNotifier {
  /** All screens that are drawn, lowest first, closed ones on their way out included. */
  screens: ScreenRoute[] = [];

  get open(): ScreenRoute[] {
    return this.screens.filter((screen) => !screen.leaving);
  }

  get top(): ScreenRoute | undefined {
    return this.screens.findLast((screen) => !screen.leaving);
  }

  /** Whether the user's name lies over the screen on top. */
  get isWatermarked(): boolean {
    return this.open.findLast(({ watermark }) => watermark !== undefined)?.watermark ?? false;
  }

  get canPop(): boolean {
    return this.open.length > 1;
  }

  /** Opens a screen; the result comes when it closes. */
  push(screen: ScreenRoute, onBack: () => void, options: PushOptions = {}): Promise<unknown> {
    const covered = options.clearStack ? this.open : options.replace ? this.open.slice(-1) : [];
    screen.opened(interceptBack(onBack));
    this.screens = [...this.screens, screen];
    this.leave(covered);
    return screen.closed;
  }

  /** Closes the screen on top; the last one stays. */
  pop(result?: unknown): void {
    if (this.canPop) this.leave(this.open.slice(-1), result);
  }

  private leave(closing: ScreenRoute[], result?: unknown): void {
    for (const screen of closing) screen.close(result);
    this.notifyListeners();
    if (closing.length === 0) return;
    setTimeout(() => {
      this.screens = this.screens.filter((screen) => !closing.includes(screen));
      this.notifyListeners();
    }, transitionMs);
  }

  /**
   * Lays something over the screen on top, where it stays until it is closed or its screen goes. The
   * result comes when it has closed.
   */
  showOverlay<T>(
    draw: (close: (result?: T) => void) => ReactNode,
    { onBack }: OverlayOptions = {},
  ): Promise<T | undefined> {
    const screen = this.top;
    if (!screen) return Promise.resolve(undefined);
    return new Promise((resolve) => {
      const key = nextKey();
      const close = (result?: T) => {
        if (overlay.leaving) return;
        overlay.leaving = true;
        releaseBack();
        this.notifyListeners();
        resolve(result);
        setTimeout(() => {
          screen.overlays = screen.overlays.filter((other) => other !== overlay);
          this.notifyListeners();
        }, transitionMs);
      };
      const releaseBack = interceptBack(onBack ?? (() => close()));
      const overlay: Overlay = {
        key,
        content: draw(close),
        close: () => close(),
        leaving: false,
      };
      screen.overlays = [...screen.overlays, overlay];
      this.notifyListeners();
    });
  }

  setWatermark(screen: ScreenRoute, watermark: boolean): void {
    screen.watermark = watermark;
    this.notifyListeners();
  }
}

export const navigator = new Navigator();
