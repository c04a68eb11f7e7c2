// What a page holds of its list: how far its refresh and its loading are, and the means to end them.

/** The header's state. */
export type RefreshStatus = 'idle' | 'canRefresh' | 'refreshing' | 'completed' | 'failed';
/** The footer's state. */
export type LoadStatus = 'idle' | 'canLoading' | 'loading' | 'noMore' | 'failed';

/** One value that tells its listeners when it has changed. */
export class RefreshNotifier<T> {
  private readonly listeners = new Set<() => void>();

  constructor(private held: T) {}

  get value(): T {
    return this.held;
  }

  set value(value: T) {
    if (value === this.held) return;
    this.held = value;
    for (const listener of [...this.listeners]) listener();
  }

  /** Listens until the returned function is called. */
  readonly addListener = (listener: () => void): (() => void) => {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  };
}

/** The list on the screen, as far as its controller drives it. */
interface RefreshView {
  refresh(): void;
  /** Takes the result of a refresh away after a while. */
  closeHeader(): void;
}

export class WYXRefreshController {
  readonly header = new RefreshNotifier<RefreshStatus>('idle');
  readonly footer = new RefreshNotifier<LoadStatus>('idle');
  /** Whether the list refreshes by itself as soon as it is shown. */
  initialRefresh: boolean;
  view?: RefreshView;

  constructor({ initialRefresh = false } = {}) {
    this.initialRefresh = initialRefresh;
  }

  /** Refreshes the list as if the user had pulled it. */
  requestRefresh(): void {
    this.view?.refresh();
  }

  refreshCompleted(): void {
    this.endRefresh('completed');
  }

  refreshFailed(): void {
    this.endRefresh('failed');
  }

  loadComplete(): void {
    this.endLoading('idle');
  }

  loadFailed(): void {
    this.endLoading('failed');
  }

  /** The list ends here: it loads no more until the next refresh. */
  loadNoData(): void {
    this.footer.value = 'noMore';
  }

  /** Lets the list load more again, whatever became of the last attempt. */
  resetNoData(): void {
    this.footer.value = 'idle';
  }

  private endRefresh(result: 'completed' | 'failed'): void {
    if (this.header.value !== 'refreshing') return;
    this.header.value = result;
    this.view?.closeHeader();
  }

  private endLoading(result: 'idle' | 'failed'): void {
    if (this.footer.value === 'loading') this.footer.value = result;
  }
}
