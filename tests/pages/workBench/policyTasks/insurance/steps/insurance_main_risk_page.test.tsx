import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { InsuranceMainRiskPage } from '@/pages/workBench/policyTasks/insurance/steps/insurance_main_risk_page';
import { InsuranceMainRiskPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_main_risk_page_state';
import { ProposalEditor } from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { useSignedInGateway } from '../../../../../support/gateway';
import { recordToasts } from '../../../../../support/toasts';
import { choose, coverage, open, wheatEditor } from './step';

const button = (name: string | RegExp) => page.getByRole('button', { name });
const uncalculated = '请先点击计算总保额及总保费！';

test('an additional coverage is added, chosen, priced and removed', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = wheatEditor();
  const { proposal } = editor;
  const lines = [coverage('310202')];
  proposal.titemkindAttachQueryDetailRespDtos = lines;
  await render(<InsuranceMainRiskPage editor={editor} />);

  await button('添加').click();
  await button('增加一条').click();
  await button(/标的/).last().click();
  await expect.poll(() => toasts).toContain('请选择险别');
  expect(lines).toHaveLength(2);

  const kinds = await choose('310202', () => button(/险别/).last().click());
  expect(kinds).toEqual(['小麦赤霉病附加险']);
  // As in the other additional coverage; the main one doesn't count.
  await choose('1003', () => button(/标的/).last().click());
  await expect.poll(() => toasts).toContain('标的选择相同!');

  await button('删除').first().click();
  await choose('1003', () => button(/标的/).last().click());
  await expect.element(page.getByRole('textbox', { name: '费率(%)' }).last()).toHaveValue('1');
  expect(lines).toMatchObject([{ quantity: '10.0', amount: '2000.00', premium: '20.00' }]);

  await button('计算').click();
  await expect.element(page.getByText('352.5', { exact: true })).toBeVisible();
  // A draft that is saved now is subsidised, too.
  const plan = proposal.tplanQueryDetailRespDtos!;
  expect(plan.map(({ planfee }) => planfee)).toEqual([70.49, 123.38, 88.13, 70.5]);
  expect(await editor.step!.check()).toBe(true);
  await page.getByRole('textbox', { name: '费率(%)' }).first().fill('3');
  expect(await editor.step!.check()).toBe(false);
  await expect.poll(() => toasts).toContain(uncalculated);
});

test('a rate that is no number counts as missing', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  await render(<InsuranceMainRiskPage editor={wheatEditor()} />);
  await page.getByRole('textbox', { name: '费率(%)' }).fill('3..5');
  await button('计算').click();
  await expect.poll(() => toasts).toContain('请输入费率(%)');
});

test('a coverage insures each unit that the proposal counts in', async () => {
  await useSignedInGateway();
  const editor = wheatEditor();
  editor.proposal.tmainQueryDetailRespDto!.statunitcode = '9';
  const line = coverage('310202', { itemcode: '' });
  editor.proposal.titemkindAttachQueryDetailRespDtos = [line];
  const state = open(InsuranceMainRiskPageState, editor);
  await choose('1003', () => state.selectRiskItem(line));
  // 200 for 亩.
  expect(line.unitamount).toBe('0.3');
});

const unit = (fields: Partial<PrpTinsured> = {}) =>
  PrpTinsured.with({
    insuredtype: '2',
    insuredflag: '2',
    otherpersontype: '2',
    otherpersonname: '沈国平',
    otherpersonidentifytype: '01',
    otherpersonidentifyno: '320832197005061233',
    otherpersonidentifyval: '2036-05-06',
    ...fields,
  });

