import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import { loadQuickClaim } from '@/pages/workBench/claimTasks/quickClaims/load_quick_claim';
import { ClaimInfoPage } from '@/pages/workBench/claimTasks/quickClaims/steps/claim_info_page';
import { ClaimInfoPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/claim_info_page_state';
import { Api } from '@/services/api/api';
import { refuseAt, useSignedInGateway } from '../../../../support/gateway';
import { newRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';
import { tap } from '../../../../widgets/pickers/picker';
import { claimOf, samples, showStep } from './open_step';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const person = page.getByRole('button', { name: '被保人' });
const field = (name: string) => page.getByRole('textbox', { name });
const fill = async (values: Record<string, string>) => {
  for (const [name, value] of Object.entries(values)) await field(name).fill(value);
};

const found = {
  disasterArea: 12.5,
  disasterUnitName: '亩',
  affectedArea: 8,
  noProductionArea: 0,
  lossesNumber: 8,
  estimateLoss: 3000,
};

const household = (fields: Partial<PrplvirturlitemDto> = {}) =>
  PrplvirturlitemDto.with({
    familyname: '高文斌',
    disasterarea: 0,
    affectedarea: 0,
    noproductionarea: 0,
    lossquantity: 0,
    lossamount: 800,
    lossdegree: 40,
    residualinsurance: 800,
    ...fields,
  });

const loss = (fields: Partial<PrpllossDto> = {}) =>
  PrpllossDto.with({ lossname: '水稻', sumloss: 900, claimrate: 80, sumrealpay: 720, ...fields });

test('what the survey found is given to a household, and its compensation is worked out', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const editor = claimOf(samples.rice, found);
  const { quickClaim } = editor;
  await showStep(ClaimInfoPage, editor);
  await expect.element(field('受灾面积(亩)').first()).toHaveValue('12.5');
  await expect.element(field('赔付金额(元)')).toHaveValue('3000');
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  expect(quickClaim.prplQuickHouseHoldDtos).toMatchObject([{ ...samples.rice, serialno: 1 }]);

  await person.click();
  await tap('确定');
  await button('计算赔付标的信息').click();
  await expect.element(page.getByText('水稻完全成本保险').last()).toBeVisible();
  await fill({ 核定损失: '1000', '赔付比例(%)': '80', '免赔率(%)': '10', 免赔额: '50' });
  await expect.element(field('赔偿金额')).toHaveValue('720');
  const [row] = quickClaim.prplQuickLossDtos!;
  expect(row).toMatchObject({
    lossname: '水稻',
    currency: 'CNY',
    itemcode: expect.stringMatching(/./),
  });

  // What was typed stays when the rows are made anew.
  await button('计算赔付标的信息').click();
  await expect.element(field('核定损失')).toHaveValue('1000');
  expect(quickClaim.prplQuickLossDtos![0]!.sumrealpay).toBe(720);

  await fill({ 残值: '1200', 标的价值: '5000' });
  await expect.element(field('赔偿金额')).toHaveValue('0');
  await fill({ 残值: '', '免赔率(%)': '', 免赔额: '', '赔付比例(%)': '33.333', 核定损失: '10' });
  await expect.element(field('赔偿金额')).toHaveValue('3.3333');
  expect(toasts).toEqual(['残值不能大于核定损失']);
  expect(row).toMatchObject({ sumrest: null, deductiblerate: 0, deductible: 0 });
  await fill({ 赔偿金额: '3.5' });

  expect(editor.step!.check()).toBe(false);
  expect(quickClaim.prplQuickPaymentSummaryDto).toMatchObject({
    thisTimeAmount: 3.5,
    thisTimeFee: 0,
    registno: samples.rice.registno,
    sumPay: null,
  });
});

test('a crop whose code has the digits of animals further on is asked for its growth', async () => {
  await useSignedInGateway();
  await showStep(ClaimInfoPage, claimOf({ ...samples.rice, riskcode: '3132' }, found));
  await expect.element(field('生长期')).toBeVisible();
});

test('the facts follow the survey, but for what the user may have corrected', async () => {
  await useSignedInGateway();
  const editor = claimOf(samples.rice, found);
  await showStep(ClaimInfoPage, editor);
  const facts = editor.quickClaim.prplQuickClaimDto!;
  expect(facts).toMatchObject({
    disasterarea: 12.5,
    sumclaimloss: 3000,
    sumclaimlossfee: 0,
    replevyflagname: '否',
    lawsuitflag: '0',
    riskcode: '3101',
  });
  expect(page.getByText(/是否涉诉|是否可追偿|立案估损费用/).elements()).toEqual([]);
  await field('受灾面积(亩)').last().fill('11');
  const survey = {
    disasterArea: 14,
    disasterUnitName: '公顷',
    noProductionArea: 2,
    estimateLoss: 5,
  };
  Object.assign(editor.quickClaim.prplQuickCheckDto!, survey);
  await showStep(ClaimInfoPage, editor);
  await expect.element(field('受灾面积(公顷)')).toHaveValue('11');
  expect(facts).toMatchObject({ noproductionarea: 2, sumclaimloss: 5, lossesnumber: 8 });
  expect(editor.quickClaim.prplQuickHouseHoldDtos).toHaveLength(1);
});

test('there are at most five households, and none is allowed to be left only at the next step', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const households = ['甲', '乙'].map((familyname) => household({ familyname }));
  const editor = claimOf(samples.rice, found, { prplQuickHouseHoldDtos: households });
  await showStep(ClaimInfoPage, editor);
  for (let count = 0; count < 4; count++) await button('新增').first().click();
  expect(households.map(({ familyname }) => familyname)).toEqual(['甲', null, null, null, '乙']);
  expect(toasts).toEqual(['更多信息请去PC端进行操作']);

  await button('删除').first().click();
  await tap('取消');
  expect(households).toHaveLength(5);
  while (households.length > 0) {
    await button('删除').first().click();
    await tap('确定');
  }
  expect(editor.step!.check()).toBe(false);
  await vi.waitFor(() => expect(toasts).toContain('请添加收益户信息'));
  await button('新增').click();
  expect(households).toMatchObject([{ lossamount: 3000 }]);
});

