import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { ChipDto } from '@/model/common/chip_dto';
import UnderWritingListPage from '@/pages/workBench/policyTasks/underwriting/underwriting_list_page';
import { UnderWritingListPageState } from '@/pages/workBench/policyTasks/underwriting/underwriting_list_page_state';
import { DateUtil } from '@/utils/date_util';
import {
  expectLostAnswers,
  loseNetwork,
  newlyAsked,
  type SampleGateway,
  useSignedInGateway,
} from '../../../../support/gateway';
import { newRoute, openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tab = (name: string) => page.getByRole('tab', { name });
const panel = (name: string) => page.getByRole('tabpanel', { name });

let gateway: SampleGateway;

beforeEach(async () => {
  gateway = await useSignedInGateway();
});

async function openList(): Promise<void> {
  await openScreen(UnderWritingListPage);
  await expect.element(panel('待处理').getByText('马玉兰')).toBeVisible();
}

/** What has been asked since the last look. */
const asked = () => newlyAsked(gateway.requests);

test('tasks of the last month are listed, those of each tab by themselves', async () => {
  await openList();
  const search = { pageNo: 0, pageSize: 10, sortSign: 'desc', subFlag: '0', comCode: '' };
  const period = { submitBeginDate: expect.any(String), submitEndDate: DateUtil.getNowDateStr() };
  expect(await asked()).toEqual([expect.objectContaining({ ...search, ...period, status: '1' })]);

  await tab('已处理').click();
  await expect.element(panel('已处理').getByText('拒保')).toBeVisible();
  await button('下发修改').click();
  await expect.element(panel('已处理').getByText('吴凤霞').first()).toBeVisible();
  await button('提交上级').click();
  await expect.element(panel('已处理').getByText('何桂香')).not.toBeInTheDocument();
  await tab('处理中').click();
  await expect.element(panel('处理中').getByText('核保中')).toBeVisible();
  expect((await asked()).map(({ status }) => status)).toEqual(['0,4', '0,3,4', '0,3', '2']);

  // The toggles still count, and only the tab in view is asked for.
  await tab('已处理').click();
  await button('筛选').click();
  await button('重置').click();
  await button('查询').click();
  await vi.waitFor(() => expect(gateway.requests).not.toHaveLength(0));
  const fresh = { status: '0,3', submitBeginDate: '', submitEndDate: '', subFlag: '' };
  expect((await asked())[0]).toMatchObject(fresh);
});

test('a list that stays open over midnight asks up to the new day', async () => {
  const screen = new UnderWritingListPageState(newRoute(), undefined);
  vi.useFakeTimers({ now: new Date('2026-08-15T00:01'), toFake: ['Date'] });
  await screen.lists[0].refresh();
  expect(await asked()).toMatchObject([
    { submitBeginDate: '2026-07-16', submitEndDate: '2026-08-15' },
  ]);
});

test('one of the toggles stays on', async () => {
  const toasts = recordToasts();
  const state = new UnderWritingListPageState(newRoute(), undefined);
  state.select(2);
  const [up, , passed] = state.toggles;
  state.toggle(up!);
  state.toggle(passed!);
  expect(state.toggles.map(({ isOn }) => isOn)).toEqual([false, false, true]);
  await vi.waitFor(() => expect(toasts).toEqual(['请至少选择一个']));
});

test.for([
  ['31', 'H'],
  ['32', 'I'],
  ['33', 'H'],
  ['34', 'H'],
  ['99', ''],
  [null, ''],
])('class %s of insurance is asked for as "%s"', async ([code, riskCategory]) => {
  const state = new UnderWritingListPageState(newRoute(), undefined);
  state.filter.riskClass = code ? ChipDto.of(code, '') : null;
  await state.lists[0].refresh();
  expect(await asked()).toMatchObject([{ riskCategory, riskCode: '', businessType: '' }]);
});

test('every tab that was seen reloads after a decision, and keeps its rows when that fails', async () => {
  await openList();
  await tab('处理中').click();
  await expect.element(panel('处理中').getByText('核保中')).toBeVisible();
  await asked();
  CommonTools.refreshStream.add(false);
  CommonTools.refreshStream.add(true);
  await vi.waitFor(() => expect(gateway.requests).toHaveLength(2));
  expect((await asked()).map(({ status }) => status).sort()).toEqual(['1', '2']);

  expectLostAnswers();
  loseNetwork();
  CommonTools.refreshStream.add(true);
  await expect.element(panel('处理中').getByRole('status')).toHaveTextContent('刷新失败');
  await expect.element(panel('处理中').getByText('核保中')).toBeVisible();
});

test('a card opens its task, its icon copies the number', async () => {
  const copy = vi.spyOn(window.navigator.clipboard, 'writeText').mockResolvedValue();
  const open = vi.spyOn(RouterUtil, 'navigateWithParameter').mockResolvedValue(undefined);
  await openList();
  await panel('待处理').getByRole('button', { name: '复制' }).first().click();
  expect(copy).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/^E/));
  expect(open).not.toHaveBeenCalled();
  await panel('待处理').getByText('马玉兰').click();
  const [path, task] = open.mock.lastCall!;
  expect(path).toBe('/underwritingTreatment/');
  expect(JSON.parse(task)).toMatchObject({ insured: '马玉兰', status: '1', licenseNo: null });
});
