import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { SaveSumPaidReqDto } from '@/model/workbench/claimTasks/adjustment/save_sum_paid_req_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import type { AdjustmentEditor } from '@/pages/workBench/claimTasks/adjustment/adjustment_editor';
import { AdjustmentPaymentPage } from '@/pages/workBench/claimTasks/adjustment/adjustment_payment_page';
import { AdjustmentPaymentPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_payment_page_state';
import { AffectedHouseholdsState } from '@/pages/workBench/claimTasks/adjustment/affected_households_state';
import { updateAdjustment } from '@/pages/workBench/claimTasks/adjustment/update_adjustment';
import { AdjustmentPayer } from '@/pages/workBench/claimTasks/widgets/adjustment_payer';
import { AdjustmentPaymentWidget } from '@/pages/workBench/claimTasks/widgets/adjustment_payment_widget';
import { Api } from '@/services/api/api';
import { NumUtil } from '@/utils/num_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { loseAnswers, loseRequests, refuseOnce } from '../../../../support/gateway';
import { typeKey } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';
import { openCase, openStep, samples, showStep, useCase } from './case';

const { byHand, byHousehold, byPayee, otherwise } = PaymentMethod;
const begun = '43208322026000011';

const household = (familyname: string, identifynumber: string, lossamount: number | null) =>
  PrplvirturlitemDto.with({
    familyname,
    identifytype: '01',
    identifynumber,
    cardnumber: '9',
    lossamount,
  });

/** A case with its own households, or these. */
async function useCaseOf(households?: PrplvirturlitemDto[]) {
  const gateway = await useCase(begun);
  const editor = (await openCase(begun)).editor!;
  const { adjustment } = editor;
  if (households) {
    Object.assign(adjustment, { prplvirturlitemDtos: households, prpllossDtoList: [] });
  }
  const step = () => openStep(AdjustmentPaymentPageState, editor);
  return { ...gateway, editor, adjustment, step };
}

const amounts = (payments: PrplclaimpaymentDto[] | null) =>
  payments!.map(({ serialno, payreffee }) => [serialno, payreffee]);

test('payments are made for each household, or for each payee, and stay as they were left', async () => {
  const households = [
    household('张三', '1', 0.1),
    household('张三', '1', 0.2),
    household('李四', '2', null),
  ];
  const { adjustment, step } = await useCaseOf(households);
  const state = step();
  state.selectPaymentType(byHousehold);
  expect(adjustment.payments![0]).toMatchObject({
    paytype: 'c',
    currency: 'CNY',
    payway: '4',
    paywayname: '网银/转账',
    paynature: '1',
    payfeename: '张三',
    identifynumber: '1',
    accountcode: '9',
    payeenature: null,
  });
  adjustment.payments![0]!.remark = '稻谷';
  state.selectPaymentType(byPayee);
  expect(amounts(adjustment.payments)).toEqual([
    ['0', 0.3],
    ['2', null],
  ]);
  state.selectPaymentType(byHousehold);
  expect(adjustment.payments![0]!.remark).toBe('稻谷');
  expect(households.map(({ lossamount }) => lossamount)).toEqual([0.1, 0.2, null]);
});

test('whoever is entered gets their account and what they are due at once', async () => {
  const { editor, adjustment } = await useCaseOf();
  const [, second] = adjustment.payments!;
  const { identifynumber, accountcode, payreffee } = second!;
  await showStep(AdjustmentPaymentPage, editor);
  await page.getByRole('button', { name: '删除' }).nth(1).click();
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByRole('button', { name: '新增' }).click();
  const field = (name: string) => page.getByLabelText(name).nth(1);
  await field('收款人证件号码').fill(identifynumber!);
  await field('收款人账号').click();
  await expect.element(field('付款金额')).toHaveValue(String(payreffee));
  // Nothing is filled in where they are about to type.
  await expect.element(field('收款人账号')).toHaveValue('');
  await field('开户行全称').click();
  await expect.element(field('收款人账号')).toHaveValue(accountcode!);

  // What somebody else gets is the user's.
  await page.getByRole('button', { name: '删除' }).first().click();
  await page.getByRole('button', { name: '确定' }).click();
  const heir = { 收款人户名: '何小宝', 收款人证件号码: '320832201201011234' };
  for (const [name, value] of Object.entries(heir)) await page.getByLabelText(name).fill(value);
  await page.getByLabelText('开户行全称').click();
  await expect.element(page.getByLabelText('付款金额')).toHaveValue('5082');
});

test('who has only the name of a household gets neither its account nor its money', async () => {
  const { adjustment, step } = await useCaseOf([household('张三', '1', 100)]);
  const payment = PrplclaimpaymentDto.with({ payfeename: '张三' });
  adjustment.summaryPaymentDtoList = [payment];
  step();
  // The heir of somebody else may be called so, too.
  expect(payment).toMatchObject({ identifynumber: null, accountcode: null, payreffee: null });
});

test('of two payments to somebody the user tells the amounts', async () => {
  const { editor, adjustment, step } = await useCaseOf();
  const state = step();
  const [{ payfeename, identifynumber }] = adjustment.payments as [PrplclaimpaymentDto];
  state.addPayment(true, 0);
  Object.assign(adjustment.payments![1]!, { payfeename, identifynumber, payreffee: 1000.5 });
  adjustment.households![0]!.lossamount = 31_580;
  adjustment.households![1]!.lossamount = 15_082;
  updateAdjustment(editor);
  const paid = adjustment.payments!.map(({ payreffee }) => payreffee);
  expect(paid).toEqual([41_580, 1000.5, 15_082]);
});

test('the gateway drops the saved payments of another method only when others follow', async () => {
  recordToasts();
  const { editor, adjustment, step, sent, claim } = await useCaseOf();
  const saved = () => claim.adjustment!.prplclaimpaymentDtoList.length;
  const count = saved();
  expect(count).toBeGreaterThan(0);
  const state = step();
  typeKey();
  state.selectPaymentType(byHousehold);
  state.selectPaymentType(byHand);
  state.selectPaymentType(byPayee);
  adjustment.payments![0]!.remark = '稻谷';
  expect([await sent(Api.SAVEPAYMENT), saved()]).toEqual([[], count]);

  // It has changed the method, but nobody hears of it.
  const relent = loseAnswers(Api.SAVEPAYMENT);
  await expect(state.saveDraft()).rejects.toThrow();
  relent();
  expect(saved()).toBe(0);
  editor.entries.close();

  const dialog = vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (_, yes) => yes());
  const { editor: reopened } = await openCase(begun);
  expect(dialog).toHaveBeenCalledOnce();
  dialog.mockRestore();
  const next = openStep(AdjustmentPaymentPageState, reopened!);
  expect([next.method, amounts(reopened!.adjustment.payments)]).toEqual([
    byPayee,
    [
      ['0', 41580],
      ['1', 5082],
    ],
  ]);
  next.selectPaymentType(byHand);
  await next.saveDraft();
  expect(saved()).toBe(count);
  expect((await sent(Api.SAVEPAYMENT)).map(({ paymenttype }) => paymenttype)).toEqual(['2', '0']);
});