test.each<[premium: number, problem: string, applicant: PrpTinsured, insured?: PrpTinsured]>([
  [200_000, '', unit({ otherpersontype: '' })],
  [200_000.01, '请填写投保人客户类型', unit({ otherpersontype: '', otherpersonname: '' })],
  [
    60_000,
    '请填写投保人证件有效止期',
    unit({ otherpersonidentifyval: null, totalPremium: 150_000 }),
  ],
  [
    60_000,
    '请填写被保人证件号',
    unit(),
    unit({ otherpersonidentifyno: '', totalPremium: 150_000 }),
  ],
  [300_000, '', unit(), unit()],
  [300_000, '', PrpTinsured.with({ insuredflag: '2', insuredtype: '1' })],
])('a premium of %d leads on, or says "%s"', async (sumpremium, problem, applicant, insured) => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = wheatEditor();
  Object.assign(editor.proposal, {
    tappliQueryDetailjRespDtos: [applicant],
    tinsuredQueryDetailjRespDtos: insured ? [insured] : null,
  });
  const state = open(InsuranceMainRiskPageState, editor);
  Object.assign(state.main, { sumpremium });
  editor.proposal.premiumCalculated = true;
  expect(await state.check()).toBe(!problem);
  await expect.poll(() => toasts).toEqual(problem ? [problem] : []);
});

test('what a unit has paid before counts in a reopened draft, too', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = wheatEditor();
  const { proposal } = editor;
  proposal.tappliQueryDetailjRespDtos = [
    unit({
      insuredname: '泽安县丰禾农机专业合作社',
      identifytype: '73',
      identifynumber: '93320832MA1W7K2R41',
      otherpersonname: '',
    }),
  ];
  const state = open(InsuranceMainRiskPageState, editor);
  Object.assign(state.main, { sumpremium: 60_000 });
  proposal.premiumCalculated = true;
  expect(await state.check()).toBe(false);
  await expect.poll(() => toasts).toEqual(['请填写投保人客户名称']);
});

test('the totals of other lines are not shown', async () => {
  await useSignedInGateway();
  const editor = wheatEditor();
  Object.assign(editor.proposal.tmainQueryDetailRespDto!, { sumamount: 7600, sumpremium: 266 });
  editor.proposal.premiumCalculated = true;
  const state = open(InsuranceMainRiskPageState, editor);
  expect(state.totals).toEqual({ sumamount: 0, sumpremium: 0 });
  await state.calculatePremium();
  expect(state.totals).toEqual({ sumamount: 9500, sumpremium: 332.5 });
});

test('coverages take the present quantity, greenhouses keep theirs', async () => {
  await useSignedInGateway();
  const { proposal } = wheatEditor();
  const [line] = proposal.titemkindMainQueryDetailRespDtos!;
  const show = (templatecode: string, quantity: string) => {
    proposal.tmainQueryDetailRespDto!.templatecode = templatecode;
    proposal.premiumCalculated = true;
    line!.quantity = quantity;
    line!.calulatePremium();
    open(InsuranceMainRiskPageState, new ProposalEditor(proposal, []));
    return [line!.quantity, line!.premium, proposal.premiumCalculated];
  };
  expect(show('T01', '10')).toEqual(['10.0', '332.50', true]);
  // The totals are those of another quantity.
  expect(show('T01', '8')).toEqual(['10.0', '332.50', false]);
  expect(show('T04', '8')).toEqual(['8', '266.00', true]);
});

test('another period needs the short rates of all coverages before it is priced', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const editor = wheatEditor();
  const { proposal } = editor;
  const main = proposal.tmainQueryDetailRespDto!;
  const lines = [coverage('310202', { rate: '1' })];
  proposal.titemkindAttachQueryDetailRespDtos = lines;
  main.enddate = '2024-02-01';
  const state = open(InsuranceMainRiskPageState, editor);
  const refusal = '服务异常,异常信息：保险止期不能早于保险起期';
  await expect.poll(() => toasts).toEqual([refusal]);

  await state.calculatePremium();
  await choose('1', () => state.selectShortRateMethod(lines[0]!));
  expect(lines).toMatchObject([{ shortrateflag: '3', shortrate: 100 }]);
  expect([main.sumpremium, await state.check()]).toEqual([null, false]);

  main.enddate = '2024-08-18';
  await state.calculatePremium();
  expect([main.sumpremium, await state.check()]).toEqual([211.5, true]);
  await choose('1', () => state.selectShortRateMethod(lines[0]!));
  expect(lines).toMatchObject([{ shortrateflagname: '按月计算', shortrate: 60 }]);
  expect(await state.check()).toBe(false);
});