test('a total of the case is filled in for its only household alone', async () => {
  const { state } = await useSignedInGateway();
  const editor = claimOf(samples.rice, found);
  const { quickClaim } = editor;
  await showStep(ClaimInfoPage, editor);
  expect(quickClaim.prplQuickHouseHoldDtos).toMatchObject([{ lossquantity: 8, lossamount: 3000 }]);
  await button('新增').click();
  const unknown = { disasterarea: null, noproductionarea: 0, lossquantity: null, lossamount: null };
  expect(quickClaim.prplQuickHouseHoldDtos).toMatchObject([unknown, unknown]);

  // What the office has stored stays, with its gaps.
  const { registno, policyno, quick } = state.claims.find(({ quick }) => quick?.record)!;
  Object.assign(quick!.record!.prplQuickHouseHoldDtos[0], { lossquantity: null, lossamount: 70 });
  for (const canEdit of [true, false]) {
    const task = QuickClaimQueryRespDto.with({ registno, policyno, status: '2' });
    const stored = (await loadQuickClaim(task, canEdit))!;
    await showStep(ClaimInfoPage, stored);
    expect(stored.quickClaim.prplQuickHouseHoldDtos).toMatchObject([
      { lossquantity: null, lossamount: 70 },
    ]);
  }
});

test('a list of the insured that could not be had is asked for by the next tap', async () => {
  await useSignedInGateway();
  const relent = refuseAt(Api.QUERYTOCLAIM);
  await showStep(ClaimInfoPage, claimOf(samples.sow, null));
  await expect.element(page.getByText('系统繁忙')).toBeVisible();
  relent();
  await person.click();
  await vi.waitFor(async () => {
    await person.click();
    await expect.element(page.getByRole('dialog')).toBeVisible();
  });
  await tap('确定');
  await expect.element(person).toHaveTextContent('王宝林');
});

test('a viewer sees the coverage of each row, and can change nothing', async () => {
  const { requests } = await useSignedInGateway();
  const claim = claimOf(samples.rice, found, {
    prplQuickHouseHoldDtos: [household()],
    prplQuickLossDtos: [loss({ kindcode: '310101' })],
  });
  await showStep(ClaimInfoPage, { ...claim, canEdit: false });
  await expect.element(page.getByText('水稻完全成本保险')).toBeVisible();
  expect(page.getByRole('textbox').elements()).toEqual([]);
  expect(page.getByRole('button').elements()).toEqual([]);
  expect(requests.some(({ url }) => url.includes('queryToClaim'))).toBe(false);
});

const { rice, sow } = samples;
const forest = { ...rice, riskcode: '3301' };

test.for([
  [rice, { familyname: '' }, {}, '请选择第2个分户的被保人'],
  [rice, { affectedarea: null, noproductionarea: null }, {}, '请输入第2个分户的成灾面积'],
  [sow, { deathquantity: 1, killquantity: null }, {}, '请输入第2个分户的扑杀数量'],
  [rice, { lossquantity: null }, {}, '请输入第2个分户的赔偿数量'],
  [rice, { lossamount: null }, {}, '请输入第2个分户的赔偿金额'],
  [rice, { lossdegree: 0 }, {}, '请输入第2个分户的损失程度'],
  [rice, { lossamount: 800.01 }, {}, '第2个分户的赔付金额不能大于剩余保额'],
  [rice, { residualinsurance: null }, {}, '第2个分户的赔付金额不能大于剩余保额'],
  [rice, {}, null, '请输入生长期'],
  [forest, {}, null, '请先计算赔付标的信息'],
  [forest, { kindcode: '330102' }, {}, '请先计算赔付标的信息'],
  [forest, {}, { sumloss: 0 }, '请输入第2个赔付标的的核定损失'],
  [forest, {}, { claimrate: null, sumrealpay: 0 }, '请输入第2个赔付标的的赔付比例'],
  [forest, {}, { sumrealpay: 0 }, '第2个赔付标的的赔偿金额不可为0'],
  [sow, { disasterarea: null, deathquantity: 0, killquantity: 0 }, {}, undefined],
] as const)('%o with %o and %o: %s', ([task, ofHousehold, ofLoss, message]) => {
  const toasts = recordToasts();
  const first = household({ deathquantity: 0, killquantity: 0 });
  const editor = claimOf(task, null, {
    prplQuickHouseHoldDtos: [first, household(ofHousehold)],
    prplQuickLossDtos: ofLoss && [loss(), loss(ofLoss)],
  });
  const state = new ClaimInfoPageState(newRoute(), editor);
  expect(state.check()).toBe(!message);
  return vi.waitFor(() => expect(toasts).toEqual(message ? [message] : []));
});
