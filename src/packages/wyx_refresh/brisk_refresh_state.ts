// Decides when a list refreshes and when it loads more.
import type { LoadIndicator, RefreshIndicator } from './indicators';
import { Overscroll, type OverscrollOwner } from './overscroll';
import type { WYXRefreshController } from './wyx_refresh_controller';

/** The height of the header and of the footer. */
const indicatorHeight = 60;

export class BriskRefreshState implements OverscrollOwner {
  onRefresh!: () => Promise<unknown>;
  onLoading?: () => Promise<unknown>;
  private scroller!: HTMLElement;
  private overscroll!: Overscroll;
  /** Whether all rows are in view, so that a waiting footer shows only when they are pulled up. */
  private isShort = true;
  /** One movement loads once, so that a failure isn't repeated all the way. */
  private hasLoaded = false;
  private closing?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly controller: WYXRefreshController,
    private readonly header: RefreshIndicator,
    private readonly footer: LoadIndicator,
  ) {}

  /** Serves the element on the screen until the returned function is called. */
  attach(scroller: HTMLElement): () => void {
    const content = scroller.firstElementChild as HTMLElement;
    const end = new AbortController();
    const options = { passive: true, signal: end.signal };
    const startMovement = () => {
      this.hasLoaded = false;
    };
    scroller.addEventListener('touchstart', startMovement, options);
    scroller.addEventListener('scrollend', startMovement, options);
    this.scroller = scroller;
    this.overscroll = new Overscroll(scroller, content, this);
    this.overscroll.listen(options);

    const sizes = new ResizeObserver(() => requestAnimationFrame(() => this.measure()));
    sizes.observe(scroller);
    sizes.observe(content);

    this.controller.view = this;
    this.controller.header.value = 'idle';
    const firstFrame = requestAnimationFrame(() => {
      if (this.controller.initialRefresh) this.refresh();
    });
    return () => {
      end.abort();
      sizes.disconnect();
      cancelAnimationFrame(firstFrame);
      clearTimeout(this.closing);
      this.controller.view = undefined;
    };
  }

  private measure(): void {
    const content = this.scroller.firstElementChild as HTMLElement;
    const footer = content.querySelector<HTMLElement>(':scope > [data-waiting]');
    const height = footer ? footer.offsetTop : content.offsetHeight;
    this.isShort = height <= this.scroller.clientHeight;
    this.scroller.toggleAttribute('data-short', this.isShort);
  }

  refresh(): void {
    const { controller } = this;
    if (controller.header.value === 'refreshing') return;
    clearTimeout(this.closing);
    controller.header.value = 'refreshing';
    controller.resetNoData();
    this.overscroll.open(indicatorHeight);
    this.scroller.scrollTo({ top: 0, behavior: 'smooth' });
    this.run(
      () => this.onRefresh(),
      () => controller.refreshCompleted(),
      () => controller.refreshFailed(),
    );
  }

  closeHeader(): void {
    this.closing = setTimeout(() => this.overscroll.open(0), this.header.resultTime);
  }

  get mostPullUp(): number {
    const canLoad = this.onLoading && this.controller.footer.value !== 'noMore';
    return canLoad && this.isShort ? indicatorHeight : 0;
  }

  pulled(): void {
    const { past, opened } = this.overscroll;
    if (opened === 0) {
      this.controller.header.value = past >= this.header.trigger ? 'canRefresh' : 'idle';
    }
    this.scrolled();
  }

  /** Loads more, or lets the finger do it, when the end is near. */
  scrolled(): void {
    const { footer, header } = this.controller;
    const { isTouched, isTowardsEnd } = this.overscroll;
    const isBusy = header.value === 'refreshing' || footer.value === 'loading';
    if (!this.onLoading || isBusy || footer.value === 'noMore' || this.hasLoaded) return;
    // Rows that have just come may still have had the height that was reckoned for them.
    this.measure();
    const isReady = footer.value === 'canLoading';
    if (!this.isEndNear()) {
      if (isReady && this.isShort) footer.value = 'idle';
    } else if (isReady || isTowardsEnd) {
      if (isTouched && (this.isShort || !this.footer.isEager)) footer.value = 'canLoading';
      else this.load();
    }
  }

  released(): void {
    if (this.controller.header.value === 'canRefresh') this.refresh();
    else this.scrolled();
  }

  settled(): void {
    const { header } = this.controller;
    if (this.overscroll.opened === 0) header.value = 'idle';
  }

  private isEndNear(): boolean {
    if (this.isShort) return -this.overscroll.past >= this.footer.trigger;
    const { scrollTop, scrollHeight, clientHeight } = this.scroller;
    return scrollTop > 2 && scrollHeight - clientHeight - scrollTop <= this.footer.reach;
  }

  private load(): void {
    const { controller } = this;
    this.hasLoaded = true;
    controller.footer.value = 'loading';
    this.run(
      async () => this.onLoading?.(),
      () => controller.loadComplete(),
      () => controller.loadFailed(),
    );
  }

  private run(callback: () => Promise<unknown>, completed: () => void, failed: () => void): void {
    callback().then(
      (result) => (result === false ? failed() : completed()),
      (error) => {
        failed();
        throw error;
      },
    );
  }
}