test.for([
  ['the save is refused', () => refuseOnce(Api.SAVEAJUSTMENT)],
  ['the change of the method has no answer', () => loseAnswers(Api.SAVEPAYMENT)],
  ['the save never arrives', () => loseRequests(Api.SAVEAJUSTMENT)],
] as const)('payees and banks stay when %s, and the rest is given up', async ([, fail]) => {
  const { editor, step, claim } = await useCaseOf();
  const payees = (payments: PrplclaimpaymentDto[]) => payments.map(payeeIn);
  const before = payees(editor.adjustment.payments!);
  const state = step();
  typeKey();
  state.selectPaymentType(byPayee);
  const relent = fail();
  await state.saveDraft().catch(() => {});
  relent();
  editor.entries.close();

  const dialog = vi.spyOn(ShowDialogPage, 'alert');
  dialog.mockImplementation(async (_, _yes, { cancelCallback } = {}) => cancelCallback?.());
  const { editor: reopened } = await openCase(begun);
  expect(dialog).toHaveBeenCalledOnce();
  dialog.mockRestore();
  expect(reopened!.adjustment.paymententrymethod).toBe(byHand);
  await openStep(AdjustmentPaymentPageState, reopened!).saveDraft();
  expect(payees(claim.adjustment!.prplclaimpaymentDtoList)).toEqual(before);
});

