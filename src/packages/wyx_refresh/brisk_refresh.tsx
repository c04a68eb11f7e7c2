import { type ReactNode, useLayoutEffect, useMemo, useRef } from 'react';
import css from './brisk_refresh.module.css';
import { BriskRefreshState } from './brisk_refresh_state';
import {
  ClassicFooter,
  ClassicHeader,
  type LoadIndicator,
  type RefreshIndicator,
  SpokenStatus,
} from './indicators';
import type { WYXRefreshController } from './wyx_refresh_controller';

export interface RefreshProps {
  controller: WYXRefreshController;
  /**
   * Fetches the first rows again; the header shows the refresh until the promise settles. It failed
   * when the promise does, or gives false.
   */
  onRefresh: () => Promise<unknown>;
  /** Fetches the next rows, and fails alike. Without it the list has no footer. */
  onLoading?: () => Promise<unknown>;
  /** The rows, or what stands in their place: with `flex: 1` it fills the list. */
  children?: ReactNode;
}

interface Props extends RefreshProps {
  header: RefreshIndicator;
  footer: LoadIndicator;
}

/** A scrolling list that is pulled down to refresh it, and up past its end to load more. */
export function BriskRefresh({
  controller,
  header,
  footer,
  onRefresh,
  onLoading,
  children,
}: Props) {
  const state = useMemo(
    () => new BriskRefreshState(controller, header, footer),
    [controller, header, footer],
  );
  const list = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    state.onRefresh = onRefresh;
    state.onLoading = onLoading;
  });
  useLayoutEffect(() => state.attach(list.current!), [state]);
  const indicator = { controller, header, footer };
  return (
    <div ref={list} className={css.list}>
      <div className={css.content}>
        <ClassicHeader {...indicator} />
        {children}
        {onLoading && <ClassicFooter {...indicator} />}
      </div>
      <SpokenStatus {...indicator} />
    </div>
  );
}
