import type { ReactElement } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import type { NewProposal } from '@/pages/workBench/policyTasks/insurance/insurance_detail_page_state';
import InsuranceGuidePage from '@/pages/workBench/policyTasks/insurance/insurance_guide_page';
import { InsuranceGuidePageState } from '@/pages/workBench/policyTasks/insurance/insurance_guide_page_state';
import type { OpenedProposal } from '@/pages/workBench/policyTasks/insurance/load_proposal';
import { ProposalEntries } from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { dayMs } from '@/utils/date_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { CustomDialogView } from '@/widgets/pickers/custom_dialog_view';
import { day } from '../../../../../gateway/dates';
import { answerAt, answerRequests, useSignedInGateway } from '../../../../support/gateway';
import { newRoute, openScreen, startState } from '../../../../support/screens';
import { chooseIn } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';

const area = {
  administration1: '320000000000',
  administration2: '320800000000',
  administration3: '320832000000',
  administration4: '320832101000',
  administration5: '320832101201',
  administrationname1: '江苏省',
  administrationname2: '淮安市',
  administrationname3: '泽安县',
  administrationname4: '稻香镇',
  administrationname5: '新圩村',
};

/** What an earlier proposal has left on the phone. */
async function remember(riskcode: string) {
  const [classcode, templatecode] = [riskcode.slice(0, 2), `T0${riskcode[1]}`];
  const risk = { classcode, classcodename: '种植险', riskcode, riskcodename: '险种', templatecode };
  await CacheManager.openData().save('insurance_guide_page', risk);
  await CacheManager.openOffline().save('ADMINISTRATION', JSON.stringify(area));
  return risk;
}

/** The state of a guide that has loaded all it can. */
async function openGuide(map: Record<string, unknown> = {}) {
  const route = await openScreen(() => null, { map });
  const state = startState(new InsuranceGuidePageState(route));
  await vi.waitFor(() => expect(state.riskKindList ?? state.hasFailed).toBeTruthy());
  return state;
}

const mainOf = (state: InsuranceGuidePageState) => state.proposalSaveReq!.tmainQueryDetailRespDto!;

const codesOf = (kinds: { kindcode: string | null }[] | null) =>
  kinds?.map(({ kindcode }) => kindcode);

/** A household that insures plots of these sizes, by the names that they are chosen under. */
function household(identifyNumber: string, groups: Record<string, string[]>) {
  const targetGroups = Object.entries(groups).map(([name, sizes]) => ({
    name,
    targets: [
      CustomerTargetDto.fromJson({
        templateCode: 'T01',
        customerTargetPlantNoDtoList: sizes.map((areaPlotacreage) => ({ areaPlotacreage })),
      }),
    ],
  }));
  return CustomerListRespDto.with({ identifyNumber, customerName: '周德贵', targetGroups });
}

/** What the editor that lies on top was opened with. */
async function handedOver(): Promise<OpenedProposal> {
  // The editor's code has to come first.
  await vi.waitFor(() => expect(navigator.open).toHaveLength(3));
  const View = navigator.top!.view as () => ReactElement<{ created: NewProposal }>;
  return View().props.created.opened;
}

test('the first proposal begins empty, for a year from tomorrow', async () => {
  await CacheManager.openData().clear('harvo_data_box');
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const state = startState(new InsuranceGuidePageState(newRoute()));
  await vi.waitFor(() => expect(state.proposalSaveReq).not.toBeNull());
  const period = { startdate: day(1), enddate: day(365), edittype: '0' };
  expect(mainOf(state)).toMatchObject({ riskcode: null, administration4: null, ...period });
  await state.onConfirm();
  await vi.waitFor(() => expect(toasts).toEqual(['请选择投保险类、险种']));
  expect(requests).toEqual([]);
});

