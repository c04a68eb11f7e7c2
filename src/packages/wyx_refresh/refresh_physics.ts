// How a list resists a finger that pulls it past its end, and how it springs back. All distances are
// counted from that end, outwards.

/** How far the content follows a finger that moves by `delta`. */
export function resist(past: number, delta: number, viewport: number): number {
  const way = Math.abs(delta);
  const fraction = (past - (delta < 0 ? way : 0)) / viewport;
  const friction = 0.52 * (1 - fraction) ** 2;
  // Only as much of the way as lies past the end is heavy.
  const light = way - past / friction;
  return Math.sign(delta) * (light < 0 ? way * friction : past + light);
}

/** Where a content that is let go at `velocity` (px/s) is in each frame until it is back. */
export function springBack(past: number, velocity: number): number[] {
  // The two decay rates of a spring with mass 0.5, stiffness 100 and a damping ratio of 1.1.
  const slow = -9.08;
  const fast = -22.04;
  const fastPart = (velocity * 0.91 - slow * past) / (fast - slow);
  const frames = [past];
  for (let time = 1 / 60; frames.at(-1)! > 0.5; time += 1 / 60) {
    const position = (past - fastPart) * Math.exp(slow * time) + fastPart * Math.exp(fast * time);
    frames.push(Math.max(position, 0));
  }
  return frames;
}
