import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { ClaimReportPage } from '@/pages/workBench/claimTasks/quickClaims/steps/claim_report_page';
import type { QuickClaimEditor } from '@/pages/workBench/claimTasks/quickClaims/steps/quick_claim_editor';
import { Api } from '@/services/api/api';
import { refuseAt, useSignedInGateway } from '../../../../support/gateway';
import { recordToasts } from '../../../../support/toasts';
import { claimOf, samples, showStep } from './open_step';

const survey = {
  damageStartDate: '2026-05-01',
  damageName: '洪涝',
  affectedUnit: '1',
  affectedUnitName: '亩',
  deathUnit: '2',
  deathUnitName: '头',
};

const policy = {
  policyno: samples.rice.policyno,
  insuredname: '高文斌',
  riskcodename: '水稻',
  statquantity: 12.5,
  startdate: '2026-01-01',
  enddate: '2026-12-31',
};

/** A claim that has come to its last step for the first time. */
async function open(
  riskcode: string,
  facts: Partial<typeof survey & { catastropheName: string }> = {},
) {
  const editor = claimOf(
    { ...samples.rice, riskcode },
    { ...survey, ...facts },
    { prplQuickClaimDto: AdjustmentBasicRespDto.with({ growthphase: '抽穗' }) },
  );
  Object.assign(editor.policy, policy);
  await showStep(ClaimReportPage, editor);
  return { editor, values: editor.quickClaim.prplQuickReportParamDto! };
}

const answers = {
  insuranceStatus: '1',
  insuranceStatusName: '部分受损',
  insuranceCount: '12',
  actualCount: '13',
  differentInsurance: '1',
  differentInsuranceName: '能够',
  fullInsurance: '1',
  fullInsuranceName: '足额',
  doubleInsurance: '0',
  doubleInsuranceName: '不存在',
  thridParty: '张三',
};

test('the report is written once all gaps are filled', async () => {
  const toasts = recordToasts();
  const { editor, values } = await open('3101');
  expect(values).toMatchObject({
    insuranceUnitName: '亩',
    accidentReason: '洪涝',
    growthPhase: '抽穗',
    registno: samples.rice.registno,
    thridPartyRecovery: '1',
  });
  const gaps = {
    doubleInsurance: '请选择被保人是否重复投保',
    fullInsurance: '请选择是否足额投保',
    differentInsurance: '请选择区分保险标的标识',
    actualCount: '请填写实际可保数量',
    insuranceCount: '请填写投保数量',
    insuranceStatus: '请选择标的物的状态',
    insuranceUnit: '请选择保险单位',
  };
  Object.assign(values, answers);
  // Each comes before those that are missing already.
  for (const [gap, message] of Object.entries(gaps)) {
    Object.assign(values, { [gap]: '' });
    expect(await editor.step!.check()).toBe(false);
    await expect.poll(() => toasts.at(-1)).toBe(message);
  }
  expect(editor.quickClaim.prplltextContexts).toBeNull();

  Object.assign(values, answers, { insuranceUnit: '1' });
  expect(await editor.step!.check()).toBe(true);
  expect(editor.quickClaim.prplltextContexts).toBe(`一、被保险人概括
 被保险人高文斌 ，投保水稻险种，保险数量12.5亩保险期限2026-01-01至2026-12-31。
二、事故经过及原因调查
2026-05-01，因洪涝造成标的物受损，造成保险标的部分受损。（种植险：出险时标的生长时期为抽穗时期）。
三、认定责任
出险原因为 洪涝,属于保险责任。
四、足额投保
投保数量12，实际可保数量13，能够区分保险标的，属于足额投保
五、是否存在重复投保及向第三者追偿前景
被保险人不存在重复投保不存在向第三者追偿前景。`);
});

test.each([
  ['3201', '头', '养殖险：出险标的畜龄为，尸重/尸长为）。', ['畜龄', '尸重/尸长']],
  ['3101', '亩', '种植险：出险时标的生长时期为抽穗时期）。', ['生长时期']],
  ['3301', '亩', '种植险：出险时标的生长时期为抽穗时期）。', []],
])('risk %s counts in %s and has its own sentence', async (riskcode, unit, sentence, asked) => {
  const { editor, values } = await open(riskcode, { catastropheName: '台风' });
  expect(values.insuranceUnitName).toBe(unit);
  const fields = ['畜龄', '尸重/尸长', '生长时期'].filter(
    (name) => page.getByRole('textbox', { name, exact: true }).elements().length > 0,
  );
  expect(fields).toEqual(asked);
  Object.assign(values, answers);
  await editor.step!.check();
  expect(editor.quickClaim.prplltextContexts).toContain(sentence);
  expect(editor.quickClaim.prplltextContexts).toContain('因洪涝(灾害事件:台风) 造成标的物受损');
});

