/**
 * Tests tap one thing after the other without a pause, so the guard against the second of two quick taps
 * is gone at once, unless a test is about just that: then it holds longer, since on a busy machine the
 * second tap comes late.
 */
export const guards = { areLong: false };

const { animate } = Element.prototype;
Element.prototype.animate = function (frames, options) {
  const [pointerEvents] = (frames as { pointerEvents?: string[] } | null)?.pointerEvents ?? [];
  if (pointerEvents && guards.areLong) return animate.call(this, frames, 1500);
  return animate.call(this, frames, pointerEvents === 'auto' ? 1 : options);
};