test('a proposal begins with the last choices, and goes to the editor with its premium', async () => {
  await useSignedInGateway();
  const institution = { comCode: '32083200', comName: '泽安支公司' };
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua', ...institution }));
  const risk = await remember('3102');
  const state = await openGuide();
  const { taddressQueryDetailRespDtos } = state.proposalSaveReq!;
  const addressname = '江苏省淮安市泽安县稻香镇新圩村';
  expect(taddressQueryDetailRespDtos).toMatchObject([{ addressno: 1, addressname }]);
  expect(codesOf(state.shownKindList)).toEqual(['310201', '310202']);

  // The additional coverage first: the record has each kind in its own list.
  for (const kind of state.shownKindList.toReversed()) state.onSelect(kind);
  const plots = { 投保标的: ['1.5', '2', ''] };
  state.customerList = [household('1', plots), household('2', plots), household('1', plots)];
  state.onConfirm();
  const { proposal, households } = await handedOver();
  expect(households).toBe(state.customerList);
  expect(proposal.tmainQueryDetailRespDto).toMatchObject({
    ...area,
    classcode: '31',
    riskcode: '3102',
    riskCodeName: '险种',
    businesstype1name: '中央政策性',
    statquantity: '10.5',
    suminsured: 2,
    comcode: '32083200',
    comName: '泽安支公司',
  });
  const figures = { quantity: '10.5', shortrate: 100 };
  expect(proposal).toMatchObject({
    titemkindMainQueryDetailRespDtos: [{ ...figures, amount: '9975.00', premium: '349.13' }],
    titemkindAttachQueryDetailRespDtos: [{ ...figures, amount: '2100.00', premium: '21.00' }],
  });
  expect(await CacheManager.openData().get('insurance_guide_page')).toEqual(risk);
  expect(JSON.parse((await CacheManager.openOffline().get('ADMINISTRATION'))!)).toEqual(area);
});

test('greenhouses are insured each under its coverage, any number of which can be chosen', async () => {
  await useSignedInGateway();
  await remember('3401');
  const state = await openGuide();
  const [steel, glass] = state.shownKindList;
  state.onSelect(steel!);
  state.customerList = [household('1', {})];
  state.onSelect(glass!);
  expect(state.customerList).toEqual([]);
  state.customerList = [household('1', { '钢架大棚保险-4001-钢架大棚': ['1200', '960'] })];
  state.onConfirm();
  const { proposal } = await handedOver();
  expect(proposal.titemkindMainQueryDetailRespDtos).toMatchObject([
    { kindcode: '340101', quantity: '2160.0', amount: '43200.00', premium: '1080.00' },
    { kindcode: '340102', quantity: '0.0', amount: '0.00', premium: '0.00' },
  ]);
  expect(proposal.tmainQueryDetailRespDto!.statquantity).toBe('2160.0');
});

test('a copy has the coverages of its original, also one that is no longer offered', async () => {
  const { state: gateway } = await useSignedInGateway();
  const { record } = gateway.proposals.find(
    ({ record }) => record.tmainQueryDetailRespDto.riskcode === '3102',
  )!;
  const [offered] = record.titemkindMainQueryDetailRespDtos!;
  const old = { ...offered, kindcode: '310200', kindname: '小麦种植保险' };
  record.titemkindMainQueryDetailRespDtos = [{ ...offered, rate: '3' }, old];
  const { proposalno } = record.tmainQueryDetailRespDto;
  // Nobody can tell then how risky the customer is.
  answerAt(Api.RISK_LEVEL_INSURE, () => new Response(null, { status: 500 }));
  const state = await openGuide({ proposalno, edittype: '2' });
  expect(state.proposalSaveReq).toMatchObject({
    doType: '1',
    canEdit: true,
    tplanQueryDetailRespDtos: [],
    tsubsidyQueryDetailRespDtos: [],
    tengageQueryDetailRespDtos: [],
    tappliQueryDetailjRespDtos: [{ riskLevel: '4', reserved2: '1' }],
  });
  expect(mainOf(state)).toMatchObject({
    proposalno: '',
    edittype: '2',
    edittypename: '复制投保单',
    sumpremium: 0,
    startdate: day(1),
    enddate: day(365),
  });
  expect(codesOf(state.selectedKindList)).toEqual(['310201', '310200', '310202']);
  expect(state.shownKindList.map(({ kindcode, rate }) => [kindcode, rate])).toEqual([
    ['310201', '3'],
    ['310200', '3.5'],
    ['310202', '1'],
  ]);
  state.onSelect(state.shownKindList[1]!);
  expect(codesOf(state.shownKindList)).toEqual(['310201', '310202']);

  state.onSelect(state.shownKindList[0]!);
  state.onSelect(state.shownKindList[0]!);
  expect(state.shownKindList[0]!.rate).toBe('3.5');
});

