import { expect, test } from 'vitest';
import { resist, springBack } from '@/packages/wyx_refresh/refresh_physics';

test('the further a list is pulled, the less it follows the finger', () => {
  const cases: [past: number, delta: number, followed: number][] = [
    [0, 10, 10],
    [120, 10, 3.328],
    [120, -10, -3.468],
    // Friction ends where the list is back in its place.
    [5, -30, -26.138],
  ];
  for (const [past, delta, followed] of cases) {
    expect(resist(past, delta, 600), `${past} ${delta}`).toBeCloseTo(followed, 2);
  }
});

test('a list springs back within a second however it is let go, and never beyond its place', () => {
  for (const velocity of [0, 20000, -20000]) {
    const frames = springBack(80, velocity);
    expect(frames.length).toBeLessThan(60);
    expect(Math.min(...frames)).toBeGreaterThanOrEqual(0);
    expect(frames.at(-1)).toBeLessThan(1);
  }
});
