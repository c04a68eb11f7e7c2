import { expect, test } from 'vitest';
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
  place,
  show,
  status,
} from './list';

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
  await expect.poll(offset).toBe(0);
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
  await expect.poll(() => onLoading.mock.calls.length).toBe(1);
  await finger.up();
});

test('rows that turn out lower than reckoned load no more while the header still lets them scroll', async () => {
  await show(PullList, 20);
  controller.requestRefresh();
  await expect.element(status).toHaveTextContent('刷新成功');
  for (const row of list.querySelectorAll('p')) row.style.height = '10px';
  list.scrollTop = 10_000;
  await nextFrame();
  await nextFrame();
  expect(list.scrollTop).toBe(60);
  expect(onLoading).not.toHaveBeenCalled();
});

test.each([
  { List: WYXRefresh, least: 3 },
  { List: PullList, least: 60 },
])(
  'a list that fits its place loads more when it is pulled up by $least px',
  async ({ List, least }) => {
    const reply = lateReply();
    onLoading.mockReturnValue(reply.promise);
    await show(List, 3);
    expect(list.scrollHeight).toBe(list.clientHeight);
    await finger.down(500);
    await finger.move(-20);
    for (const distance of [-20, 20, -20]) {
      while (distance < 0 ? offset() > -60 : offset() < 0) {
        await finger.move(distance);
        expect(list.textContent).toContain(-offset() >= least ? '松' : '上拉加载');
      }
    }
    expect(place(/^松.*加载/).bottom).toBe(600);
    await finger.up();
    await expect.poll(offset).toBe(0);
    expect(place('加载中…').y).toBe(150);
    controller.loadNoData();
    reply.resolve();
    await expect.element(status).toHaveTextContent('没有更多数据了');
  },
);

test.each([
  { end: 'its last row when it never loads more', count: 13, hasMore: false },
  { end: 'what the footer says at the end', count: 11, hasMore: true },
])('a list that just fills its place scrolls to $end', async ({ count, hasMore }) => {
  await show(WYXRefresh, count, { hasMore });
  controller.loadNoData();
  await nextFrame();
  await nextFrame();
  await finger.down(500);
  await finger.move(-200);
  await finger.up();
  expect(list.scrollTop).toBe(hasMore ? 10 : 50);
});
