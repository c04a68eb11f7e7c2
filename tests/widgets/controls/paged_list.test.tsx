import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { unanswered } from '@/services/api/report_failure';
import { PagedList } from '@/widgets/controls/paged_list';
import { PagedRows } from '@/widgets/controls/paged_rows';
import { answerRequests, expectLostAnswers } from '../../support/gateway';
import { openScreen } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

interface Row {
  id: number;
  ticked?: boolean;
}

/** A gateway with so many rows, which may be slow, refuse or break off. */
function gateway(count: number) {
  const stored = Array.from({ length: count }, (_, id): Row => ({ id }));
  const answer = vi.fn(
    async (page: number, _search?: unknown): Promise<{ rows: Row[]; total: number } | null> => {
      return { rows: stored.slice(page * 10, page * 10 + 10), total: stored.length };
    },
  );
  return { stored, answer };
}

const drawn = vi.fn((row: Row) => <p>{`第${row.id}户${row.ticked ? '✓' : ''}`}</p>);
const status = page.getByRole('status');

async function show(list: PagedRows<{ rows: Row[] }>) {
  drawn.mockClear();
  await render(
    <div style={{ height: 600, display: 'flex', flexDirection: 'column' }}>
      <PagedList list={list} draw={drawn} />
    </div>,
  );
}

test('pages follow each other until one is not full, and only new rows are drawn', async () => {
  const { answer } = gateway(13);
  const list = new PagedRows({ fetch: answer });
  await show(list);
  await expect.element(page.getByText('第9户')).toBeInTheDocument();
  expect(list.latest?.total).toBe(13);
  const before = drawn.mock.calls.length;
  await list.more();
  await expect.element(page.getByText('第12户')).toBeInTheDocument();
  expect(drawn.mock.calls.length).toBe(before + 3);
  expect(list.controller.footer.value).toBe('noMore');

  list.rows[2].ticked = true;
  list.redraw(list.rows[2]);
  await expect.element(page.getByText('第2户✓')).toBeInTheDocument();
});

test('a page that fails or is refused keeps the rows and is asked for again', async () => {
  const { answer } = gateway(30);
  const list = new PagedRows({ fetch: answer });
  await show(list);
  await expect.element(page.getByText('第9户')).toBeInTheDocument();
  answer.mockResolvedValueOnce(null);
  expect(await list.more()).toBe(false);
  answer.mockRejectedValueOnce(new Error('offline'));
  await expect(list.more()).rejects.toThrow('offline');
  await list.more();
  expect(answer.mock.calls.map(([page]) => page)).toEqual([0, 1, 1, 1]);

  expectLostAnswers();
  answer.mockRejectedValueOnce(unanswered('/list'));
  list.reload();
  await expect.element(status).toHaveTextContent('刷新失败');
  expect(list.rows).toHaveLength(20);
  // They may answer another search than the next page would.
  await list.more();
  expect(list.rows).toHaveLength(10);
});

test('further pages belong to the search that found the first', async () => {
  const { answer } = gateway(30);
  let typed = '周';
  const list = new PagedRows({
    search: () => typed,
    fetch: (page, text) => answer(page, text),
  });
  await list.refresh();
  typed = '周德';
  await list.more();
  await list.refresh();
  await list.more();
  expect(answer.mock.calls).toEqual([
    [0, '周'],
    [1, '周'],
    [0, '周德'],
    [1, '周德'],
  ]);
});

test('without any rows the list tells a failure from an empty answer, and nothing else', async () => {
  const { answer } = gateway(0);
  expectLostAnswers();
  answer.mockRejectedValueOnce(unanswered('/list'));
  const list = new PagedRows({ fetch: answer });
  await show(list);
  await expect.element(page.getByText('加载失败，下拉重试')).toBeVisible();
  expect(page.getByText('暂无数据').query()).toBeNull();
  await expect.element(status).toBeEmptyDOMElement();
  list.reload();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  expect(page.getByText('没有更多数据了').query()).toBeNull();
});

test('a list that is refused has no rows any more', async () => {
  const { answer } = gateway(3);
  const list = new PagedRows({ fetch: answer });
  await show(list);
  await expect.element(page.getByText('第2户')).toBeVisible();
  answer.mockResolvedValueOnce(null);
  list.reload();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  await expect.element(status).toHaveTextContent('刷新失败');
});