test.each([
  { end: 40, start: 41, newEnd: 405 },
  { end: 0, start: 1, newEnd: 365 },
  { end: -1, start: 0, newEnd: 364 },
  { end: -2, start: 1, newEnd: 365 },
])('a policy that ends in $end days is renewed from day $start on', async (days) => {
  const { state: gateway } = await useSignedInGateway();
  const { record } = gateway.proposals.find(({ stage }) => stage === 'policy')!;
  const main = record.tmainQueryDetailRespDto;
  const { policyno } = main;
  main.enddate = day(days.end);
  const state = await openGuide({ policyno });
  expect(mainOf(state)).toMatchObject({
    startdate: day(days.start),
    enddate: day(days.newEnd),
    edittype: '1',
    repolicyflag: '1',
    repolicyno: policyno,
    policyno: '',
    proposalno: '',
  });
  expect(state.selectedKindList).not.toHaveLength(0);
});

test('a copy for another risk and institution keeps nothing of the old ones', async () => {
  const { state: gateway } = await useSignedInGateway();
  await AuthService.saveUserInfo(
    UserInfo.with({ usercode: 'lihua', comCode: '32083201', comName: '稻香营销服务部' }),
  );
  const { record } = gateway.proposals.find(
    ({ record: { tmainQueryDetailRespDto: main } }) =>
      main.riskcode === '3301' && main.administration4,
  )!;
  const { proposalno } = record.tmainQueryDetailRespDto;
  Object.assign(record, {
    tmainagriDto: {
      proposalno,
      riskcode: '3301',
      forestry: '02',
      publicitystarttime: '2025-03-01 08:00:00',
      publicityendtime: '2025-03-08 08:00:00',
    },
  });
  const seller = { agentcode: 'A1', agentcodeName: '代理', agreementno: 'X1' };
  Object.assign(record.tmainQueryDetailRespDto, { forestmaintype: '02', ...seller });
  const state = await openGuide({ proposalno, edittype: '2' });
  expect(state.proposalSaveReq).toMatchObject({
    tmainagriDto: { proposalno: '', publicitystarttime: '', publicityendtime: '', forestry: '02' },
  });

  const wheat = { riskcode: '3102', riskcname: '小麦完全成本保险', templatecode: 'T01' };
  vi.spyOn(CustomDialogView, 'showRiskDialog').mockImplementationOnce(async (choose) =>
    choose(wheat),
  );
  state.rows.risk.selectCallback();
  await vi.waitFor(() => expect(codesOf(state.riskKindList)).toContain('310201'));
  state.onSelect(state.shownKindList[0]!);
  state.onConfirm();
  const { proposal } = await handedOver();
  expect(proposal).toMatchObject({
    tmainagriDto: { riskcode: '3102', forestry: null },
    tmainQueryDetailRespDto: {
      forestmaintype: null,
      statunitcode: '1',
      comcode: '32083201',
      makecom: '32083201',
      handler1code: '',
      tHandler1Name: '',
      agentcode: '',
      agreementno: '',
    },
  });
});

