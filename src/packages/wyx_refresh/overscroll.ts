// Lets a finger pull the content of a scrolling element past its ends. Between them the browser
// scrolls as it always does: no listener can hold it back, and only while the content is pulled
// does the element (by its style for `data-pulled`) not scroll.
import { resist, springBack } from './refresh_physics';

/** How far the content can be pulled down, with what is open above it. */
const mostPull = 120;
const frame = 1000 / 60;

interface Finger {
  x: number;
  y: number;
  scrollTop: number;
  time: number;
  /** Pixels per second, downwards; unknown until the finger has moved. */
  velocity?: number;
}

export interface OverscrollOwner {
  /** How far the content can be pulled up past its end now. */
  readonly mostPullUp: number;
  /** The finger has pulled the content, or pushes against an end. */
  pulled(): void;
  scrolled(): void;
  released(): void;
  /** The content is back in its place. */
  settled(): void;
}

export class Overscroll {
  /** How far the content is pulled down from its place, or up when negative. */
  past = 0;
  /** How much is open above the content; its place is below that. */
  opened = 0;
  /** Whether the last move went towards the end of the list. */
  isTowardsEnd = false;
  private finger?: Finger;
  private animation?: Animation;
  private scrollTop = 0;

  constructor(
    private readonly scroller: HTMLElement,
    private readonly content: HTMLElement,
    private readonly owner: OverscrollOwner,
  ) {}

  get isTouched(): boolean {
    return this.finger !== undefined;
  }

  /** Begins with the content in its place. */
  listen(options: AddEventListenerOptions): void {
    this.pull(0);
    this.scroller.addEventListener('touchstart', this.touchStart, options);
    this.scroller.addEventListener('touchmove', this.touchMove, options);
    this.scroller.addEventListener('touchend', this.touchEnd, options);
    this.scroller.addEventListener('touchcancel', this.touchEnd, options);
    this.scroller.addEventListener('scroll', this.scroll, options);
  }

  /** Opens a space above the content, or closes it. What the user sees stays where it is. */
  open(height: number): void {
    this.stop();
    const past = this.past - this.scroller.scrollTop - (height - this.opened);
    this.opened = height;
    this.pull(Math.max(past, 0));
    this.scroller.scrollTop = Math.max(-past, 0);
    this.scrollTop = this.scroller.scrollTop;
    if (!this.finger) this.settle();
  }

  /** Lets the content spring back into its place. */
  private settle(velocity = 0): void {
    this.stop();
    if (this.past === 0) {
      this.owner.settled();
      return;
    }
    const side = Math.sign(this.past);
    const frames = springBack(side * this.past, side * velocity);
    const most = this.mostPast(side);
    this.animation = this.content.animate(
      frames.map((past) => ({ transform: this.transform(side * Math.min(past, most)) })),
      (frames.length - 1) * frame,
    );
    this.animation.onfinish = () => {
      this.pull(0);
      this.owner.settled();
    };
    this.content.style.transform = this.transform(0);
  }

  /** Stops the content where it is. */
  private stop(): void {
    if (this.animation?.playState !== 'running') return;
    const { m42 } = new DOMMatrixReadOnly(getComputedStyle(this.content).transform);
    this.animation.cancel();
    this.pull(m42 - this.opened);
  }

  private pull(past: number): void {
    this.past = past;
    this.content.style.transform = this.transform(past);
    this.scroller.toggleAttribute('data-pulled', past !== 0);
  }

  private mostPast(side: number): number {
    return side > 0 ? mostPull - this.opened : this.owner.mostPullUp;
  }

  private transform(past: number): string {
    return `translateY(${this.opened + past}px)`;
  }

  private readonly touchStart = ({ target, touches: [touch], timeStamp: time }: TouchEvent) => {
    target!.addEventListener('touchend', this.touchEndOfRemoved, { once: true, passive: true });
    this.stop();
    this.isTowardsEnd = false;
    this.finger = {
      x: touch.clientX,
      y: touch.clientY,
      scrollTop: this.scroller.scrollTop,
      time,
    };
  };

  private readonly touchMove = ({ touches: [touch], timeStamp: time }: TouchEvent) => {
    const before = this.finger;
    if (!before) return;
    const { clientX: x, clientY: y } = touch;
    const { scrollTop, scrollHeight, clientHeight } = this.scroller;
    const delta = y - before.y;
    this.finger = {
      x,
      y,
      scrollTop,
      time,
      velocity: (delta / Math.max(time - before.time, 1)) * 1000,
    };
    // By its first move the browser recognises a gesture; only then anything follows the finger.
    if (before.velocity === undefined) {
      if (Math.abs(x - before.x) > Math.abs(delta)) this.finger = undefined;
      return;
    }
    // While the list scrolls, it follows the finger already.
    if (delta === 0 || scrollTop !== before.scrollTop) return;
    this.isTowardsEnd = delta < 0;
    const isAtEdge = delta > 0 ? scrollTop <= 0 : scrollTop >= scrollHeight - clientHeight - 1;
    if (this.past === 0 && !isAtEdge) return;
    const side = Math.sign(this.past || delta);
    const past = side * this.past + resist(side * this.past, side * delta, clientHeight);
    this.pull(side * Math.max(0, Math.min(past, this.mostPast(side))));
    this.owner.pulled();
  };

  private readonly touchEnd = (event: TouchEvent) => {
    // Another finger is still there.
    if (event.touches.length > 0) return this.touchStart(event);
    const { time = 0, velocity = 0 } = this.finger ?? {};
    this.finger = undefined;
    this.owner.released();
    this.settle(event.timeStamp - time < 50 ? velocity : 0);
  };

  /** Once the touched row has been taken off the list, only the row itself hears the finger leave. */
  private readonly touchEndOfRemoved = (event: Event) => {
    if (!(event.target as Node).isConnected) this.touchEnd(event as TouchEvent);
  };

  private readonly scroll = () => {
    const { scrollTop } = this.scroller;
    this.isTowardsEnd = scrollTop > this.scrollTop;
    this.scrollTop = scrollTop;
    this.owner.scrolled();
  };
}
