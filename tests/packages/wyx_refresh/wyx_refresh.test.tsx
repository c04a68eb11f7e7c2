import { beforeEach, expect, test, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { PullList } from '@/packages/wyx_refresh/pull_list';
import { WYXRefresh } from '@/packages/wyx_refresh/wyx_refresh';
import { WYXRefreshController } from '@/packages/wyx_refresh/wyx_refresh_controller';

const browser = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
/** What waits for a result to be taken away, and for the list to settle. */
const patience = { timeout: 3000 };
const nextFrame = () => new Promise((resolve) => requestAnimationFrame(resolve));

/** A finger on the screen, as the browser itself sees it. */
const finger = {
  y: 0,
  async send(type: 'touchStart' | 'touchMove' | 'touchEnd') {
    const frame = window.frameElement!.getBoundingClientRect();
    const scale = frame.width / innerWidth;
    const point = { x: frame.x + 100 * scale, y: frame.y + finger.y * scale };
    const touchPoints = type === 'touchEnd' ? [] : [point];
    await browser.send('Input.dispatchTouchEvent', { type, touchPoints });
    await nextFrame();
  },
  async down(y: number) {
    finger.y = y;
    await finger.send('touchStart');
  },
  async move(distance: number) {
    const steps = Math.ceil(Math.abs(distance) / 10);
    for (let step = 0; step < steps; step++) {
      finger.y += distance / steps;
      await finger.send('touchMove');
    }
  },
  /** Rests before it leaves, so that the list gets no swing. */
  async up() {
    await new Promise((resolve) => setTimeout(resolve, 60));
    await finger.send('touchEnd');
  },
};

/** The gateway answers when `resolve` is called. */
function lateReply() {
  let resolve = () => {};
  const promise = new Promise<void>((done) => {
    resolve = done;
  });
  return { promise, resolve };
}

const onRefresh = vi.fn<() => Promise<void>>();
const onLoading = vi.fn<() => Promise<void>>();
const status = page.getByRole('status');
let controller: WYXRefreshController;
let list: HTMLElement;

/** How far the first row stands below the top of the list. */
const offset = () =>
  list.querySelector('p')!.getBoundingClientRect().y - list.getBoundingClientRect().y;
const isInView = (text: string) => {
  const { y, bottom } = page.getByText(text).first().element().getBoundingClientRect();
  return y >= 0 && bottom <= 600;
};

function rows(count: number) {
  return Array.from({ length: count }, (_, row) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: The rows never change their order.
    <p key={row} style={{ height: 50 }}>
      第{row}户
    </p>
  ));
}

async function show(List: typeof PullList, count: number, options = {}) {
  controller = new WYXRefreshController(options);
  const draw = (count: number) => (
    <div style={{ height: 600 }}>
      <List controller={controller} onRefresh={onRefresh} onLoading={onLoading}>
        {rows(count)}
      </List>
    </div>
  );
  const { rerender } = await render(draw(count));
  list = status.element().parentElement!;
  await nextFrame();
  await nextFrame();
  return (count: number) => rerender(draw(count));
}

beforeEach(async () => {
  await browser.send('Emulation.setTouchEmulationEnabled', { enabled: true });
  onRefresh.mockReset().mockResolvedValue();
  onLoading.mockReset().mockResolvedValue();
});

test.each([
  { List: WYXRefresh, trigger: 80, busy: '刷新中…' },
  { List: PullList, trigger: 60, busy: '加载中…' },
])('a list pulled down by $trigger px refreshes when it is let go', async (preset) => {
  const reply = lateReply();
  onRefresh.mockReturnValue(reply.promise);
  await show(preset.List, 3);
  await finger.down(100);
  await finger.move(20);
  const expectInvitation = () =>
    expect(list.textContent).toContain(
      offset() >= preset.trigger ? '松开开始刷新数据' : '下拉刷新',
    );
  while (offset() < preset.trigger + 10) {
    await finger.move(8);
    expectInvitation();
  }
  while (offset() > preset.trigger - 10) {
    await finger.move(-8);
    expectInvitation();
  }
  await finger.up();
  await expect.poll(offset, patience).toBe(0);
  expect(onRefresh).not.toHaveBeenCalled();

  await finger.down(100);
  await finger.move(300);
  expect(offset()).toBe(120);
  await finger.up();
  await expect.element(status).toHaveTextContent(preset.busy);
  await expect.poll(offset, patience).toBe(60);
  expect(isInView(preset.busy)).toBe(true);
  reply.resolve();
  await expect.element(status).toHaveTextContent('刷新成功');
  expect(offset()).toBe(60);
  await expect.poll(offset, patience).toBe(0);
  expect(onRefresh).toHaveBeenCalledOnce();
});

test('one finger scrolls to the start, pulls beyond it and scrolls back', async () => {
  await show(WYXRefresh, 40);
  list.scrollTop = 50;
  await finger.down(100);
  await finger.move(200);
  expect(list.scrollTop).toBe(0);
  expect(offset()).toBeGreaterThan(30);
  await finger.move(-300);
  expect(list.scrollTop).toBeGreaterThan(50);
  expect(offset()).toBe(-list.scrollTop);
  await finger.up();
});

