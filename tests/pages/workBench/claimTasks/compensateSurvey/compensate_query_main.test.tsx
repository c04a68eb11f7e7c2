import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import CompensateQueryMainPage from '@/pages/workBench/claimTasks/compensateSurvey/compensate_query_main';
import {
  CompensateQueryMainPageState,
  type periods,
} from '@/pages/workBench/claimTasks/compensateSurvey/compensate_query_main_state';
import { Api } from '@/services/api/api';
import { loseNetwork, newlyAsked, useSignedInGateway } from '../../../../support/gateway';
import { newRoute, openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name });
const tab = (name: string) => page.getByRole('tab', { name, exact: true });
const newState = () => new CompensateQueryMainPageState(newRoute(), undefined);

/** What has been asked of the list since the last look. */
const queries = (requests: Request[]) => newlyAsked(requests, Api.QUERY_COMPENSATE_LIST);

test.for<[today: string, period: keyof typeof periods, start: string]>([
  ['2024-08-31', '半年', '2024-03-02'],
  ['2023-03-31', '本月', '2023-03-03'],
  ['2024-01-15', '本月', '2023-12-15'],
  ['2024-02-10', '本季度', '2023-11-10'],
  ['2024-02-29', '一年', '2023-03-01'],
  ['2024-02-29', '自定义', ''],
])('on %s, %s begins on %s', async ([today, period, start]) => {
  const { requests } = await useSignedInGateway();
  const state = newState();
  state.choosePeriod(period);
  // The screen has stayed open over midnight.
  vi.useFakeTimers({ now: new Date(`${today}T00:01`), toFake: ['Date'] });
  await state.lists[0]!.refresh();
  expect(await queries(requests)).toMatchObject([
    { reportdatestart: start, reportdateend: start && today },
  ]);
});

test('each tab tells its number of claims and asks anew; only an empty page ends a list', async () => {
  const { requests } = await useSignedInGateway();
  await openScreen(CompensateQueryMainPage);
  await expect.element(page.getByText('查勘未处理').first()).toBeVisible();
  expect(await queries(requests)).toMatchObject([{ nodestatus: '0', pageNum: 0, pageSize: 10 }]);
  await tab('已完成(23)').click();
  await expect.element(page.getByText('结案已处理').first()).toBeVisible();
  expect(await queries(requests)).toMatchObject([{ nodestatus: '1', pageNum: 0 }]);
  const pages = document.querySelector('[role=tabpanel]')!.parentElement!;
  await vi.waitFor(() => {
    // In vain while the last tab is still on its way.
    pages.scrollTo({ left: 2 * pages.clientWidth });
    expect(tab('已注销(1)').element()).toHaveAttribute('aria-selected', 'true');
  });
  await expect.element(page.getByText('立案已注销')).toBeVisible();
  expect(await queries(requests)).toMatchObject([{ nodestatus: '2', pageNum: 0 }]);

  const state = newState();
  const [, completed] = state.lists;
  await completed!.refresh();
  // Typed into the filter, but not searched for yet.
  state.query.insuredname = '高文斌';
  for (const load of [completed!.more, completed!.more]) await load();
  expect(completed!.rows.length % 10).toBeGreaterThan(0);
  expect(completed!.controller.footer.value).not.toBe('noMore');
  await completed!.more();
  expect(completed!.controller.footer.value).toBe('noMore');
});

test('a claim opens by its numbers', async () => {
  const { state } = await useSignedInGateway();
  const navigate = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const claim = state.claims.find(({ compensateno }) => compensateno)!;
  state.claims = [claim];
  await openScreen(CompensateQueryMainPage);
  await page.getByText('报案号：').click();
  const { policyno, registno, claimno, compensateno } = claim;
  const map = { policyno, registno, claimno, compensateno, ProviderModel: 'compensate_model' };
  expect(navigate).toHaveBeenCalledExactlyOnceWith('/compensateDetails/', map);
});

test('what is typed counts from the next load on, and "确定" loads at once', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  await openScreen(CompensateQueryMainPage);
  await expect.element(tab('已完成(23)')).toBeVisible();
  await queries(requests);

  await button('筛选').click();
  await page.getByText('险种', { exact: true }).click();
  expect(toasts).toEqual(['请先选择险种大类！']);
  await field('被保人').fill('高文斌');
  navigator.top!.topOverlay!.close();
  expect(await queries(requests)).toEqual([]);
  await tab('已完成(23)').click();
  await vi.waitFor(async () =>
    expect(await queries(requests)).toMatchObject([{ nodestatus: '1', insuredname: '高文斌' }]),
  );

  await button('筛选').click();
  await expect.element(field('被保人')).toHaveValue('高文斌');
  await button('重置').click();
  await expect.element(field('被保人')).toHaveValue('');
  await button('确定').click();
  const empty = { insuredname: '', classcode: '', reportdatestart: '', reportdateend: '' };
  await vi.waitFor(async () => expect(await queries(requests)).toMatchObject([empty]));
});

test('a risk is chosen among those of its class, and goes with it', async () => {
  await useSignedInGateway();
  const state = newState();
  await openScreen(CompensateQueryMainPage);
  const choose = async (row: 'riskClassRow' | 'riskRow', name: string) => {
    state[row].selectCallback();
    const option = page.getByRole('option', { name });
    await option.click();
    await expect.element(option).toHaveAttribute('aria-selected', 'true');
    await button('确定').click();
    await vi.waitFor(() => expect(state[row].value).toBe(name));
  };
  await choose('riskClassRow', '养殖险');
  await choose('riskRow', '育肥猪养殖保险');
  expect(state.query).toMatchObject({ classcode: '32', riskcode: '3202' });
  await choose('riskClassRow', '种植险');
  expect(state.query).toMatchObject({ classcode: '31', riskcode: '' });
  expect(state.riskRow.value).toBe('');
});

test('a list that cannot be loaded keeps its rows and the counts', async () => {
  const { state } = await useSignedInGateway();
  await openScreen(CompensateQueryMainPage);
  await expect.element(tab('已完成(23)')).toBeVisible();
  const list = newState();
  await list.lists[0]!.refresh();
  const { counts } = list;
  expect(counts).toEqual([state.claims.length - 24 - 1, 23, 1]);
  loseNetwork();
  await expect(list.lists[0]!.refresh()).rejects.toThrow();
  expect(list.lists[0]!.rows).toHaveLength(10);
  expect(list.counts).toEqual(counts);
});
