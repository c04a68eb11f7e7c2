// What the user sees above and below a list: an icon and a text for each state.
import { useSyncExternalStore } from 'react';
import css from './indicators.module.css';
import type {
  LoadStatus,
  RefreshNotifier,
  RefreshStatus,
  WYXRefreshController,
} from './wyx_refresh_controller';

/** How a list is refreshed, and what its header says. */
export interface RefreshIndicator {
  /** How far the list is pulled down before letting go refreshes it. */
  trigger: number;
  /** How long the result stays, in milliseconds. */
  resultTime: number;
  texts: Record<RefreshStatus, string>;
}

/** How a list loads more, and what its footer says. */
export interface LoadIndicator {
  /** How far a list that fits its place is pulled up before letting go loads more. */
  trigger: number;
  /** How much of any other list may be left below when it loads more. */
  reach: number;
  /** Loads as soon as the end is near, while the finger still moves the list. */
  isEager: boolean;
  texts: Record<LoadStatus, string>;
}

interface Props {
  controller: WYXRefreshController;
  header: RefreshIndicator;
  footer: LoadIndicator;
}

const icons = {
  down: 'M12 4v16M5 13l7 7 7-7',
  up: 'M12 20V4M5 11l7-7 7 7',
  refresh: 'M20 4v6h-6M20 10a8.2 8.2 0 1 0 0 4.5',
  renew: 'M19 4v5h-5M5 20v-5h5M19 9A8 8 0 0 0 4.5 10M5 15a8 8 0 0 0 14.5-1',
  done: 'M4 12.5l5.5 5.5L20 7',
  error: 'M12 7v6M12 16.5v.5M3 12a9 9 0 1 0 18 0a9 9 0 1 0-18 0',
};

function Icon({ path }: { path: string }) {
  return (
    <svg viewBox="0 0 24 24" aria-hidden>
      <path d={path} />
    </svg>
  );
}

const spinner = <i className={css.spinner} />;

const headerIcons = {
  idle: <Icon path={icons.down} />,
  canRefresh: <Icon path={icons.refresh} />,
  refreshing: spinner,
  completed: <Icon path={icons.done} />,
  failed: <Icon path={icons.error} />,
};

const footerIcons = {
  idle: <Icon path={icons.up} />,
  canLoading: <Icon path={icons.renew} />,
  loading: spinner,
  noMore: null,
  failed: <Icon path={icons.error} />,
};

function useStatus<T>(notifier: RefreshNotifier<T>): T {
  return useSyncExternalStore(notifier.addListener, () => notifier.value);
}

export function ClassicHeader({ controller, header }: Props) {
  const status = useStatus(controller.header);
  return (
    <div className={css.header} aria-hidden>
      {headerIcons[status]}
      {header.texts[status]}
    </div>
  );
}

export function ClassicFooter({ controller, footer }: Props) {
  const status = useStatus(controller.footer);
  const isWaiting = status === 'idle' || status === 'canLoading';
  return (
    <div className={css.footer} data-waiting={isWaiting || undefined} aria-hidden>
      {footerIcons[status]}
      {footer.texts[status]}
    </div>
  );
}

/** Tells a screen reader what the list does, and how that ended. */
export function SpokenStatus({ controller, header, footer }: Props) {
  const refresh = useStatus(controller.header);
  const load = useStatus(controller.footer);
  const isRefreshing = refresh !== 'idle' && refresh !== 'canRefresh';
  const isLoading = load !== 'idle' && load !== 'canLoading';
  return (
    <p className={css.spoken} role="status">
      {isRefreshing ? header.texts[refresh] : isLoading && footer.texts[load]}
    </p>
  );
}