test('a list that springs back is caught where it is', async () => {
  await show(WYXRefresh, 40);
  await finger.down(100);
  await finger.move(150);
  await finger.up();
  // However slow the machine is, the list still moves when the finger comes back.
  for (const animation of list.getAnimations({ subtree: true })) animation.playbackRate = 0.1;
  await finger.down(100);
  const caught = offset();
  expect(caught).toBeGreaterThan(10);
  await nextFrame();
  expect(offset()).toBe(caught);
  await finger.move(60);
  expect(offset()).toBeGreaterThan(caught);
  await finger.up();
  await expect.poll(offset, patience).toBe(0);
});

test('failures are shown, reported, and leave the list usable', async () => {
  const reported = vi.fn();
  addEventListener('unhandledrejection', reported);
  onRefresh.mockRejectedValueOnce(new Error('refresh'));
  onLoading.mockRejectedValueOnce(new Error('loading'));
  await show(WYXRefresh, 14);

  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新失败');
  await expect.poll(offset, patience).toBe(0);
  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新成功');
  await expect.element(status, patience).toBeEmptyDOMElement();

  const pullUp = async () => {
    await finger.down(500);
    await finger.move(-300);
    await finger.up();
  };
  await pullUp();
  await expect.element(status).toHaveTextContent('加载失败');
  expect(isInView('加载失败')).toBe(true);
  expect(onLoading).toHaveBeenCalledOnce();
  await pullUp();
  await expect.element(status, patience).toBeEmptyDOMElement();
  expect(onLoading).toHaveBeenCalledTimes(2);

  expect(reported.mock.calls.map(([{ reason }]) => reason.message)).toEqual(['refresh', 'loading']);
  removeEventListener('unhandledrejection', reported);
});

test('a long list loads more at its end until there is no more, and again after a refresh', async () => {
  await show(WYXRefresh, 20);
  await finger.down(500);
  await finger.move(-380);
  await finger.up();
  expect(list.textContent).toContain('上拉加载');
  await finger.down(500);
  await finger.move(-200);
  expect(list.textContent).toContain('松手开始加载数据');
  expect(onLoading).not.toHaveBeenCalled();
  onLoading.mockImplementation(async () => controller.loadNoData());
  await finger.up();
  await expect.element(status).toHaveTextContent('没有更多数据了');
  expect(isInView('没有更多数据了')).toBe(true);

  await finger.down(500);
  await finger.move(-100);
  await finger.up();
  expect(onLoading).toHaveBeenCalledOnce();

  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新成功');
  await expect.poll(offset, patience).toBe(0);
  list.scrollTop = 10_000;
  await expect.poll(() => onLoading.mock.calls.length).toBe(2);
});

test('a work list loads more as soon as its last row comes near', async () => {
  const showRows = await show(PullList, 20);
  onLoading.mockImplementation(async () => showRows(40));
  await finger.down(500);
  await finger.move(-300);
  expect(onLoading).not.toHaveBeenCalled();
  await finger.move(-100);
  expect(onLoading).toHaveBeenCalledOnce();
  await finger.up();
});

test.each([
  { List: WYXRefresh, least: 3 },
  { List: PullList, least: 60 },
])('a list that fits its place shows its footer when it is pulled up', async ({ List, least }) => {
  const reply = lateReply();
  onLoading.mockReturnValue(reply.promise);
  await show(List, 3);
  expect(list.scrollHeight).toBe(list.clientHeight);
  await finger.down(500);
  await finger.move(-20);
  while (offset() > -60) {
    await finger.move(-8);
    expect(list.textContent).toContain(-offset() >= least ? '松' : '上拉加载');
  }
  expect(
    page
      .getByText(/^松.*加载/)
      .element()
      .getBoundingClientRect().bottom,
  ).toBe(600);
  await finger.up();
  await expect.poll(offset, patience).toBe(0);
  expect(page.getByText('加载中…').first().element().getBoundingClientRect().y).toBe(150);
  controller.loadNoData();
  reply.resolve();
  await expect.element(status).toHaveTextContent('没有更多数据了');
});

test('rows that the user reads stay where they are when the header closes', async () => {
  const reply = lateReply();
  onRefresh.mockReturnValue(reply.promise);
  await show(WYXRefresh, 40, { initialRefresh: true });
  await expect.poll(offset, patience).toBe(60);
  await finger.down(500);
  await finger.move(-300);
  await finger.up();
  await expect.poll(offset, patience).toBeLessThan(-100);
  const before = offset();
  reply.resolve();
  await expect.element(status).toHaveTextContent('刷新成功');
  await expect.element(status, patience).toBeEmptyDOMElement();
  expect(offset()).toBe(before);
  expect(list.scrollTop).toBe(-before);
});

test('a refresh asked for twice runs once, and only after rows that are still being loaded', async () => {
  const reply = lateReply();
  onLoading.mockReturnValue(reply.promise);
  await show(PullList, 20);
  list.scrollTop = 10_000;
  await expect.element(status).toHaveTextContent('加载中…');
  controller.requestRefresh();
  controller.requestRefresh();
  await expect.poll(offset, patience).toBe(60);
  expect(onRefresh).not.toHaveBeenCalled();
  reply.resolve();
  await expect.element(status).toHaveTextContent('刷新成功');
  expect(onRefresh).toHaveBeenCalledOnce();
});