test('greenhouses are priced by the square metre, whatever their land was measured in', async () => {
  await useSignedInGateway();
  await remember('3401');
  const state = await openGuide();
  state.onSelect(state.shownKindList[0]!);
  const grower = household('1', { '钢架大棚保险-4001-钢架大棚': ['42.5'] });
  grower.targetGroups![0]!.targets[0]!.customerTargetPlantNoDtoList![0]!.unit = '1';
  state.customerList = [grower];
  state.onConfirm();
  const { proposal } = await handedOver();
  expect(proposal.titemkindMainQueryDetailRespDtos).toMatchObject([
    { quantity: '28333.333333', premium: '14166.67' },
  ]);
});

test('a guide that stays open over night begins with the next day', async () => {
  await useSignedInGateway();
  await remember('3102');
  const state = await openGuide();
  state.onSelect(state.shownKindList[0]!);
  const [today, start, end] = [1, 2, 366].map(day);
  vi.useFakeTimers({ now: Date.now() + dayMs, toFake: ['Date'] });
  state.onConfirm();
  const { proposal } = await handedOver();
  expect(proposal.tmainQueryDetailRespDto).toMatchObject({
    operatedate: today,
    startdate: start,
    enddate: end,
  });
});

/** What the user entered some days ago, into a proposal that was never saved. */
async function leaveProposal(fields: object, households = [household('1', { 投保标的: ['6.5'] })]) {
  const proposal = ProposalSaveReq.init();
  Object.assign(proposal.tmainQueryDetailRespDto!, { ...area, riskcode: '3102' }, fields);
  proposal.maxStep = 5;
  const entries = new UnsavedEntries(ProposalEntries, 'newProposal');
  const form = Object.assign(new ProposalEntries(), { proposal, households });
  await entries.open(form);
  await entries.save(async () => null);
  entries.close();
}

test.each([
  { start: -3, begins: 1, maxStep: 2 },
  { start: 5, begins: 5, maxStep: 5 },
])('an insurance that was to begin in $start days and was left begins in $begins', async (days) => {
  const { start, begins, maxStep } = days;
  await useSignedInGateway();
  await remember('3102');
  const operatedate = day(start - 1);
  await leaveProposal({ operatedate, startdate: day(start), enddate: day(start + 364) });
  vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, yes) => yes());
  await openGuide();
  const { proposal } = await handedOver();
  const period = { startdate: day(begins), enddate: day(begins + 364) };
  expect(proposal).toMatchObject({ maxStep, tmainQueryDetailRespDto: period });
});

test('the user is told what an earlier proposal has other than the present choices', async () => {
  await useSignedInGateway();
  await remember('3101');
  const farmers = ['6.5', '1', '2', '3', '4'].map((size) => household(size, { 投保标的: [size] }));
  const wheat = { riskCodeName: '小麦完全成本保险', startdate: day(1), enddate: day(365) };
  await leaveProposal(wheat, farmers);
  const ask = vi
    .spyOn(ShowDialogPage, 'alert')
    .mockImplementationOnce(async (_, yes) => yes())
    .mockImplementationOnce(async (_, _yes, options) => options!.cancelCallback!());
  const state = await openGuide();
  await handedOver();
  expect(ask.mock.lastCall![0]).toContain('周德贵、周德贵、周德贵等5户\n小麦完全成本保险');
  RouterUtil.pop();
  state.onSelect(state.shownKindList[0]!);
  state.customerList = [household('1', { 投保标的: ['4.2', '1'] }), farmers[1]!];
  state.onConfirm();
  const { proposal, households } = await handedOver();
  const [question] = ask.mock.lastCall!;
  const missing = '周德贵（6.5）、周德贵（2）、周德贵（3）等4户';
  expect(question).toContain(`险种：小麦完全成本保险\n分户：${missing}\n险别：无\n`);
  expect(question).not.toContain('保险期间');
  expect(proposal.tmainQueryDetailRespDto).toMatchObject({ riskcode: '3101', statquantity: '6.2' });
  expect(households).toBe(state.customerList);
});

