import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import { loadQuickClaim } from '@/pages/workBench/claimTasks/quickClaims/load_quick_claim';
import type { QuickClaimEditor } from '@/pages/workBench/claimTasks/quickClaims/steps/quick_claim_editor';
import { SurveyPage } from '@/pages/workBench/claimTasks/quickClaims/steps/survey_page';
import { DateUtil } from '@/utils/date_util';
import type { State } from '../../../../../gateway';
import type { Claim } from '../../../../../gateway/claims';
import { useSignedInGateway } from '../../../../support/gateway';
import { recordToasts } from '../../../../support/toasts';
import { showStep } from './open_step';

/** A claim that nobody has begun: of wheat, or of sows. */
const newClaim = ({ claims }: State, isOfAnimals = false) =>
  claims.find(
    ({ quick, report }) =>
      quick?.status === '1' && report.classcode === (isOfAnimals ? '32' : '31'),
  )!;

async function load({ registno, policyno, report }: Claim) {
  await CacheManager.openCache().clear();
  const { riskcode } = report;
  const task = QuickClaimQueryRespDto.with({ registno, policyno, riskcode });
  return (await loadQuickClaim(task, true))!;
}

/** What the check needs, all of it. */
const found = (isOfAnimals: boolean) => ({
  prplcheckGisDtos: [{ latitude: '33.02', longitude: '119.03', checkaddress: '三组' }],
  damageInsured: 0,
  administration3: '320831',
  lossesNumber: 10,
  estimateLoss: 0,
  damageName: '洪涝',
  damagedSubject: '01',
  ...(isOfAnimals
    ? { deathQuantity: 10, killQuantity: 0 }
    : { affectedArea: 10, disasterArea: 10, noProductionArea: 0 }),
});

const factsOf = ({ quickClaim }: QuickClaimEditor) => quickClaim.prplQuickCheckDto!;

test('a new claim starts from what the ordinary survey knows', async () => {
  const { state } = await useSignedInGateway();
  const claim = newClaim(state);
  Object.assign(claim.survey, {
    damagestartdate: '2024-05-01',
    damagestarthour: '08:30:00',
    checkdate: '2024-05-02',
    affectedunit: '8',
    affectedunitCName: '株',
    disasterunit: '8',
    disasterunitCName: '',
    lossesunitcode: '',
    lossesunitcodeCName: '',
  });
  const editor = await load(claim);
  const { registno } = claim;
  expect(factsOf(editor)).toMatchObject({
    registno,
    checkDate: '2024-05-02 00:00:00',
    damageStartDate: '2024-05-01',
    damageStartHour: '08:30:00',
    affectedUnit: '8',
    affectedUnitName: '株',
    // The policy's own unit stands in for one that isn't whole.
    disasterUnit: '1',
    disasterUnitName: '亩',
    lossesUnitCode: '1',
    lossesUnitName: '亩',
    prplcheckGisDtos: [{ registno, checkaddress: '' }],
  });
  expect(editor.quickClaim.policyUnitName).toBe('亩');

  claim.survey.checkdate = '';
  expect(factsOf(await load(claim)).checkDate).toBe(`${DateUtil.getNowDateStr()} 00:00:00`);
});

test('what was saved of a claim stays, and its households belong to the policy', async () => {
  const { state } = await useSignedInGateway();
  const claim = state.claims.find(({ quick }) => quick?.record)!;
  const record = claim.quick!.record!;
  record.prplltextProcess = '按亩计算';
  record.prplQuickHouseHoldDtos[0].policyno = '';
  // It was begun while the policy couldn't be had.
  Object.assign(record.prplQuickCheckDto, { lossesUnitCode: '', lossesUnitName: '' });
  // The gateway may tell the code of a unit alone.
  Object.assign(record.prplQuickCheckDto, { affectedUnit: '8', affectedUnitName: '' });
  claim.survey.damagestartdate = '2024-05-01';
  const editor = await load(claim);
  expect(factsOf(editor).damageStartDate).toBe(record.prplQuickCheckDto.damageStartDate);
  expect(factsOf(editor).lossesUnitName).toMatch(/./);
  expect(factsOf(editor)).toMatchObject({ affectedUnit: '8', affectedUnitName: '株' });
  expect(editor.quickClaim).toMatchObject({
    prplltextProcess: '按亩计算',
    prplQuickHouseHoldDtos: [{ policyno: claim.policyno }],
  });
});

