/**
 * Tests tap one thing after the other without a pause, so the guard against the second of two quick taps
 * is gone at once. In a test of just that it stands until both have come, however late the second is on a
 * busy machine.
 */
let areHeld = false;
const standing = new Set<Animation>();

const { animate } = Element.prototype;
Element.prototype.animate = function (frames, options) {
  const [pointerEvents] = (frames as { pointerEvents?: string[] } | null)?.pointerEvents ?? [];
  if (!pointerEvents) return animate.call(this, frames, options);
  const ownTime = pointerEvents === 'auto' ? 1 : options;
  const guard = animate.call(this, frames, areHeld ? 60_000 : ownTime);
  standing.add(guard);
  const forget = () => void standing.delete(guard);
  guard.finished.then(forget, forget);
  return guard;
};

export const guards = {
  /** Until then a dialog that has just come up takes no finger. */
  async areGone(): Promise<void> {
    await Promise.allSettled([...standing].map(({ finished }) => finished));
  },
  hold(): void {
    areHeld = true;
  },
  release(): void {
    areHeld = false;
    for (const guard of standing) guard.finish();
  },
};