test('the report waits for a policy that was refused', async () => {
  await useSignedInGateway();
  await CacheManager.openCache().clear();
  const relent = refuseAt(Api.QUERYPOLICYINFO);
  const toasts = recordToasts();
  const editor = claimOf(samples.rice, survey);
  await showStep(ClaimReportPage, editor);
  Object.assign(editor.quickClaim.prplQuickReportParamDto!, answers);
  expect(await editor.step!.check()).toBe(false);
  expect([toasts.at(-1), editor.quickClaim.prplltextContexts]).toEqual(['系统繁忙', null]);
  relent();
  expect(await editor.step!.check()).toBe(true);
  expect(editor.quickClaim.prplltextContexts).toMatch(/被保险人[^ ]+ ，投保.*保险数量[\d.]+亩/);
});

/** Pays 张三, who has lost 900 yuan, unless `fields` tell otherwise. */
function payHousehold({ quickClaim }: QuickClaimEditor, fields: Partial<PrplclaimpaymentDto>) {
  const zhang = { familyname: '张三', identifynumber: '1', lossamount: 900 };
  quickClaim.prplQuickHouseHoldDtos = [PrplvirturlitemDto.with(zhang)];
  quickClaim.prplQuickLossDtos = [PrpllossDto.with({ sumloss: 900, sumrealpay: 900 })];
  const payment = PrplclaimpaymentDto.with({
    payfeename: '张三',
    identifytype: '01',
    identifynumber: '1',
    payeenature: '1',
    payobjectcode: '01',
    province: '江苏省',
    city: '淮安市',
    payfeebanktypecode: '103',
    unitname: '泽安支行',
    accountcode: '61',
    payreffee: 900,
  });
  quickClaim.prplQuickClaimPaymentDtos = [Object.assign(payment, fields)];
}

test('a calculation for another compensation goes out only when the user says so', async () => {
  const { editor, values } = await open('3101');
  Object.assign(values, answers);
  editor.quickClaim.calculation = '合计720元';
  payHousehold(editor, { payreffee: 900 });
  for (const [answer, isRight] of [
    ['取消', false],
    ['确定', true],
  ] as const) {
    const checked = editor.step!.check();
    await expect.element(page.getByRole('dialog')).toHaveTextContent('没有现在的赔款900元');
    await page.getByRole('button', { name: answer }).click();
    expect(await checked).toBe(isRight);
  }
});

test('a payee without a household gets it only when the user says so', async () => {
  const { editor, values } = await open('3101');
  Object.assign(values, answers);
  editor.persons = [QueryToClaimDto.with({ familyname: '李四', identifynumber: '2' })];
  payHousehold(editor, { payfeename: '李四', identifynumber: '2' });
  const checked = editor.step!.check();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('李四应得赔款0元');
  await page.getByRole('button', { name: '取消' }).click();
  expect(await checked).toBe(false);
});

test('a saved report comes back as it was, and a viewer can’t change it', async () => {
  const { editor, values } = await open('3101');
  const calculation = page.getByRole('textbox', { name: '备注（理赔联系记录）' });
  await calculation.fill('按亩计算');
  await page.getByRole('textbox', { name: '生长时期' }).fill('灌浆');
  Object.assign(editor.quickClaim.prplQuickCheckDto!, { affectedUnitName: '株' });
  await showStep(ClaimReportPage, { ...editor, canEdit: false });
  expect(editor.quickClaim.prplQuickReportParamDto).toBe(values);
  expect(values).toMatchObject({ growthPhase: '灌浆', insuranceUnitName: '亩' });
  await expect.element(calculation).toHaveValue('按亩计算');
  await expect.element(calculation).toHaveAttribute('readonly');
  const controls = [...document.querySelectorAll('main input, main p button')];
  expect(controls.filter((control) => !control.matches(':disabled'))).toEqual([]);
});
