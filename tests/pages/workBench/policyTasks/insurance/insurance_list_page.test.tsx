import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ChipDto } from '@/model/common/chip_dto';
import { Content } from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import InsuranceListPage from '@/pages/workBench/policyTasks/insurance/insurance_list_page';
import { InsuranceListPageState } from '@/pages/workBench/policyTasks/insurance/insurance_list_page_state';
import { Api } from '@/services/api/api';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { loseAnswers, newlyAsked, useSignedInGateway } from '../../../../support/gateway';
import { openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name });
const newState = () => new InsuranceListPageState(navigator.top!, undefined);

beforeEach(async () => {
  await openScreen(InsuranceListPage);
});

test('the filter reloads the tab in view, and the other one asks with it later', async () => {
  const { requests } = await useSignedInGateway();
  await expect.element(page.getByText('请下拉刷新查看最新数据').first()).toBeVisible();
  expect(requests).toEqual([]);

  await button('筛选').click();
  await field('投保人名称').fill('高文斌');
  await button('查询').click();
  await expect.element(page.getByText('玉米种植收入保险')).toBeVisible();
  expect(await newlyAsked(requests, Api.QUERY_INSURE_INFO)).toMatchObject([
    { pageNum: 0, querystatus: '0', appliName: '高文斌', participation: '', querytype: '' },
  ]);

  // Dismissed, the sheet has changed the filter all the same, but nothing is asked.
  await button('筛选').click();
  await field('投保单号/被保人名称').fill('131');
  navigator.top!.topOverlay!.close();
  await page.getByRole('tab', { name: '已处理' }).click();
  await expect.element(page.getByRole('tabpanel', { name: '已处理' })).toHaveTextContent('请下拉');
  expect(requests).toEqual([]);
  await button('筛选').click();
  await expect.element(field('投保单号/被保人名称')).toHaveValue('131');
  await button('重置').click();
  await expect.element(field('投保单号/被保人名称')).toHaveValue('');
  await button('查询').click();
  await expect.element(page.getByText('公益林综合保险').first()).toBeInTheDocument();
  expect(await newlyAsked(requests, Api.QUERY_INSURE_INFO)).toMatchObject([
    { querystatus: '1', appliName: '', participation: '', inputStartDate: '' },
  ]);
});

test.for([
  ['31', '1'],
  ['32', '2'],
  ['34', '3'],
])('class %s of insurance is asked for as %s', async ([code, querytype]) => {
  const { requests } = await useSignedInGateway();
  const state = newState();
  state.filter.riskClass = ChipDto.of(code!, '');
  state.filter.risk = ChipDto.of('3102', '');
  await state.lists[0].refresh();
  const sent = await newlyAsked(requests, Api.QUERY_INSURE_INFO);
  expect(sent).toMatchObject([{ querytype, riskcode: '3102', status: '' }]);
});

test('further proposals are found by what found the first ones', async () => {
  const { requests } = await useSignedInGateway();
  const state = newState();
  const [list] = state.lists;
  await list.refresh();
  state.filter.appliName = '高文斌';
  await list.more();
  await list.refresh();
  expect(await newlyAsked(requests, Api.QUERY_INSURE_INFO)).toMatchObject([
    { pageNum: 0, appliName: '' },
    { pageNum: 1, appliName: '' },
    { pageNum: 0, appliName: '高文斌' },
  ]);
});

test('the end of the list is told where the user pulls for more, and not before', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  state.proposals = state.proposals.filter(({ stage }) => stage === 'entered');
  const [list] = newState().lists;
  await list.refresh();
  expect(list.controller.footer.value).not.toBe('noMore');
  await list.more();
  expect(list.controller.footer.value).toBe('noMore');
  await vi.waitFor(() => expect(toasts).toEqual(['没有更多数据了!']));
});

test('a card tells the kind of number, and offers what its state allows', async () => {
  const { state } = await useSignedInGateway();
  const stages = ['temporary', 'returned', 'underwriting', 'refused'];
  state.proposals = stages.map((stage) => state.proposals.find((row) => row.stage === stage)!);
  await button('筛选').click();
  await button('查询').click();
  await expect.element(page.getByText('暂存单号')).toBeVisible();
  expect(page.getByText('投保单号', { exact: true }).elements()).toHaveLength(3);
  await expect.element(page.getByText('24860.0元')).toBeVisible();
  const names = [...document.querySelectorAll('[role=tabpanel] button')].map(
    ({ textContent }) => textContent,
  );
  const actions = names.filter((name) => ['删除', '提交核保', '撤回'].includes(name));
  expect(actions).toEqual(['删除', '提交核保', '删除', '提交核保', '删除', '撤回', '删除']);
});

