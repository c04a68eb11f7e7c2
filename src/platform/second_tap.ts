// Keeps taps from what they weren't meant for.

/** A second tap comes within this time, and an answer to a question doesn't. */
const tooSoonMs = 350;
/** How far the second of two quick taps may lie from the first. */
const trembling = 24;

const lastTap = { x: 0, y: 0, time: Number.NEGATIVE_INFINITY };
addEventListener(
  'pointerdown',
  ({ clientX: x, clientY: y }) => {
    // A busy phone takes notice of a tap long after the finger.
    Object.assign(lastTap, { x, y, time: performance.now() });
  },
  { capture: true, passive: true },
);

/** Keeps the second tap of a double one from what the first has brought under the finger. */
export function dropSecondTap(): void {
  const { x, y, time } = lastTap;
  if (performance.now() - time > 1000) return;
  const shield = document.createElement('div');
  const size = `${2 * trembling}px`;
  Object.assign(shield.style, {
    position: 'fixed',
    zIndex: '1000',
    left: `${x - trembling}px`,
    top: `${y - trembling}px`,
    width: size,
    height: size,
  });
  document.body.append(shield);
  shield.animate({ pointerEvents: ['auto', 'auto'] }, tooSoonMs).onfinish = () => shield.remove();
}

/** Keeps a tap from a dialog that has just come up: it was meant for what lay there before. */
export function dropEarlyTaps(dialog: Element): void {
  dialog.animate({ pointerEvents: ['none', 'none'] }, tooSoonMs);
}