test('who leaves a question about an earlier proposal open gets no editor on the next screen', async () => {
  await useSignedInGateway();
  await remember('3102');
  await leaveProposal({});
  await openScreen(InsuranceGuidePage, { beneath: '/' });
  await expect.element(page.getByRole('dialog')).toBeVisible();
  RouterUtil.pop();
  await vi.waitFor(() => expect(navigator.screens.map(({ name }) => name)).toEqual(['/']));
});

test('households that were chosen come back to the guide after the page was ended', async () => {
  await useSignedInGateway();
  await remember('3101');
  const first = await openGuide();
  first.onSelect(first.shownKindList[0]!);
  document.body.dispatchEvent(new Event('input', { bubbles: true }));
  first.customerList = [household('1', { 投保标的: ['4.2'] })];
  first.dispose();
  await remember('3102');
  const ask = vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, yes) => yes());
  const state = await openGuide();
  await vi.waitFor(() => expect(state.customerList).toHaveLength(1));
  expect(ask.mock.lastCall![0]).toContain('周德贵');
  await vi.waitFor(() => expect(codesOf(state.riskKindList)).toContain('310101'));
  state.onConfirm();
  const { proposal } = await handedOver();
  expect(proposal).toMatchObject({
    tmainQueryDetailRespDto: { riskcode: '3101', statquantity: '4.2' },
    titemkindMainQueryDetailRespDtos: [{ kindcode: '310101', quantity: '4.2' }],
  });
  // Back at once, to choose another household as well.
  RouterUtil.pop();
  state.customerList.push(household('2', { 投保标的: ['1'] }));
  await vi.waitFor(() => {
    state.onConfirm();
    expect(navigator.open).toHaveLength(3);
  });
  expect((await handedOver()).households).toHaveLength(2);
  expect(ask).toHaveBeenCalledTimes(1);
  ask.mockRestore();
});

test('an original that can’t be had is asked for again', async () => {
  const { state: gateway } = await useSignedInGateway();
  const { proposals } = gateway;
  const { proposalno } = proposals[2]!.record.tmainQueryDetailRespDto;
  gateway.proposals = [];
  const state = await openGuide({ proposalno });
  expect(state).toMatchObject({ hasFailed: true, proposalSaveReq: null });
  gateway.proposals = proposals;
  await state.load();
  expect(state.hasFailed).toBe(false);
  expect(mainOf(state).edittype).toBe('2');
});

const question = '保险期限日期差并非一整年，确定继续吗?';
const tooLong = '保险期限日期差不能超过该产品的最大保险期限！';

test.each([
  { risk: '3101', days: 363, says: question },
  { risk: '3101', days: 364, says: null },
  { risk: '3101', days: 365, says: null },
  { risk: '3101', days: 366, says: question },
  { risk: '3101', days: 367, says: tooLong },
  { risk: '3104', days: 180, says: null },
  { risk: '3104', days: 181, says: tooLong },
  { risk: '3302', days: 364, says: '该险种暂不支持在App出单，请去PC端出单' },
])('$days days of risk $risk: $says', async ({ risk, days, says }) => {
  await useSignedInGateway();
  await remember(risk);
  const state = await openGuide();
  state.onSelect(state.shownKindList[0]!);
  mainOf(state).enddate = day(1 + days);
  state.onConfirm();
  if (says) await expect.element(page.getByText(says)).toBeVisible();
  if (says && says !== question) return expect(navigator.open).toHaveLength(2);
  if (says) await page.getByRole('button', { name: '确定' }).click();
  await handedOver();
});

