import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import SurveyPage from '@/pages/workBench/claimTasks/surveyAssisant/survey_page';
import { SurveyPageState } from '@/pages/workBench/claimTasks/surveyAssisant/survey_page_state';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import {
  answerAt,
  answerRequests,
  newlyAsked,
  useSignedInGateway,
} from '../../../../support/gateway';
import { newRoute, openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const newState = () => new SurveyPageState(newRoute(), undefined);
const button = (name: string) => page.getByRole('button', { name, exact: true });

const signIn = (user: object) =>
  AuthService.saveUserInfo(
    UserInfo.fromJson({ comCode: '32083200', comName: '青岚财险泽安支公司', ...user }),
  );

/** What the list has asked for since the last look. */
const queries = (requests: Request[]) => newlyAsked(requests, Api.QUERY_CLAIM_LIST);

beforeEach(() => signIn({ userCode: 'zhouping' }));

test('staff see the tasks of their institution, an assistant their own', async () => {
  const { requests } = await useSignedInGateway('zhouping');
  const state = newState();
  await state.list.refresh();
  expect(JSON.stringify((await queries(requests))[0])).toBe(
    '{"comcode":"32083200","nodestatus":"0","nodetype":"check","pageNum":0,"pageSize":10,' +
      '"participation":null,"querytype":["1","2","3"],"reportDateEnd":null,' +
      '"reportDateStart":null,"coinsurercode":null,"coinsurerflag":"0","completionstatus":null}',
  );
  expect([state.list.rows.length, state.counts]).toEqual([10, { 0: 12, 2: 3 }]);

  await signIn({ userCode: 'N3208001', isAgent: true });
  const assistant = newState();
  assistant.select('2');
  await assistant.list.refresh();
  expect(await queries(requests)).toMatchObject([
    { coinsurerflag: '1', coinsurercode: 'N3208001', completionstatus: '2', nodestatus: '2' },
  ]);
  expect([assistant.isAgent, assistant.counts]).toEqual([true, { 0: 1, 2: 1 }]);
});

test('search, kinds of risks and a reset narrow and widen the list', async () => {
  const { requests } = await useSignedInGateway('zhouping');
  const state = newState();
  state.search('高文斌');
  state.selectKinds(['3', '1']);
  Object.assign(state.query, { comcode: '32080000', reportDateStart: '2026-01-01' });
  await state.reset();
  await state.list.refresh();
  expect(await queries(requests)).toMatchObject([
    { participation: '高文斌', querytype: ['3', '1'], comcode: '32083200', reportDateStart: '' },
  ]);
});

test('a failed page keeps rows and counts, and only a later short page is the last', async () => {
  await useSignedInGateway('zhouping');
  const toasts = recordToasts();
  const state = newState();
  const end = vi.spyOn(state.list.controller, 'loadNoData');
  await state.list.refresh();
  const gateway = netUtils.fetch;
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '系统维护中' }));
  expect(await state.list.more()).toBe(false);
  expect([state.list.rows.length, state.counts['0']]).toEqual([10, 12]);
  await vi.waitFor(() => expect(toasts).toContain('系统维护中'));
  netUtils.fetch = gateway;
  expect(end).not.toHaveBeenCalled();
  await state.list.more();
  expect([state.list.rows.length, end.mock.calls.length]).toEqual([12, 1]);

  // Where a refusal means that there is nothing, it tells nothing of the other tab.
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '未查询到数据' }));
  state.select('2');
  await state.list.refresh();
  expect([state.list.rows.length, state.counts]).toEqual([0, { 0: 12, 2: 0 }]);
});

test('counts that come late don’t replace newer ones', async () => {
  await useSignedInGateway('zhouping');
  const state = newState();
  const { fetch } = netUtils;
  let answerFirst = () => {};
  const late = new Promise<void>((resolve) => {
    answerFirst = resolve;
  });
  let asked = 0;
  answerRequests(async (request) => {
    if (++asked === 1) await late;
    return fetch(request);
  });
  const refreshed = state.list.refresh();
  await vi.waitFor(() => expect(asked).toBe(1));
  state.search('高文斌');
  await refreshed;
  const { counts } = state;
  const drawn = vi.spyOn(state, 'setState');
  answerFirst();
  await vi.waitFor(() => expect(drawn).toHaveBeenCalled());
  expect(state.counts).toBe(counts);
});

test('a card tells of the loss, and opens its survey unless it is a quick claim', async () => {
  const { state: gateway } = await useSignedInGateway('zhouping');
  const toasts = recordToasts();
  const [plants, animals] = gateway.claims;
  Object.assign(plants!.report, { reporthour: '08:30:00', reportorphonenumber: '' });
  animals!.assistant!.status = '3';
  await openScreen(SurveyPage);
  await expect.element(page.getByRole('tab', { name: '待处理 12' })).toBeVisible();
  await expect.element(page.getByText(/^2户\/\d+块\/0头\/0张影像$/).first()).toBeVisible();
  await expect.element(page.getByText(/^1户\/\d+头\/0张影像$/).first()).toBeVisible();
  await expect.element(page.getByText(`于${plants!.report.reportdate} 08:30报案`)).toBeVisible();
  expect(page.getByText('协办任务状态').elements()[0]!.nextSibling!.textContent).toBe('未处理');
  await page.getByRole('link', { name: '拨打电话' }).first().click();
  await vi.waitFor(() => expect(toasts).toEqual(['电话拨打失败']));

  const open = vi.spyOn(RouterUtil, 'navigateWithObject').mockResolvedValue(undefined);
  plants!.quick = { status: '1' };
  await button('查勘').first().click();
  await vi.waitFor(() => expect(toasts).toContain('该案件正在进行小额快赔处理，不能操作'));
  expect(open).not.toHaveBeenCalled();
  plants!.quick = undefined;
  await button('查勘').first().click();
  await vi.waitFor(() => expect(open).toHaveBeenCalled());
  const [path, task] = open.mock.lastCall!;
  // In the fields photos are taken without a signal.
  const relent = answerAt(Api.QUICK_CHECK, () => Response.error());
  await button('查勘').first().click();
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(2));
  relent();
  open.mockRestore();
  expect(path).toBe('/surveyDetail/');
  expect(task.toJson()).toMatchObject({ registno: plants!.registno, nodestatus: '0' });

  // As after a survey was submitted.
  gateway.claims.shift();
  CommonTools.refreshStream.add(true);
  await expect.element(page.getByRole('tab', { name: '待处理 11' })).toBeVisible();
});