test('the gateway gets the payments back that it has dropped for a save that it refuses', async () => {
  const { step, claim } = await useCaseOf();
  const payees = () => claim.adjustment!.prplclaimpaymentDtoList.map(payeeIn);
  const before = payees();
  const state = step();
  state.selectPaymentType(byPayee);
  refuseOnce(Api.SAVEAJUSTMENT);
  await state.saveDraft();
  expect([claim.adjustment!.paymententrymethod, payees()]).toEqual([byHand, before]);

  // Also where an earlier save never arrived.
  const relent = loseRequests(Api.SAVEAJUSTMENT);
  await expect(state.saveDraft()).rejects.toThrow();
  relent();
  expect(payees()).toEqual([]);
  state.selectPaymentType(byHousehold);
  refuseOnce(Api.SAVEAJUSTMENT);
  await state.saveDraft();
  expect([claim.adjustment!.paymententrymethod, payees()]).toEqual([byHand, before]);
});

const payeeIn = ({ payfeename, accountcode, unitname, payreffee }: PrplclaimpaymentDto) => ({
  payfeename,
  accountcode,
  unitname,
  payreffee,
});

test('what is entered after a save without an answer comes back, and isn’t taken for a conflict', async () => {
  await useCase(samples.sow);
  const { editor } = await openCase(samples.sow);
  const state = openStep(AdjustmentPaymentPageState, editor!);
  typeKey();
  state.addPayment(true, -1);
  const relent = loseAnswers(Api.SAVEAJUSTMENT);
  await expect(state.saveDraft()).rejects.toThrow();
  relent();
  editor!.adjustment.payments![0]!.remark = '母猪';
  editor!.entries.close();
  const dialog = vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const { adjustment } = (await openCase(samples.sow)).editor!;
  expect(dialog.mock.calls.map(([question]) => question)).toEqual(['是否恢复上次未保存的内容？']);
  dialog.mockRestore();
  expect(adjustment.payments).toMatchObject([{ remark: '母猪' }]);
});

test('another method that was saved without an answer isn’t taken for somebody else’s', async () => {
  const { step, claim } = await useCaseOf();
  const state = step();
  state.selectPaymentType(byHousehold);
  await state.saveDraft();
  const next = openStep(AdjustmentPaymentPageState, (await openCase(begun)).editor!);
  next.selectPaymentType(byHand);
  const relent = loseAnswers(Api.SAVEAJUSTMENT);
  await expect(next.saveDraft()).rejects.toThrow();
  relent();
  const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog');
  dialog.mockImplementation(async (_, _yes, { cancel } = {}) => cancel?.());
  next.addPayment(true, -1);
  await next.saveDraft();
  expect(dialog).not.toHaveBeenCalled();
  expect(claim.adjustment!.prplclaimpaymentDtoList).toHaveLength(1);
});

test('payments by hand are there again after another method was saved without an answer', async () => {
  const { editor, adjustment, step } = await useCaseOf();
  const before = adjustment.payments!.map(payeeIn);
  const state = step();
  typeKey();
  state.selectPaymentType(byPayee);
  const relent = loseAnswers(Api.SAVEAJUSTMENT);
  await expect(state.saveDraft()).rejects.toThrow();
  relent();
  adjustment.payments![0]!.remark = '稻谷';
  editor.entries.close();

  const dialog = vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const { editor: reopened } = await openCase(begun);
  expect(dialog).toHaveBeenCalledOnce();
  dialog.mockRestore();
  const next = openStep(AdjustmentPaymentPageState, reopened!);
  expect(next.method).toBe(byPayee);
  next.selectPaymentType(byHand);
  expect(reopened!.adjustment.payments!.map(payeeIn)).toEqual(before);
});

