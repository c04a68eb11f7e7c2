// Turns a wheel as a finger does, and looks at it as an eye does.
import { expect, vi } from 'vitest';
import type { Locator } from 'vitest/browser';
import { sendTouch } from '../../support/fingers';
import { guards } from '../../support/guards';

const steps = 8;

/** Draws the wheel by a distance. A swift finger lifts in full motion, others come to a halt. */
export async function turn(wheel: Locator, distance: number, { swift = false } = {}) {
  await expect.element(wheel).toBeVisible();
  await guards.areGone();
  const box = wheel.element().getBoundingClientRect();
  const x = box.x + box.width / 2;
  const start = box.y + (box.height - distance) / 2;
  const began = vi.getRealSystemTime() / 1000;
  const touch = async (type: string, step: number, ...moved: number[]) => {
    const points = moved.map((way): [number, number] => [x, start + way]);
    // On a busy machine a swift finger would become slow, were its times not told.
    await sendTouch(type, points, swift ? began + step / 250 : undefined);
    if (!swift) await new Promise((resolve) => setTimeout(resolve, 20));
  };
  await touch('touchStart', 0, 0);
  for (let step = 1; step <= steps; step++) {
    const part = step / steps;
    await touch('touchMove', step, distance * (swift ? part : part * (2 - part)));
  }
  await touch('touchEnd', steps + 1);
}

export function underBand(wheel: Locator): Element {
  const { left, top, width, height } = wheel.element().getBoundingClientRect();
  return document.elementFromPoint(left + width / 2, top + height / 2)!;
}
