// Fingers on the screen, as the browser itself feels them.
import { cdp } from 'vitest/browser';

type Point = [x: number, y: number];

const browser = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
const steps = 8;

async function touch(type: string, points: Point[]): Promise<void> {
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / innerWidth;
  const touchPoints = points.map(([x, y], id) => ({
    x: frame.x + x * scale,
    y: frame.y + y * scale,
    id,
  }));
  await browser.send('Input.dispatchTouchEvent', { type, touchPoints });
  await new Promise((resolve) => requestAnimationFrame(resolve));
}

/** Moves each finger from its first point to its second one. */
export async function drag(...fingers: [from: Point, to: Point][]): Promise<void> {
  const at = (part: number) =>
    fingers.map(([[x, y], [toX, toY]]): Point => [x + (toX - x) * part, y + (toY - y) * part]);
  await touch('touchStart', at(0));
  for (let step = 1; step <= steps; step++) await touch('touchMove', at(step / steps));
  await touch('touchEnd', []);
}

export async function tap(...point: Point): Promise<void> {
  await touch('touchStart', [point]);
  await touch('touchEnd', []);
}