test('without households payments can only be entered by hand', async () => {
  const toasts = recordToasts();
  const { adjustment, step } = await useCaseOf([]);
  const state = step();
  state.selectPaymentType(byPayee);
  await expect.poll(() => toasts).toEqual(['请先新增出险分户信息']);
  expect([state.method, adjustment.paymententrymethod]).toEqual([byHand, byHand]);
});

test('a payment entered by hand gets the first free number', async () => {
  const { adjustment, step } = await useCaseOf([]);
  const state = step();
  const numbers = () => adjustment.payments!.map(({ serialno }) => serialno);
  const start = (...taken: (string | null)[]) => {
    const payments = taken.map((serialno) => PrplclaimpaymentDto.with({ serialno }));
    adjustment.summaryPaymentDtoList = payments;
  };
  start('0', '1', '3');
  state.addPayment(true, 0);
  expect(numbers()).toEqual(['0', '2', '1', '3']);
  start('1', '2');
  state.addPayment(true, 1);
  expect(numbers()).toEqual(['1', '2', '0']);
  start(null, '一');
  state.addPayment(true, -1);
  expect(numbers()).toEqual(['1', null, '一']);

  const ask = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  state.addPayment(false, 1);
  expect(numbers()).toHaveLength(3);
  ask.mock.lastCall![1]();
  expect(numbers()).toEqual(['1', '一']);
});

test('payments follow what their households have lost, until another amount is typed', async () => {
  const [rice, wheat, other] = [
    household('张三', '1', 100),
    household('张三', '1', 50),
    household('李四', '2', 30),
  ];
  const { editor, adjustment, step } = await useCaseOf([rice!, wheat!, other!]);
  const state = step();
  state.selectPaymentType(byPayee);
  state.selectPaymentType(byHousehold);
  adjustment.payments![2]!.payreffee = 31;
  Object.assign(rice!, { lossamount: 50 });
  Object.assign(wheat!, { lossamount: 60 });
  updateAdjustment(editor);
  expect(amounts(adjustment.payments)).toEqual([
    ['0', 50],
    ['1', 60],
    ['2', 31],
  ]);
  other!.lossamount = 40;
  updateAdjustment(editor);
  expect(amounts(adjustment.payments)[2]).toEqual(['2', 31]);
  state.selectPaymentType(byPayee);
  expect(amounts(adjustment.payments)).toEqual([
    ['0', 110],
    ['2', 40],
  ]);
});

test('amounts typed for two households outlive a third one’s loss, also in a draft', async () => {
  const { editor, adjustment } = await useCaseOf();
  const households = adjustment.households!;
  const [first] = households;
  households.push(
    PrplvirturlitemDto.revive({ ...first!, familyname: '张三', identifynumber: '1' }),
  );
  const lose = (amounts: number[]) => {
    for (const [place, amount] of amounts.entries()) households[place]!.lossamount = amount;
    updateAdjustment(editor);
  };
  const verify = (sumloss: number) => {
    Object.assign(adjustment.losses![0]!, { sumloss, sumrealpay: sumloss });
    updateAdjustment(editor);
  };
  verify(300);
  lose([100, 100, 100]);
  const state = openStep(AdjustmentPaymentPageState, editor);
  state.selectPaymentType(byHousehold);
  typeKey();
  Object.assign(adjustment.payments![0]!, { payreffee: 120 });
  Object.assign(adjustment.payments![1]!, { payreffee: 80 });
  lose([100, 100, 130]);
  await state.saveDraft();

  const reopened = (await openCase(begun)).editor!;
  Object.assign(reopened.adjustment.losses![0]!, { sumloss: 330, sumrealpay: 330 });
  openStep(AdjustmentPaymentPageState, reopened);
  expect(amounts(reopened.adjustment.payments)).toEqual([
    ['0', 120],
    ['1', 80],
    ['2', 130],
  ]);
});