const ofAll = [
  [
    { prplcheckGisDtos: [{ latitude: '', longitude: '', checkaddress: '三组' }] },
    '请完善查勘地点信息',
  ],
  [{ checkDate: '' }, '请选择查勘日期'],
  [{ damageInsured: null }, '请输入出险户次'],
  [{ damageStartDate: ' ' }, '请输入出险时间'],
  [{ administration3: '' }, '请输入出险地点'],
  [{ lossesNumber: null }, '请输入赔付数量'],
  [{ estimateLoss: null }, '请输入预估金额'],
  [{ damageName: '' }, '请选择出险原因'],
  [{ damagedSubject: null }, '请选择受损标的'],
] as const;

const ofPlants = [
  [{ affectedArea: null }, '请输入成灾面积'],
  [{ disasterArea: null }, '请输入受灾面积'],
  [{ noProductionArea: null }, '请输入绝产面积'],
  [{ disasterArea: 8 }, '受灾面积应大于或等于成灾面积'],
  [{ lossesNumber: 9 }, '赔付数量要大于成灾面积'],
  [{ noProductionArea: 11 }, '成灾面积应大于或等于绝产面积'],
] as const;

const ofAnimals = [
  [{ deathQuantity: null }, '请输入死亡数量'],
  [{ deathUnit: '' }, '请选择死亡数量单位'],
  [{ killQuantity: null }, '请输入扑杀数量'],
  [{ killUnit: '' }, '请选择扑杀数量单位'],
  [{ lossesNumber: 11 }, '赔付数量应小于或等于死亡数量'],
  [{ killQuantity: 11 }, '死亡数量应大于或等于扑杀数量'],
] as const;

test.each([
  ['plants', false, [...ofAll, ...ofPlants]],
  ['animals', true, [...ofAll, ...ofAnimals]],
] as const)('a survey of %s leads on when it is whole', async (_, isOfAnimals, faults) => {
  const { state } = await useSignedInGateway();
  const editor = await load(newClaim(state, isOfAnimals));
  await showStep(SurveyPage, editor);
  const toasts = recordToasts();
  const whole = Object.assign(factsOf(editor), found(isOfAnimals));
  expect(editor.step!.check()).toBe(true);
  const before = { ...whole };
  for (const [fault, message] of faults) {
    Object.assign(whole, before, fault);
    expect(editor.step!.check()).toBe(false);
    await expect.poll(() => toasts.at(-1)).toBe(message);
  }
});

const button = (name: string | RegExp) => page.getByRole('button', { name });
const confirm = async () => {
  await button('确定').click();
  await expect.poll(() => document.querySelector('dialog')).toBeNull();
};

test('the form fills the record of the claim', async () => {
  const { state } = await useSignedInGateway();
  const claim = newClaim(state);
  const editor = await load(claim);
  const facts = factsOf(editor);
  await showStep(SurveyPage, editor);
  await expect.element(page.getByText('报案人名称')).toBeVisible();
  const households = page.getByRole('textbox', { name: '出险户次' });
  await households.fill('3.5');
  expect(facts.damageInsured).toBeNull();
  await households.fill('3');
  await page.getByRole('textbox', { name: '预估金额' }).fill('1500.5');
  expect([facts.damageInsured, facts.estimateLoss]).toEqual([3, 1500.5]);

  await button('出险原因').click();
  await confirm();
  expect(facts.damageName).toMatch(/./);
  Object.assign(facts, {
    catastropheCode: 'C1',
    catastropheName: '台风',
    administration1: '320000000000',
    administrationname1: '江苏省',
    administration2: '320800000000',
    administrationname2: '淮安市',
    administration3: '320832000000',
    administrationname3: '泽安县',
  });
  await button('出险地点').click();
  const toasts = recordToasts();
  await expect.element(button('稻香镇')).toBeVisible();
  await button('确定').click();
  await expect.poll(() => toasts).toEqual(['请选择至第4级']);
  await button('稻香镇').click();
  await confirm();
  expect(facts).toMatchObject({ administrationname4: '稻香镇', catastropheName: '台风' });
  await button('出险原因').click();
  await page.getByRole('option', { selected: false }).first().click();
  await confirm();
  expect(facts.catastropheName).toBe('');
});

test('a viewer sees numbers, and nothing to change them with', async () => {
  const { state } = await useSignedInGateway();
  const editor = await load(newClaim(state, true));
  await showStep(SurveyPage, { ...editor, canEdit: false });
  await expect.element(page.getByText('预估金额')).toBeVisible();
  const row = (title: string) => page.getByText(title, { exact: true }).element().parentElement!;
  expect(row('预估金额').textContent).toBe('预估金额0');
  expect(row('死亡数量').textContent).toBe('死亡数量0');
  expect(page.getByText(/面积$/).elements()).toEqual([]);
  expect(page.getByRole('textbox').elements()).toEqual([]);
  expect(button(/增加|拍照|请选择/).elements()).toEqual([]);
});