test('a proposal is submitted, withdrawn and deleted', async () => {
  const { state, requests } = await useSignedInGateway();
  const toasts = recordToasts();
  state.proposals = state.proposals.filter(({ stage }) => stage === 'entered').slice(0, 2);
  await button('筛选').click();
  await button('查询').click();

  const submit = button('提交核保').first();
  await submit.click();
  await button('取消').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toEqual([]);
  await submit.click();
  await page.getByText('自缴保费代收、统收（需申请）').last().click();
  await page.getByPlaceholder('请填写申请理由（必填）').fill('村里统一收取');
  await button('确定').click();
  await button('确定').last().click();
  await expect.poll(() => toasts).toEqual(['提交核保成功']);
  await button('撤回').click();
  const sent = { spcflag: '2', reason: '村里统一收取', usercode: expect.any(String) };
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toMatchObject([
    { submitUnderwrittenBaseReqDtos: [sent] },
  ]);
  await button('确定').last().click();
  await vi.waitFor(() => expect(toasts.at(-1)).toMatch(/^投保单131\d+ 撤回成功$/));

  // How it is paid has been told already.
  await vi.waitFor(() => expect(submit.elements()).toHaveLength(1));
  await expect.element(button('撤回')).not.toBeInTheDocument();
  await submit.click();
  await expect.element(button('撤回')).toBeVisible();
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toMatchObject([
    { submitUnderwrittenBaseReqDtos: [sent] },
  ]);

  await button('删除').last().click();
  await button('确定').last().click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('删除成功'));
  expect(button('删除').elements()).toHaveLength(1);
  expect(await newlyAsked(requests, Api.QUERY_INSURE_INFO)).toEqual([]);
});

test('a card shows the truth after a change that was refused or got no answer', async () => {
  const { state } = await useSignedInGateway();
  state.proposals = state.proposals.filter(({ stage }) => stage === 'underwriting').slice(0, 1);
  const [proposal] = state.proposals;
  await button('筛选').click();
  await button('查询').click();
  await button('撤回').click();
  proposal!.stage = 'entered';
  await button('确定').last().click();
  await expect.element(button('提交核保')).toBeVisible();

  const { proposalno } = proposal!.record.tmainQueryDetailRespDto;
  loseAnswers(Api.DELETEPROPOSAL);
  const ask = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValueOnce();
  await button('删除').click();
  const [question, confirm] = ask.mock.calls[0]!;
  expect(question).toBe(`是否删除该投保单?${proposalno}`);
  await expect(confirm!()).rejects.toThrow();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
});

test('a refused submission tells why, and changes nothing', async () => {
  const { state, requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const list = newState();
  await list.lists[0].refresh();
  const [row] = list.lists[0].rows;
  state.proposals[0]!.stage = 'underwriting';
  requests.length = 0;
  Object.assign(row!, { selfinsurancepremium: 0 });
  await Promise.all([list.submit(row!), list.submit(row!)]);
  await vi.waitFor(() => expect(toasts).toEqual(['投保单已提交核保，请勿重复提交']));
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toMatchObject([
    { submitUnderwrittenBaseReqDtos: [{ spcflag: null, reason: null }] },
  ]);
});

test('a draft whose insured has no account yet is completed before it is submitted', async () => {
  const { state, requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const { record } = state.proposals.find(({ stage }) => stage === 'temporary')!;
  Object.assign(record, { spcflag: '1' });
  Object.assign(record.tinsuredQueryDetailjRespDtos![0]!, { account: '' });
  const list = newState();
  await list.lists[0].refresh();
  const { proposalno } = record.tmainQueryDetailRespDto;
  const row = list.lists[0].rows.find((row) => row.proposalno === proposalno)!;
  await list.submit(row);
  expect(toasts).toEqual(['请填写被保人账户后再提交核保']);
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toEqual([]);
  // Only the office can change it.
  record.appModifyFlag = '0';
  await list.submit(row);
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toHaveLength(1);
});

test('a draft without the subsidies of its risk is submitted only if the farmers are to pay all', async () => {
  const { state, requests } = await useSignedInGateway();
  const questions: string[] = [];
  let agrees = false;
  vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(async (question, yes) => {
    questions.push(question);
    if (agrees) yes?.();
  });
  const { record } = state.proposals.find(({ stage }) => stage === 'entered')!;
  const { sumpremium } = record.tmainQueryDetailRespDto;
  const [own] = record.tplanQueryDetailRespDtos!.filter(({ payreason }) => payreason === 'R10');
  Object.assign(own!, { planfee: sumpremium });
  Object.assign(record, { tsubsidyQueryDetailRespDtos: [], spcflag: '1' });
  const list = newState();
  await list.lists[0].refresh();
  const row = list.lists[0].rows.find((row) => row.selfinsurancepremium === sumpremium)!;
  await list.submit(row);
  expect(questions).toEqual([expect.stringContaining('保费将全部由农户自缴')]);
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toEqual([]);
  agrees = true;
  await list.submit(row);
  expect(await newlyAsked(requests, Api.SUBMIT_UNDERWRITTEN)).toHaveLength(1);
});

test('a proposal opens for editing while it is with the user, unless it needs the desktop', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const state = newState();
  const row = (underwriteflag: string, riskcode = '3101') =>
    Content.with({ proposalno: '1', underwriteflag, riskcode });
  for (const flag of ['0', '4', '9']) await state.open(row(flag));
  state.select(1);
  await state.open(row('1'));
  const opened = open.mock.calls.map(([, map]) => map.canEdit);
  expect(opened).toEqual([true, false, false, false]);
  expect(await newlyAsked(requests, Api.QUERY_INSURE_INFO)).toEqual([]);

  open.mockClear();
  await state.open(row('0', '3302'));
  await vi.waitFor(() => expect(toasts).toEqual(['该险种暂不支持在App查看或编辑，请去PC端操作']));
  expect(open).not.toHaveBeenCalled();
});
