// Two fingers or a double tap enlarge what a view shows. The browser does the moving: the enlarged
// content is larger than the view, so one finger scrolls it, and past its edge whatever lies around.

const doubleTapZoom = 2.5;
const doubleTap = { ms: 300, distance: 40 };
/** How far two fingers get beyond the limits before the content springs back. */
const give = 1.3;

interface Spread {
  x: number;
  y: number;
  distance: number;
}

/** The content takes its size from `--zoom` and lies in an element that is as large. */
export function makeZoomable(view: HTMLElement, maxZoom: number): () => void {
  const content = view.firstElementChild!.firstElementChild as HTMLElement;
  let zoom = 1;
  let pinch: { start: Spread; now: Spread; left: number; top: number } | undefined;
  let settling: Animation | undefined;
  let lastTap = { x: 0, y: 0, time: Number.NEGATIVE_INFINITY };

  /** The size that the two fingers ask for, as a factor of the one before. */
  const pinched = ({ start, now }: { start: Spread; now: Spread }) =>
    clamp((zoom * now.distance) / start.distance, 1 / give, maxZoom * give) / zoom;

  function onTouchStart(event: TouchEvent) {
    if (event.touches.length !== 2) return;
    // Or the browser would scroll with both fingers.
    event.preventDefault();
    settling?.finish();
    const start = spread(event.touches);
    const { left, top } = content.getBoundingClientRect();
    pinch = { start, now: start, left, top };
    content.style.willChange = 'transform';
  }

  function onTouchMove(event: TouchEvent) {
    if (!pinch || event.touches.length !== 2) return;
    if (event.cancelable) event.preventDefault();
    const { start, left, top } = pinch;
    pinch.now = spread(event.touches);
    const scale = pinched(pinch);
    const x = pinch.now.x - left - (start.x - left) * scale;
    const y = pinch.now.y - top - (start.y - top) * scale;
    content.style.transform = `translate(${x}px, ${y}px) scale(${scale})`;
  }

  function onTouchEnd() {
    if (!pinch) return;
    const { x, y } = pinch.now;
    const wanted = zoom * pinched(pinch);
    pinch = undefined;
    settle(wanted, x, y);
  }

  function onClick({ clientX: x, clientY: y, timeStamp: time }: MouseEvent) {
    const isSecond =
      time - lastTap.time < doubleTap.ms &&
      Math.hypot(x - lastTap.x, y - lastTap.y) < doubleTap.distance;
    lastTap = { x, y, time: isSecond ? Number.NEGATIVE_INFINITY : time };
    if (isSecond) settle(zoom > 1 ? 1 : doubleTapZoom, x, y);
  }

  /** Gives the content its new size; what is at the point stays there as far as the edges allow. */
  function settle(wanted: number, x: number, y: number) {
    const before = content.getBoundingClientRect();
    settling?.cancel();
    content.style.transform = content.style.willChange = '';
    zoom = clamp(wanted, 1, maxZoom);
    view.style.setProperty('--zoom', String(zoom));
    const scale = content.offsetWidth / before.width;
    const { left, top } = content.getBoundingClientRect();
    view.scrollBy(left + (x - before.left) * scale - x, top + (y - before.top) * scale - y);
    const after = content.getBoundingClientRect();
    const from = `translate(${before.left - after.left}px, ${before.top - after.top}px) scale(${1 / scale})`;
    const timing = { duration: 200, easing: 'ease-out', fill: 'backwards' } as const;
    settling = content.animate({ transform: [from, 'none'] }, timing);
  }

  /** What was left enlarged is small again when it comes back. */
  const leaving = new IntersectionObserver((changes) => {
    if (changes.at(-1)!.isIntersecting) return;
    zoom = 1;
    view.style.removeProperty('--zoom');
  });
  leaving.observe(view);

  const listening = new AbortController();
  const options = { passive: false, signal: listening.signal };
  view.addEventListener('touchstart', onTouchStart, options);
  view.addEventListener('touchmove', onTouchMove, options);
  view.addEventListener('touchend', onTouchEnd, options);
  view.addEventListener('touchcancel', onTouchEnd, options);
  view.addEventListener('click', onClick, options);
  return () => {
    listening.abort();
    leaving.disconnect();
  };
}

const clamp = (value: number, min: number, max: number) => Math.min(Math.max(value, min), max);

function spread([a, b]: TouchList): Spread {
  return {
    x: (a.clientX + b.clientX) / 2,
    y: (a.clientY + b.clientY) / 2,
    distance: Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY),
  };
}
