import { expect, test, vi } from 'vitest';
import { PullList } from '@/packages/wyx_refresh/pull_list';
import { WYXRefresh } from '@/packages/wyx_refresh/wyx_refresh';
import {
  controller,
  finger,
  isInView,
  lateReply,
  list,
  nextFrame,
  offset,
  onLoading,
  onRefresh,
  show,
  status,
} from './list';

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
    await finger.move(15);
    expectInvitation();
  }
  while (offset() > preset.trigger - 10) {
    await finger.move(-15);
    expectInvitation();
  }
  await finger.up();
  expect(onRefresh).not.toHaveBeenCalled();

  await finger.down(100);
  await finger.move(300);
  expect(offset()).toBe(120);
  await finger.up();
  await expect.element(status).toHaveTextContent(preset.busy);
  await expect.poll(offset).toBe(60);
  expect(isInView(preset.busy)).toBe(true);
  reply.resolve();
  await expect.element(status).toHaveTextContent('刷新成功');
  await expect.poll(offset).toBe(0);
  expect(onRefresh).toHaveBeenCalledOnce();
});

test('one finger scrolls to the start, pulls beyond it and scrolls back', async () => {
  await show(WYXRefresh, 40);
  list.scrollTop = 50;
  await finger.down(100);
  // A busy machine scrolls to the start only after the finger has gone further.
  while (offset() < 30) await finger.move(40);
  expect(list.scrollTop).toBe(0);
  await finger.move(-300);
  await expect.poll(() => list.scrollTop).toBeGreaterThan(50);
  expect(offset()).toBe(-list.scrollTop);
  await finger.up();
});

test('a list that springs back is caught where it is', async () => {
  await show(WYXRefresh, 40);
  await finger.down(100);
  await finger.move(150);
  // However slow the machine is, the list still moves when the finger comes back.
  const { animate } = Element.prototype;
  const slowly = vi.spyOn(Element.prototype, 'animate').mockImplementation(function (
    this: Element,
    ...movement
  ) {
    return Object.assign(animate.apply(this, movement), { playbackRate: 0.1 });
  });
  await finger.up();
  await finger.down(100);
  const caught = offset();
  expect(caught).toBeGreaterThan(10);
  await nextFrame();
  expect(offset()).toBe(caught);
  await finger.move(60);
  expect(offset()).toBeGreaterThan(caught);
  slowly.mockRestore();
  await finger.up();
  await expect.poll(offset).toBe(0);
});

test('failures are shown, reported, and leave the list usable', async () => {
  const reported = vi.fn();
  addEventListener('unhandledrejection', reported);
  onRefresh.mockRejectedValueOnce(new Error('refresh'));
  onLoading.mockRejectedValueOnce(new Error('loading'));
  await show(WYXRefresh, 14);

  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新失败');
  await expect.poll(offset).toBe(0);
  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新成功');
  await expect.element(status).toBeEmptyDOMElement();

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
  await expect.element(status).toBeEmptyDOMElement();
  expect(onLoading).toHaveBeenCalledTimes(2);

  onLoading.mockRejectedValueOnce(new Error('loading'));
  await pullUp();
  await expect.element(status).toHaveTextContent('加载失败');
  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新成功');
  await expect.element(status).toBeEmptyDOMElement();

  const messages = reported.mock.calls.map(([{ reason }]) => reason.message);
  expect(messages).toEqual(['refresh', 'loading', 'loading']);
  removeEventListener('unhandledrejection', reported);
});

test('rows that the user reads stay where they are when the header closes', async () => {
  const reply = lateReply();
  onRefresh.mockReturnValue(reply.promise);
  await show(WYXRefresh, 40, { initialRefresh: true });
  await expect.poll(offset).toBe(60);
  await finger.down(500);
  await finger.move(-300);
  await finger.up();
  await expect.poll(offset).toBeLessThan(-100);
  const before = offset();
  reply.resolve();
  await expect.element(status).toHaveTextContent('刷新成功');
  await expect.element(status).toBeEmptyDOMElement();
  expect(offset()).toBe(before);
  expect(list.scrollTop).toBe(-before);
});

test('the header closes although the refresh has removed the row under the finger', async () => {
  const reply = lateReply();
  onRefresh.mockReturnValue(reply.promise);
  const showRows = await show(WYXRefresh, 10, { initialRefresh: true });
  await expect.poll(offset).toBe(60);
  await finger.down(500);
  await showRows(2);
  await finger.up();
  reply.resolve();
  await expect.poll(offset).toBe(0);
});

test('a refresh asked for twice runs once, and waits for no rows that are still being loaded', async () => {
  onLoading.mockReturnValue(lateReply().promise);
  await show(PullList, 20);
  list.scrollTop = 10_000;
  await expect.element(status).toHaveTextContent('加载中…');
  controller.requestRefresh();
  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新成功');
  expect(onRefresh).toHaveBeenCalledOnce();
});