test('without the limits of the risk or its short rate the guide stays', async () => {
  await useSignedInGateway();
  await remember('3101');
  const restoreRates = answerAt(Api.QUERY_SHORT_RATE, { rtnCode: '9999', rtnMsg: '费率未配置' });
  answerAt(Api.RISK_DETAIL_NEW, { rtnCode: '9999', rtnMsg: '险种详情查询失败' });
  const toasts = recordToasts();
  const state = await openGuide();
  state.onSelect(state.shownKindList[0]!);
  await state.onConfirm();
  expect(toasts).toContain('险种详情查询失败');
  // One that knows no longest period.
  answerAt(Api.RISK_DETAIL_NEW, { rtnCode: '0000', prpdriskDto: { riskcode: '3101' } });
  await state.onConfirm();
  expect(toasts.at(-1)).toContain('费率未配置');
  expect(navigator.open).toHaveLength(2);
  restoreRates();
  state.onConfirm();
  await handedOver();
});

test('coverages that can’t be had are asked for again', async () => {
  await useSignedInGateway();
  await remember('3101');
  const reconnect = answerAt(Api.QUERY_PRODUCTKIND_BY_RISKCODE, () => Response.error());
  await openScreen(InsuranceGuidePage);
  await expect.element(page.getByText('条款信息加载失败')).toBeVisible();
  reconnect();
  await row('重试').click();
  await expect.element(page.getByText('310101')).toBeVisible();
});

test('the award of a risk goes with it', async () => {
  await useSignedInGateway();
  await remember('3104');
  const state = await openGuide();
  await vi.waitFor(() => expect(mainOf(state).awardfill).toBe('01'));
  const wheat = { riskcode: '3102', riskcname: '小麦完全成本保险', templatecode: 'T01' };
  vi.spyOn(CustomDialogView, 'showRiskDialog').mockImplementationOnce(async (choose) =>
    choose(wheat),
  );
  state.rows.risk.selectCallback();
  await vi.waitFor(() => expect(mainOf(state).businesstype1).toBe('01'));
  expect(mainOf(state)).toMatchObject({ riskcode: '3102', awardfill: null });
});

test('an answer for an earlier risk is dropped, and another class drops risk and coverages', async () => {
  await useSignedInGateway();
  await remember('3104');
  const { fetch } = netUtils;
  let release = () => {};
  const released = new Promise<void>((resolve) => {
    release = resolve;
  });
  answerRequests(async (request) => {
    const body = await request.clone().text();
    if (`${request.url}${body}`.includes('3104')) await released;
    return fetch(request);
  });
  await openScreen(InsuranceGuidePage);
  await choose('险种', '小麦');
  await expect.element(page.getByText('310201')).toBeVisible();
  release();
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(page.getByText('310401').elements()).toEqual([]);
  // The earlier risk is insured for half a year at most.
  await page.getByText('310201').click();
  await row('开始录单').click();
  await handedOver();
  RouterUtil.pop();

  await choose('险别大类', '养殖险');
  await expect.element(page.getByText('310201')).not.toBeInTheDocument();
  await choose('险种', '奶牛');
  await expect.element(page.getByText('320301')).toBeVisible();
});

const row = (name: string) => page.getByRole('button', { name });

const choose = (name: string, entry: string) => chooseIn(row(name).first(), entry);

test('households belong to a village and a coverage', async () => {
  await useSignedInGateway();
  await remember('3101');
  const state = await openGuide();
  const toasts = recordToasts();
  const { households } = state.rows;
  households.selectCallback();
  await vi.waitFor(() => expect(toasts).toEqual(['请至少选择一条主险']));
  state.onSelect(state.shownKindList[0]!);
  state.onSelect(state.shownKindList[1]!);
  await vi.waitFor(() => expect(toasts).toContain('只能选择一个主险'));
  state.customerList = [household('1', { 投保标的: ['6.5'] })];
  for (const [village, left] of [
    ['新圩村', 1],
    ['大塘村', 0],
  ] as const) {
    state.rows.area.selectCallback();
    await page.getByText('稻香镇').last().click();
    await page.getByText('稻香镇').last().click();
    await page.getByText(village).last().click();
    await row('确定').last().click();
    await vi.waitFor(() => expect(mainOf(state).administrationname5).toBe(village));
    expect(state.customerList).toHaveLength(left);
  }
});
