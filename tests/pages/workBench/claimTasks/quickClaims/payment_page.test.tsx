import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { PrplQuickPaymentSummaryDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { PaymentPage } from '@/pages/workBench/claimTasks/quickClaims/steps/payment_page';
import { PaymentPageState } from '@/pages/workBench/claimTasks/quickClaims/steps/payment_page_state';
import type { QuickClaimEditor } from '@/pages/workBench/claimTasks/quickClaims/steps/quick_claim_editor';
import { Api } from '@/services/api/api';
import { refuseAt, useSignedInGateway } from '../../../../support/gateway';
import { newRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';
import { tap } from '../../../../widgets/pickers/picker';
import { claimOf, samples, showStep } from './open_step';

const button = (name: string) => page.getByRole('button', { name, exact: true });

const payment = (fields: Partial<PrplclaimpaymentDto> = {}) =>
  PrplclaimpaymentDto.with({ payway: '4', payeenature: '1', payeenaturename: '旧名', ...fields });

const claimWith = (...payments: PrplclaimpaymentDto[]) =>
  claimOf(samples.rice, null, {
    prplQuickLossDtos: [PrpllossDto.with({ sumloss: 900, sumrealpay: 720.5 })],
    prplQuickPaymentSummaryDto: PrplQuickPaymentSummaryDto.with({ thisTimeAmount: 720.5 }),
    prplQuickHouseHoldDtos: [
      PrplvirturlitemDto.with({
        familyname: '高文斌',
        cardnumber: '6217',
        identifytype: '01',
        identifynumber: '3208',
        lossamount: 900,
      }),
    ],
    prplQuickClaimPaymentDtos: payments,
  });

test('the first payment gives the first household the whole compensation', async () => {
  await useSignedInGateway();
  const editor = claimWith();
  await showStep(PaymentPage, editor);
  const cells = [...document.querySelectorAll('dd')].map(({ textContent }) => textContent);
  const row = ['720.50元', '0.00元', '720.50元'];
  expect(cells).toEqual(['0.00元', '0.00元', '0.00元', ...row, ...row]);

  await button('新增').click();
  await expect.element(page.getByText('个人', { exact: true })).toBeVisible();
  expect(editor.quickClaim.prplQuickClaimPaymentDtos).toMatchObject([
    {
      paytype: 'c',
      serialno: '0',
      currency: '',
      registno: samples.rice.registno,
      payway: '4',
      paywayname: '网银/转账',
      payeenature: '1',
      payfeename: '高文斌',
      accountcode: '6217',
      identifytype: '01',
      identifynumber: '3208',
      payreffee: 720.5,
      paynature: null,
    },
  ]);
});

test('a payment to somebody else keeps neither papers nor account of the household', async () => {
  await useSignedInGateway();
  const editor = claimWith();
  await showStep(PaymentPage, editor);
  await button('新增').click();
  const account = page.getByLabelText('收款人账号');
  await page.getByLabelText('收款人户名').fill('高文彬');
  await page.getByLabelText('付款金额').click();
  await expect.element(account).toHaveValue('6217');
  await page.getByLabelText('收款人证件号码').fill('3209');
  await page.getByLabelText('付款金额').click();
  await expect.element(account).toHaveValue('');
  expect(editor.quickClaim.payments).toMatchObject([{ identifytype: null }]);
});

test.for([
  ['another payment was added', () => button('新增').click(), ''],
  ['the step was checked', ({ step }: QuickClaimEditor) => step!.check(), ''],
  // Who fills in a payment from the top comes to the bank first.
  ['the bank was typed', () => {}, '双桥支行'],
] as const)('the account is corrected after %s', async ([, goOn, bank]) => {
  await useSignedInGateway();
  const editor = claimWith();
  await showStep(PaymentPage, editor);
  await button('新增').click();
  await page.getByLabelText('开户行全称').fill('双桥支行');
  await goOn(editor);
  await page.getByLabelText('收款人账号').first().fill('6228');
  await page.getByLabelText('付款金额').first().click();
  await expect.element(page.getByLabelText('开户行全称').first()).toHaveValue(bank);
});

test('a payment comes after the one whose button was tapped, with the first free number', async () => {
  await useSignedInGateway();
  const editor = claimWith(...['0', '1', '3'].map((serialno) => payment({ serialno })));
  await showStep(PaymentPage, editor);
  const added = () => editor.quickClaim.prplQuickClaimPaymentDtos!.map(({ serialno }) => serialno);
  await button('新增').nth(1).click();
  expect(added()).toEqual(['0', '1', '2', '3']);
  await button('删除').nth(1).click();
  await tap('取消');
  expect(added()).toHaveLength(4);
  await button('删除').nth(1).click();
  await tap('确定');
  expect(added()).toEqual(['0', '2', '3']);
});

const complete = {
  payfeename: '高小军',
  payobjectcode: '01',
  identifynumber: '3209',
  identifytype: '01',
  province: '江苏省',
  city: '淮安市',
  payfeebanktypecode: '103',
  unitname: '泽安支行',
  accountcode: '6217',
  payreffee: 0.01,
};

test.for([
  [{}, undefined],
  [{ payfeename: '', payreffee: 0 }, '请输入收款人户名'],
  [{ payeenature: null }, '请选择收款人性质'],
  [{ payobjectcode: '' }, '请选择支付对象类型'],
  [{ identifynumber: '' }, '请输入收款人证件号码'],
  [{ province: null, city: null }, '请选择省份'],
  [{ city: '' }, '请选择城市'],
  [{ payfeebanktypecode: null, accountcode: null }, '请选择银行类别'],
  [{ unitname: '' }, '请输入开户行全称'],
  [{ accountcode: '' }, '请输入收款人账号'],
  [{ payreffee: null }, '请输入付款金额'],
  [{ payreffee: -1 }, '请输入付款金额'],
  [{ identifytype: '' }, '请选择收款人证件类型'],
  [null, '请添加支付对象信息'],
] as const)('a payment with %o: %s', async ([fields, message]) => {
  const toasts = recordToasts();
  const payments = fields ? [payment(complete), payment({ ...complete, ...fields })] : [];
  expect(new PaymentPageState(newRoute(), claimWith(...payments)).check()).toBe(!message);
  await vi.waitFor(() => expect(toasts).toEqual(message ? [message] : []));
});

test.for([
  [false, '个人'],
  [true, '旧名'],
] as const)('without dictionaries (%s) the payee is called %s', async ([isRefused, name]) => {
  await useSignedInGateway();
  if (isRefused) refuseAt(Api.QUERY_MORE_DICTIONARY);
  await showStep(PaymentPage, { ...claimWith(payment()), canEdit: false });
  await expect.element(page.getByText(name, { exact: true })).toBeVisible();
  expect(page.getByRole('button').elements()).toEqual([]);
});
