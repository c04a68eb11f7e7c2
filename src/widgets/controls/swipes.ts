import type { TouchEvent } from 'react';

/** How far a finger must go across, in pixels, and how much farther than up or down. */
const leastWay = 60;
const leastSlant = 2;

let start = { x: 0, y: 0 };

/** Tells an element's fingers that wipe it aside: 1 to what follows, -1 back. */
export const swipes = (onSwipe: (way: 1 | -1) => void) => ({
  onTouchStart: ({ touches: { 0: finger } }: TouchEvent) => {
    start = { x: finger!.clientX, y: finger!.clientY };
  },
  onTouchEnd: ({ changedTouches: { 0: finger } }: TouchEvent) => {
    const across = start.x - finger!.clientX;
    const along = Math.abs(start.y - finger!.clientY);
    if (Math.abs(across) >= Math.max(leastWay, leastSlant * along)) onSwipe(across > 0 ? 1 : -1);
  },
});
