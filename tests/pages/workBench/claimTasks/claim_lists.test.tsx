// The work lists of registration and loss adjustment.
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CommonTools } from '@/controller/event/common_tools';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import AdjustmentListPage from '@/pages/workBench/claimTasks/adjustment/adjustment_list_page';
import FilingCasePage from '@/pages/workBench/claimTasks/filingCase/filing_case_page';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { ScreenStack } from '@/widgets/base/screen_stack';
import type { Fields } from '../../../../gateway/proposals';
import { useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

afterEach(() => {
  navigator.screens = [];
});

async function useList(Page: typeof AdjustmentListPage, list: string) {
  const gateway = await useSignedInGateway();
  navigator.screens = [];
  navigator.push(new ScreenRoute('/list/', Page), () => {});
  await render(<ScreenStack />);
  /** What the list was asked for. */
  const queries = (): Promise<Fields[]> =>
    Promise.all(
      gateway.requests.filter(({ url }) => url.includes(list)).map((sent) => sent.clone().json()),
    );
  const search = async (text: string) => {
    const before = (await queries()).length;
    await page.getByPlaceholder(/请输入/).fill(text);
    await page.getByRole('button', { name: '搜索', exact: true }).click();
    await expect.poll(async () => (await queries()).length).toBeGreaterThan(before);
    return (await queries()).at(-1)!;
  };
  await expect.poll(async () => (await queries()).length).toBe(1);
  return { ...gateway, queries, search };
}

const inTab = () => page.getByRole('tabpanel', { name: '未处理' });

test.for([
  {
    Page: AdjustmentListPage,
    list: Api.QUERYADJUSTMENTLIST,
    keys: ['registno', 'claimno', 'policyno'],
    found: { '4320': 0, '5320': 1, '2320': 2, '1320': 2, 粮: 2, '': 2 },
  },
  {
    Page: FilingCasePage,
    list: Api.FILINGCASE_LIST,
    keys: ['businessno', 'policyno'],
    found: { '4320': 0, '2320': 1, 粮: 0, '': 0 },
  },
])('a text is searched for as the number that it begins like: $keys', async (sample) => {
  const { keys, found, Page, list } = sample;
  const { queries, search } = await useList(Page, list);
  const [first] = await queries();
  for (const key of keys) expect(first![key]).toBeNull();
  for (const [text, place] of Object.entries(found)) {
    const query = await search(text);
    expect(keys.map((key) => query[key])).toEqual(
      keys.map((_, index) => (index === place ? text : '')),
    );
  }
});

test('a search reloads the tab in view alone, and so does a change of a case', async () => {
  const { queries, search } = await useList(AdjustmentListPage, Api.QUERYADJUSTMENTLIST);
  await search('4');
  await page.getByRole('tab', { name: '处理中' }).click();
  await expect.poll(async () => (await queries()).length).toBe(3);
  expect((await queries()).at(-1)).toMatchObject({ compeStatus: '2', registno: '4', pageNum: 1 });
  CommonTools.refreshStream.add(true);
  await expect.poll(async () => (await queries()).length).toBe(4);
  expect((await queries()).at(-1)).toMatchObject({ compeStatus: '2', registno: '4' });
});

test('a case is edited only when nobody else has it and it is one of this system', async () => {
  const toasts = recordToasts();
  const opened = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const { requests, search } = await useList(AdjustmentListPage, Api.QUERYADJUSTMENTLIST);
  const edit = async (registno: string) => {
    await search(registno);
    await expect.element(inTab().getByText(registno)).toBeVisible();
    await inTab().getByRole('button', { name: '编辑' }).click();
  };
  await edit('43208002026000006');
  await expect
    .poll(() => toasts)
    .toEqual(['该案件已经在老核心系统进行过查勘立案处理，请在老系统中处理!']);

  // Nothing is known when the gateway refuses to answer.
  const { fetch } = netUtils;
  netUtils.fetch = async (input, init) =>
    String(input).includes(Api.JUDGEAGRICASE)
      ? Response.json({ rtnCode: '9999', rtnMsg: '系统繁忙' })
      : fetch(input, init);
  await edit('43208002026000007');
  await expect.poll(() => toasts.at(-1)).toBe('系统繁忙');
  netUtils.fetch = fetch;
  expect(toasts).toHaveLength(2);
  expect(opened).not.toHaveBeenCalled();

  await edit('43208002026000009');
  await expect.poll(() => opened.mock.calls.length).toBe(1);
  const [path, map] = opened.mock.calls[0]!;
  expect(path).toBe('/adjustment_detail/');
  expect(Object.keys(map)).toHaveLength(18);
  expect(map).toMatchObject({ registno: '43208002026000009', canEdit: true });
  const checks = requests.filter(({ url }) => url.includes(Api.CHECKADJUSTMENT));
  expect(await checks.at(-1)!.json()).toMatchObject({
    swflogflowid: map.flowid,
    swfloglogno: String(map.logno),
  });

  await inTab().getByRole('button', { name: '查看' }).click();
  expect(opened.mock.calls[1]![1]).toMatchObject({ canEdit: false });
});

test('a submitted case can be taken back', async () => {
  const toasts = recordToasts();
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua' }));
  const { state, requests } = await useList(AdjustmentListPage, Api.QUERYADJUSTMENTLIST);
  await page.getByRole('tab', { name: '已处理' }).click();
  const done = page.getByRole('tabpanel', { name: '已处理' });
  await expect.element(done.getByRole('button', { name: '撤回' }).first()).toBeVisible();
  expect(done.getByRole('button', { name: '编辑' }).query()).toBeNull();
  const [registno] = done.element().textContent.match(/4\d{16}/)!;
  await done.getByRole('button', { name: '撤回' }).first().click();
  await expect.element(page.getByText(`是否撤回该理算任务？报案号：${registno}`)).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await expect.poll(() => toasts).toEqual([`${registno}撤回成功`]);
  await expect.element(done.getByText(registno)).not.toBeInTheDocument();
  const claim = state.claims.find((claim) => claim.registno === registno)!;
  const request = requests.find(({ url }) => url.includes(Api.CANCELADJUST))!;
  const { claimno, flowid, compensateno } = claim;
  expect(await request.json()).toMatchObject({ claimno, flowid, compensateno, usercode: 'lihua' });
  expect(claim.tasks.findLast(({ node }) => node === 'compe')!.status).not.toBe('4');
});
