import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { HomePageState } from '@/pages/home/home_page_state';
import { sanitizeHtml } from '@/utils/sanitize_html';
import { HtmlText } from '@/widgets/controls/html_text';
import { answerRequests } from '../support/gateway';
import { newRoute, startState } from '../support/screens';

test('no page of news is skipped after a failure', async () => {
  const asked: number[] = [];
  let fails = false;
  answerRequests(async (request) => {
    const { pageNo, pageSize, nowDate } = await request.json();
    asked.push(pageNo);
    expect([pageSize, nowDate]).toEqual([20, expect.stringMatching(/^\d{4}-\d\d-\d\d 23:59:59$/)]);
    if (fails) return Response.json({}, { status: 500 });
    const content = ['1', '0'].map((sendStatus) => ({ id: `${pageNo}-${sendStatus}`, sendStatus }));
    return Response.json({ result: { content: pageNo < 2 ? content : [] } });
  });
  const state = startState(new HomePageState(newRoute()));
  await vi.waitFor(() => expect(state.news.rows.map(({ id }) => id)).toEqual(['0-1']));
  fails = true;
  await expect(state.news.more()).rejects.toThrow();
  fails = false;
  await state.news.more();
  expect(state.news.rows.map(({ id }) => id)).toEqual(['0-1', '1-1']);
  await state.news.more();
  expect(state.news.controller.footer.value).toBe('noMore');
  // Whoever scrolls on meanwhile gets nothing that follows the older rows.
  await Promise.all([state.news.refresh(), state.news.more()]);
  expect(state.news.rows.map(({ id }) => id)).toEqual(['0-1']);
  expect(state.news.controller.footer.value).toBe('idle');
  expect(asked).toEqual([0, 1, 1, 2, 0]);
});

test('news that could not come arrive with the network', async () => {
  let isOnline = false;
  answerRequests(() => {
    if (!isOnline) throw new TypeError('Failed to fetch');
    return Response.json({ result: { content: [{ id: '1', sendStatus: '1' }] } });
  });
  const state = startState(new HomePageState(newRoute()));
  await vi.waitFor(() => expect(state.news.hasFailed).toBe(true));
  isOnline = true;
  dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(state.news.rows).toHaveLength(1));
});

test('HTML from outside cannot act', () => {
  const picture = '<img src="data:image/png;base64,iVBORw0KGgo=">';
  const cases = [
    ['<a href="javascript:alert(1)">a</a>', '<a>a</a>'],
    ['<a href="data:text/html,x">a</a>', '<a>a</a>'],
    ['<img src="data:text/html,x" onerror="alert(1)">', '<img>'],
    ['<style>*{display:none}</style><form><button>登录</button></form>', '登录'],
    [picture, picture],
    ['<p style="color: red">通知</p>', '<p style="color: red">通知</p>'],
  ] as const;
  for (const [html, safe] of cases) expect(sanitizeHtml(html)).toBe(safe);
});

test("a notice's link opens inside the application", async () => {
  const { RouterUtil } = await import('@/controller/router/router_util');
  const open = vi.spyOn(RouterUtil, 'navigateToURL').mockResolvedValue(undefined);
  const picture = '<img usemap="#m"><map name="m"><area href="https://x.example/b"></map>';
  await render(<HtmlText html={`<p>见<a href="https://x.example/a">附件</a></p>${picture}`} />);
  await page.getByText('附件').click();
  document.querySelector('area')!.click();
  const opened = open.mock.calls.map(([url]) => url);
  expect(opened).toEqual(['https://x.example/a', 'https://x.example/b']);
});