test('payments by hand follow what is due to their payees, and are left alone for others', async () => {
  const [zhang, li] = [household('张三', '1', 100), household('李四', '2', 30)];
  const { editor, adjustment, step } = await useCaseOf([zhang!, li!]);
  const pay = (payfeename: string, identifynumber: string, serialno: string) =>
    PrplclaimpaymentDto.with({ payfeename, identifynumber, serialno, remark: '稻谷' });
  adjustment.payments = [pay('张三', '1', '0'), pay('李四', '2', '1')];
  updateAdjustment(editor);
  const payments = () =>
    adjustment.payments!.map(({ payfeename, payreffee, remark }) => [
      payfeename,
      payreffee,
      remark,
    ]);
  const paidTo = (...names: string[]) => expect(payments().map(([name]) => name)).toEqual(names);
  paidTo('张三', '李四');

  const heir = { payfeename: '李小四', identifynumber: '3', accountcode: '7' };
  Object.assign(adjustment.payments[1]!, heir);
  Object.assign(zhang!, { lossamount: 60 });
  Object.assign(li!, { lossamount: 70 });
  updateAdjustment(editor);
  const ofHeir = ['李小四', 30, '稻谷'];
  expect(payments()).toEqual([['张三', 60, '稻谷'], ofHeir]);

  // Both plots turn out to be of others.
  Object.assign(zhang!, { familyname: '王五', identifynumber: '4', lossamount: 65 });
  Object.assign(li!, { familyname: '赵六', identifynumber: '5' });
  updateAdjustment(editor);
  expect(payments()).toEqual([['张三', 60, '稻谷'], ofHeir]);
  adjustment.prplvirturlitemDtos = [li!];
  step().addPayment(true, 0);
  expect(payments()).toEqual([['张三', 60, '稻谷'], [null, null, null], ofHeir]);
});

test('somebody of the same name gets no account of the other', async () => {
  const [number, ofNamesake] = ['320832196203204510', '320832197109183623'];
  const { editor, adjustment, step } = await useCaseOf([household('张三', number, 100)]);
  const paid = (payment: object) => {
    adjustment.payments = [PrplclaimpaymentDto.with(payment)];
    updateAdjustment(editor);
    return adjustment.payments[0];
  };
  step();
  expect(paid({ payfeename: '张三', identifynumber: ofNamesake }).accountcode).toBe(null);
  const payment = paid({ payfeename: '张三', identifynumber: number });
  expect(payment.accountcode).toBe('9');
  payment.identifynumber = ofNamesake;
  updateAdjustment(editor);
  expect(adjustment.payments).toMatchObject([{ identifynumber: ofNamesake, accountcode: null }]);
});

test('who is still paid to the same card keeps their bank when the households change', async () => {
  const [zhang, li, wang] = ['张三', '李四', '王五'].map((name) => household(name, name, 100));
  const { editor, adjustment, step } = await useCaseOf([zhang!, li!, wang!]);
  // Looked at, and left blank.
  step().selectPaymentType(byHousehold);
  step().selectPaymentType(byPayee);
  for (const payment of adjustment.payments!) payment.unitname = '泽安支行';
  openStep(AffectedHouseholdsState, editor).add(0);
  zhang!.cardnumber = '6228';
  Object.assign(wang!, { familyname: '赵六', identifynumber: '4' });
  updateAdjustment(editor);
  expect(
    adjustment.payments!.map(({ payfeename, accountcode, unitname }) => [
      payfeename,
      accountcode,
      unitname,
    ]),
  ).toEqual([
    ['张三', '6228', null],
    [null, null, null],
    ['李四', '9', '泽安支行'],
    ['赵六', '9', null],
  ]);
});

