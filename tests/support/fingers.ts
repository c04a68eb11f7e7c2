// Fingers on the screen, as the browser itself feels them.
import { vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { guards } from './guards';

type Point = [x: number, y: number];

/** The browser's own side of the page, where input comes from. */
export const browser = cdp() as unknown as {
  send(method: string, parameters: object): Promise<void>;
};
const steps = 8;

/** On a busy machine a quick finger would become slow, were its time not told, in seconds. */
export async function sendTouch(type: string, points: Point[], timestamp?: number): Promise<void> {
  const frame = window.frameElement!.getBoundingClientRect();
  const scale = frame.width / innerWidth;
  const touchPoints = points.map(([x, y], id) => ({
    x: frame.x + x * scale,
    y: frame.y + y * scale,
    id,
  }));
  await browser.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp });
}

async function touch(...event: Parameters<typeof sendTouch>): Promise<void> {
  await sendTouch(...event);
  await new Promise((resolve) => requestAnimationFrame(resolve));
}

/** Moves each finger from its first point to its second one, where it rests before it lifts. */
export async function drag(...fingers: [from: Point, to: Point][]): Promise<void> {
  await guards.areGone();
  const at = (part: number) =>
    fingers.map(([[x, y], [toX, toY]]): Point => [x + (toX - x) * part, y + (toY - y) * part]);
  await touch('touchStart', at(0));
  for (let step = 1; step <= steps; step++) await touch('touchMove', at(step / steps));
  await new Promise((resolve) => setTimeout(resolve, 100));
  await touch('touchEnd', []);
}

export async function doubleTap(...point: Point): Promise<void> {
  await guards.areGone();
  guards.hold();
  const now = vi.getRealSystemTime() / 1000;
  for (const start of [now, now + 0.15]) {
    await touch('touchStart', [point], start);
    await touch('touchEnd', [], start + 0.05);
  }
  await new Promise((resolve) => setTimeout(resolve, 400));
  guards.release();
  await guards.areGone();
}
