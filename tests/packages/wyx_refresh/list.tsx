// A list on the screen, and a finger that moves it.
import { StrictMode } from 'react';
import { beforeEach, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import type { PullList } from '@/packages/wyx_refresh/pull_list';
import { WYXRefreshController } from '@/packages/wyx_refresh/wyx_refresh_controller';
import { browser, sendTouch } from '../../support/fingers';

export const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/** A finger on the screen, as the browser itself sees it. */
export const finger = {
  y: 0,
  async send(type: 'touchStart' | 'touchMove' | 'touchEnd') {
    await sendTouch(type, type === 'touchEnd' ? [] : [[100, finger.y]]);
    await nextFrame();
  },
  async down(y: number) {
    finger.y = y;
    await finger.send('touchStart');
  },
  async move(distance: number) {
    const steps = Math.ceil(Math.abs(distance) / 40);
    for (let step = 0; step < steps; step++) {
      finger.y += distance / steps;
      await finger.send('touchMove');
    }
    // The browser scrolls beside the page, which hears of it later.
    let scrollTop: number;
    do {
      ({ scrollTop } = list);
      for (let frames = 0; frames < 3; frames++) await nextFrame();
    } while (list.scrollTop !== scrollTop);
  },
  /** Rests before it leaves, so that the list gets no swing. */
  async up() {
    await new Promise((resolve) => setTimeout(resolve, 60));
    await finger.send('touchEnd');
  },
};

/** The gateway answers when `resolve` is called. */
export function lateReply() {
  let resolve = () => {};
  const promise = new Promise<void>((done) => {
    resolve = done;
  });
  return { promise, resolve };
}

export const onRefresh = vi.fn<() => Promise<void>>();
export const onLoading = vi.fn<() => Promise<void>>();
export const status = page.getByRole('status');
export let controller: WYXRefreshController;
export let list: HTMLElement;

/** How far the first row stands below the top of the list. */
export const offset = () =>
  list.querySelector('p')!.getBoundingClientRect().y - list.getBoundingClientRect().y;
export const place = (text: string | RegExp) =>
  page.getByText(text).first().element().getBoundingClientRect();
export const isInView = (text: string) => place(text).y >= 0 && place(text).bottom <= 600;

function rows(count: number) {
  return Array.from({ length: count }, (_, row) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: The rows never change their order.
    <p key={row} style={{ height: 50 }}>
      第{row}户
    </p>
  ));
}

export async function show(
  List: typeof PullList,
  count: number,
  { initialRefresh = false, hasMore = true } = {},
) {
  controller = new WYXRefreshController({ initialRefresh });
  const draw = (count: number) => (
    <StrictMode>
      <div style={{ height: 600 }}>
        <List
          controller={controller}
          onRefresh={onRefresh}
          onLoading={hasMore ? onLoading : undefined}
        >
          {rows(count)}
        </List>
      </div>
    </StrictMode>
  );
  const { rerender } = await render(draw(count));
  list = status.element().parentElement!;
  await nextFrame();
  await nextFrame();
  return (count: number) => rerender(draw(count));
}

beforeEach(async () => {
  await browser.send('Emulation.setTouchEmulationEnabled', { enabled: true });
  // A test that failed may have left its finger there, or not.
  await sendTouch('touchCancel', []).catch(() => {});
  onRefresh.mockReset().mockResolvedValue();
  onLoading.mockReset().mockResolvedValue();
});