test('whom the office has stored for a household is paid until it is somebody else’s', async () => {
  const [zhang, li] = [household('张三', '1', 100), household('李四', '2', 30)];
  const { editor, adjustment, step } = await useCaseOf([zhang!, li!]);
  const pay = (payee: Partial<PrplclaimpaymentDto>) => PrplclaimpaymentDto.with(payee);
  adjustment.paymententrymethod = byHousehold;
  adjustment.payments = [
    pay({ payfeename: '李小四', identifynumber: '3', accountcode: '7', payreffee: 30 }),
    pay({ payfeename: '张三', identifynumber: '1', accountcode: '8', payreffee: 100 }),
  ];
  step();
  const payees = () =>
    adjustment.payments!.map(({ payfeename, accountcode }) => `${payfeename}${accountcode}`);
  expect(payees()).toEqual(['张三8', '李小四7']);
  // A corrected card is the person's own.
  for (const line of [zhang!, li!]) line.cardnumber = '6228';
  updateAdjustment(editor);
  expect(payees()).toEqual(['张三6228', '李小四7']);
  Object.assign(li!, { familyname: '王五', identifynumber: '4' });
  updateAdjustment(editor);
  expect(payees()).toEqual(['张三6228', '王五6228']);
});

test('what is paid for two crops is shared to the cent', async () => {
  const [rice, wheat] = [household('张三', '1', 50), household('李四', '2', 50)];
  wheat!.kindcode = '2';
  const { adjustment, step } = await useCaseOf([rice!, wheat!]);
  const paid = { sumloss: 50, sumrealpay: 33.335 };
  adjustment.prpllossDtoList = [
    PrpllossDto.with(paid),
    PrpllossDto.with({ ...paid, kindcode: '2' }),
  ];
  step().selectPaymentType(byHousehold);
  const sum = NumUtil.sum(adjustment.payments!.map(({ payreffee }) => payreffee));
  expect([sum, adjustment.compensation]).toEqual([66.67, 66.67]);
});

test('a farmer with two cards is paid to the one that is left, whose bank isn’t known', async () => {
  const [rice, wheat] = [household('张三', '1', 100), household('张三', '1', 50)];
  wheat!.cardnumber = '8';
  const { editor, adjustment, step } = await useCaseOf([rice!, wheat!]);
  step().selectPaymentType(byPayee);
  for (const payment of adjustment.payments!) payment.unitname = '泽安支行';
  adjustment.households!.shift();
  updateAdjustment(editor);
  expect(adjustment.payments).toMatchObject([{ accountcode: '8', unitname: null, payreffee: 50 }]);
});

test('they also follow once the entries have come back after a restart', async () => {
  await useCase(begun);
  const { editor: ended } = await openCase(begun);
  typeKey();
  openStep(AdjustmentPaymentPageState, ended!).selectPaymentType(byHousehold);
  const [household] = ended!.adjustment.prplvirturlitemDtos!;
  household!.lossamount = 30_000;
  updateAdjustment(ended!);
  household!.lossamount = 20_000;
  Object.assign(ended!.adjustment.losses![0]!, { sumloss: 25_082, sumrealpay: 25_082 });
  ended!.entries.close();

  const dialog = vi.spyOn(ShowDialogPage, 'alert').mockResolvedValue();
  const { editor } = await openCase(begun);
  dialog.mockRestore();
  updateAdjustment(editor!);
  expect(amounts(editor!.adjustment.householdPaymentDtoList)).toContainEqual(['0', 20_000]);
});

test('what payees lack is told on the way to the next step, and keeps nobody from it', async () => {
  const toasts = recordToasts();
  const { adjustment, step } = await useCaseOf();
  Object.assign(adjustment.payments![1]!, { accountcode: '', identifytype: '' });
  const state = step();
  expect([state.check(true), state.check()]).toEqual([true, true]);
  const lack = '请补充“支付对象信息”：\n何桂香缺少收款人账号、收款人证件类型';
  await expect.poll(() => toasts).toEqual([lack]);
});

test('a method that the phone doesn’t know is shown, but not saved', async () => {
  const toasts = recordToasts();
  const { adjustment, editor, sent } = await useCaseOf([household('张三', '1', 100)]);
  adjustment.paymententrymethod = '3';
  await openStep(AdjustmentPaymentPageState, editor).saveDraft();
  expect(toasts).toEqual(['请选择支付方式']);
  expect(await sent(Api.SAVEAJUSTMENT)).toEqual([]);
  const viewer: AdjustmentEditor = { ...editor, canEdit: false };
  expect(openStep(AdjustmentPaymentPageState, viewer).check()).toBe(true);
});