test('a search during a refresh wins over it, however late the older answer comes', async () => {
  let answerLate = () => {};
  const late = new Promise<{ rows: Row[] }>((resolve) => {
    answerLate = () => resolve({ rows: [{ id: 1 }] });
  });
  const fetch = vi.fn<(page: number) => Promise<{ rows: Row[] }>>();
  fetch.mockReturnValueOnce(late).mockResolvedValue({ rows: [{ id: 7 }] });
  const list = new PagedRows({ fetch });
  await show(list);
  await vi.waitFor(() => expect(fetch).toHaveBeenCalledOnce());
  list.reload();
  await expect.element(status).toHaveTextContent('刷新成功');
  expect(fetch).toHaveBeenCalledTimes(2);
  answerLate();
  await late;
  expect(list.rows).toEqual([{ id: 7 }]);
});

test('after deletions no row is skipped, and none comes twice', async () => {
  const { stored, answer } = gateway(35);
  const list = new PagedRows({ fetch: answer, keyOf: ({ id }) => id });
  await list.refresh();
  await list.more();
  for (const id of [3, 11, 12]) {
    list.remove(list.rows.find((row) => row.id === id) as Row);
    stored.splice(
      stored.findIndex((row) => row.id === id),
      1,
    );
  }
  for (let i = 0; i < 3; i++) await list.more();
  expect(list.rows).toEqual(stored);
});

test('new rows at the top bring none twice', async () => {
  const { stored, answer } = gateway(25);
  const list = new PagedRows({ fetch: answer });
  await list.refresh();
  stored.unshift({ id: 98 }, { id: 99 });
  for (let i = 0; i < 2; i++) await list.more();
  expect(list.rows.map(({ id }) => id)).toEqual(Array.from({ length: 25 }, (_, id) => id));
});

test.each([13, 20])('a gateway that repeats the last of %i rows has no more', async (count) => {
  const { answer } = gateway(count);
  const isLast = ({ rows }: { rows: Row[] }) => rows.length === 0;
  const list = new PagedRows({ fetch: (page) => answer(Math.min(page, 1)), isLast });
  await list.refresh();
  for (let i = 0; i < 2; i++) await list.more();
  expect(list.rows).toHaveLength(count);
  expect(list.controller.footer.value).toBe('noMore');
});

test('a row that is deleted while the list refreshes does not come back', async () => {
  const { stored, answer } = gateway(25);
  const list = new PagedRows({ fetch: answer, keyOf: ({ id }) => id });
  await list.refresh();
  const refreshed = list.refresh();
  list.remove(list.rows[4]!);
  await refreshed;
  stored.splice(4, 1);
  expect(list.rows).toHaveLength(9);
  for (let i = 0; i < 3; i++) await list.more();
  expect(list.rows).toEqual(stored);
});

test('a list that waits for the first search loads nothing by itself', async () => {
  const { answer } = gateway(3);
  const list = new PagedRows({ fetch: answer, loadsAtOnce: false });
  await show(list);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(answer).not.toHaveBeenCalled();
  expect(page.getByText('暂无数据').query()).toBeNull();
});

test('after a change without an answer, a list is read again as soon as the user sees it', async () => {
  const toasts = recordToasts();
  const { stored, answer } = gateway(3);
  const list = new PagedRows({ fetch: answer });
  const open = (draw: () => React.ReactNode) => RouterUtil.push(new ScreenRoute('', draw));
  await openScreen(() => <PagedList list={list} draw={drawn} />);
  await expect.element(page.getByText('第2户')).toBeVisible();

  open(() => null);
  answerRequests(() => {
    stored.pop();
    return Response.json({}, { status: 502 });
  });
  await netUtils.post(Api.DELETEPROPOSAL, {}).catch(() => {});
  await expect.poll(() => toasts).toEqual(['未收到结果，请先核对列表']);
  expect(answer).toHaveBeenCalledTimes(1);
  expectLostAnswers();
  // There is no network yet.
  answer.mockRejectedValueOnce(unanswered('/list'));
  RouterUtil.pop();
  await expect.element(status).toHaveTextContent('刷新失败');
  open(() => <p>表单</p>);
  await expect.element(page.getByText('表单')).toBeVisible();
  RouterUtil.pop();
  await expect.element(page.getByText('第2户')).not.toBeInTheDocument();
  expect(answer).toHaveBeenCalledTimes(3);
});
