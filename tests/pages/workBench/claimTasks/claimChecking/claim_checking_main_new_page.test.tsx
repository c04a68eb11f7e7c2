import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { ClaimCheckingMainNewPageState } from '@/pages/workBench/claimTasks/claimChecking/claim_checking_main_new_state';
import { DateUtil } from '@/utils/date_util';
import {
  answerRequests,
  expectLostAnswers,
  type SampleGateway,
  useSignedInGateway,
} from '../../../../support/gateway';
import { newRoute, openRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tab = (name: string) => page.getByRole('tab', { name });
const card = (businessNo: string) => page.getByText(businessNo, { exact: true });

let gateway: SampleGateway;

beforeEach(async () => {
  gateway = await useSignedInGateway();
});

/** The queries since the last look, once there is one. */
async function asked() {
  const isQuery = ({ url }: Request) => url.endsWith('/undwrtTask/query');
  await expect.poll(() => gateway.requests.some(isQuery)).toBe(true);
  return Promise.all(
    gateway.requests
      .splice(0)
      .filter(isQuery)
      .map((request) => request.json()),
  );
}

async function choose(row: string): Promise<void> {
  await button(row).click();
  await button('确定').click();
  await expect.element(button('确定')).not.toBeInTheDocument();
}

test('each look at a tab asks for its tasks, and each status that is tapped does', async () => {
  await openRoute('/claimCheckListPage/');
  await expect.element(card('63208322026000009')).toBeVisible();
  const [first] = await asked();
  expect(first).toEqual({
    businessNo: '',
    businessType: '',
    claimNo: '',
    comCode: null,
    nodeStatus: ['11'],
    nodeLevel: '-1',
    handleDept: '',
    pageNum: 1,
    pageSize: 10,
    policyNo: '',
    registNo: '',
    riskCategory: '',
    riskCode: '',
    startDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/),
    endDate: DateUtil.getNowDateStr(),
    orderType: '0',
  });
  await expect.element(button('提交上级')).not.toBeInTheDocument();

  await tab('已处理').click();
  expect((await asked())[0].nodeStatus).toEqual(['13']);
  for (const [name, statuses] of [
    ['下发修改', ['13', '12']],
    ['提交上级', ['12']],
    ['下发修改', []],
  ] as const) {
    await button(name).click();
    expect((await asked())[0].nodeStatus).toEqual(statuses);
  }
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  await tab('已处理').click();
  expect((await asked())[0].nodeStatus).toEqual(['13']);

  await tab('待处理').click();
  expect((await asked())[0].nodeStatus).toEqual(['11']);
  await tab('已处理').click();
  expect((await asked())[0].nodeStatus).toEqual(['13']);
});

test('a filter counts for the tab where the user has queried', async () => {
  const toasts = recordToasts();
  await openRoute('/claimCheckListPage/');
  await expect.element(card('63208322026000009')).toBeVisible();
  await button('筛选').click();
  await expect.element(button('审核等级 包含下级')).toBeVisible();
  await button('险种 请选择').click();
  await expect.poll(() => toasts).toEqual(['请先选择险种大类']);
  await choose('险种大类 请选择');
  await choose('审核类型 请选择');
  await choose('审核等级 包含下级');
  await page.getByLabelText('业务号').fill('6320832');
  await page.getByLabelText('正叙').click();
  await asked();
  await button('查询').click();
  expect((await asked())[0]).toMatchObject({
    businessNo: '6320832',
    riskCategory: 'H',
    businessType: 'C',
    nodeLevel: '0',
    orderType: '1',
  });

  await tab('处理中').click();
  expect((await asked())[0]).toMatchObject({ businessNo: '', nodeLevel: '-1', orderType: '0' });
  await button('筛选').click();
  await expect.element(page.getByLabelText('业务号')).toHaveValue('6320832');
  await button('重置').click();
  await button('查询').click();
  expect((await asked())[0]).toMatchObject({ startDate: '', endDate: '', nodeLevel: '' });
  await tab('待处理').click();
  expect((await asked())[0]).toMatchObject({ businessNo: '6320832', nodeLevel: '0' });
});

test('a list that stays open over midnight asks up to the new day, but for days of the user’s own', async () => {
  const screen = new ClaimCheckingMainNewPageState(newRoute(), undefined);
  vi.useFakeTimers({ now: new Date('2026-08-14T23:59'), toFake: ['Date'] });
  const days = async () => {
    await screen.list.refresh();
    const [{ startDate, endDate }] = await asked();
    return `${startDate} ${endDate}`;
  };
  expect(await days()).toBe('2026-07-15 2026-08-14');
  vi.setSystemTime(new Date('2026-08-15T00:01'));
  expect(await days()).toBe('2026-07-16 2026-08-15');
  screen.filter.startDate = '2026-08-01';
  screen.query();
  vi.setSystemTime(new Date('2026-08-16T00:01'));
  expect(await days()).toBe('2026-08-01 2026-08-16');
});

test('the list loads anew after a task was passed, not after a look at it', async () => {
  await openRoute('/claimCheckListPage/');
  const open = async () => {
    await card('63208322026000009').click();
    await expect.element(page.getByText('核赔处理')).toBeVisible();
  };
  await open();
  await asked();
  navigator.pop();
  await expect.element(page.getByText('核赔处理')).not.toBeInTheDocument();
  expect(gateway.requests.some(({ url }) => url.endsWith('/undwrtTask/query'))).toBe(false);

  await open();
  await page.getByLabelText('请输入备注').fill('同意');
  await button('审核通过').click();
  expect((await asked())[0].pageNum).toBe(1);
  await expect.element(card('63208322026000009')).not.toBeInTheDocument();
});

test('a failure keeps the tasks, and is told', async () => {
  const toasts = recordToasts();
  await openRoute('/claimCheckListPage/');
  await expect.element(card('63208322026000009')).toBeVisible();
  expectLostAnswers();
  answerRequests(() => new Response(null, { status: 200 }));
  await button('筛选').click();
  await button('查询').click();
  await expect.poll(() => toasts.splice(0)).toEqual(['服务异常!', '网络异常,下拉刷新试试!']);
  await expect.element(card('63208322026000009')).toBeVisible();
  await tab('处理中').click();
  await expect.poll(() => toasts).toEqual(['服务异常!', '网络异常,下拉刷新试试!']);
  await expect.element(page.getByText('加载失败，下拉重试')).toBeVisible();
});