const button = (name: string | RegExp) => page.getByRole('button', { name });
const names = (count: number) =>
  Array.from({ length: count }, (_, index) =>
    PrplclaimpaymentDto.with({ payfeename: `收款人${index + 1}`, payreffee: 7 }),
  );

async function usePayer(
  method: PaymentMethod,
  canEdit: boolean,
  onSelect: ((method: PaymentMethod) => void) | undefined = () => {},
) {
  await useCase(begun);
  const onAdd = vi.fn();
  const adjustment = Object.assign(new SaveAdjustmentReqDto(), {
    summaryPaymentDtoList: method === byHand ? names(1) : [],
    householdPaymentDtoList: names(3),
    otherPaymentDtoList: names(2),
  });
  const form = () => (
    <AdjustmentPayer
      canEdit={canEdit}
      paymentEntryMethod={method}
      onAdd={onAdd}
      onPayment={() => {}}
      onSelect={onSelect}
      saveAdjustmentReq={adjustment}
    />
  );
  const { rerender } = await render(form());
  return { adjustment, onAdd, redraw: () => rerender(form()) };
}

test('a payment is typed in, and lines are added and deleted', async () => {
  const { adjustment, onAdd, redraw } = await usePayer(byHand, true);
  const [payment] = adjustment.summaryPaymentDtoList!;
  const amount = page.getByLabelText('付款金额');
  await amount.fill('12a');
  expect(payment!.payreffee).toBeNull();
  await amount.fill('150.5');
  expect(payment!.payreffee).toBe(150.5);
  await page.getByLabelText('收款人户名').fill('王有余');
  expect(payment!.payfeename).toBe('王有余');
  await button('删除').click();
  adjustment.summaryPaymentDtoList = [];
  await redraw();
  await expect.element(button('删除')).not.toBeInTheDocument();
  await button('新增').click();
  expect(onAdd.mock.calls).toEqual([
    [false, 0],
    [true, -1],
  ]);
});

test('of the households’ payments the first is shown, the others on request', async () => {
  await usePayer(byHousehold, true);
  expect(page.getByText(/^收款人\d$/).elements()).toHaveLength(1);
  expect(page.getByLabelText('收款人户名').elements()).toEqual([]);
  await button('共3条信息，点击展开').click();
  expect(page.getByText(/^收款人\d$/).elements()).toHaveLength(3);
  await button('收起').click();
  expect(page.getByText(/^收款人\d$/).elements()).toHaveLength(1);
});

test.for([
  ['a viewer', false, ['按汇总', '按分户', '合并支付', '其他'], 2],
  ['an adjuster', true, ['按汇总', '按分户', '合并支付'], 0],
] as const)('payments made otherwise, for %s', async ([, canEdit, titles, count]) => {
  const onSelect = vi.fn();
  await usePayer(otherwise, canEdit, onSelect);
  expect(
    page
      .getByRole('button')
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(titles);
  expect(page.getByText(/^收款人\d$/).elements()).toHaveLength(count);
  await button('按分户').click();
  expect(onSelect.mock.calls).toEqual(canEdit ? [[byHousehold]] : []);
  await expect.element(button('按分户')).toHaveAttribute('aria-pressed', 'false');
});

test.for([
  [{ sumdutypaid: 1200, sumnodutyfee: 35.5 }, ['1200.00', '35.50', '1235.50']],
  [{}, ['0.00', '0.00', '0.00']],
] as const)('totals of %o', async ([totals, shown]) => {
  const { container } = await render(
    <AdjustmentPaymentWidget saveSumPaidReqDto={SaveSumPaidReqDto.with(totals)} />,
  );
  const cells = [...container.querySelectorAll('dd')].map(({ textContent }) => textContent);
  const row = shown.map((amount) => `${amount}元`);
  expect(cells).toEqual(['0.00元', '0.00元', '0.00元', ...row, ...row]);
});
