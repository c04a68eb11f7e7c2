import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import type { Due } from '@/pages/workBench/claimTasks/money/dues';
import { maySubmitPayments } from '@/pages/workBench/claimTasks/money/may_submit_payments';
import { NumUtil } from '@/utils/num_util';
import { openScreen } from '../../../../support/screens';

const numberAt = (place: number) => `3208321963041${1010 + place}`;

const duesOf = (count: number): Due[] =>
  Array.from({ length: count }, (_, place) => ({
    serialno: String(place),
    payfeename: `农户${place + 1}`,
    identifytype: '01',
    identifynumber: `${numberAt(place)}X`,
    accountcode: `62284804${numberAt(place)}`,
    payreffee: 800,
  }));

const paymentTo = (payee: Partial<Due>, payreffee: number) =>
  PrplclaimpaymentDto.with({
    identifytype: '01',
    payeenature: '1',
    payobjectcode: '1',
    province: '江苏省',
    city: '淮安市',
    payfeebanktypecode: '1',
    unitname: '泽安支行',
    accountcode: '6230520550000007777',
    ...payee,
    payreffee,
  });

/** What is verified and paid is what the households have lost, unless said otherwise. */
async function submit(
  payments: PrplclaimpaymentDto[],
  dues: Due[],
  loss: Partial<PrpllossDto> = {},
) {
  await openScreen(() => null);
  const households = dues.map(({ payfeename, accountcode, identifynumber, payreffee }) =>
    PrplvirturlitemDto.with({
      familyname: payfeename,
      identifynumber,
      cardnumber: accountcode,
      lossamount: payreffee,
    }),
  );
  const lost = NumUtil.sum(dues.map(({ payreffee }) => payreffee));
  const losses = [PrpllossDto.with({ sumloss: lost, sumrealpay: lost, ...loss })];
  const compensation = NumUtil.sumCents([losses[0]!.sumrealpay]);
  return maySubmitPayments({ payments, compensation, households, losses });
}

const accountant = { payfeename: '王会计', identifynumber: '320832198802023344' };

test('who is paid for a whole village is named first, and the question fits on a phone', async () => {
  const accounts = ['6230520550000007777', '6217001234567890123'];
  const payments = accounts.map((accountcode) => paymentTo({ ...accountant, accountcode }, 24_000));
  const answer = submit(payments, duesOf(60));
  const village = [1, 2, 3].map((place) => `农户${place}应得赔款800元`).join('、');
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent(
      `王会计应得赔款0元，付款金额为48000元； ${village}等60户，未付款，确定提交吗？`,
    );
  const agree = page.getByRole('button', { name: '确定' });
  await expect.element(agree).toBeInViewport({ ratio: 1 });
  await agree.click();
  expect(await answer).toBe(true);
});

test('of a whole village that is paid for one household, some are named', async () => {
  const village = {
    ...duesOf(1)[0]!,
    payfeename: '河口村村民委员会',
    identifynumber: '54320832ME',
  };
  const payments = duesOf(60).map((due) => paymentTo({ ...due, accountcode: '1' }, 10));
  const answer = submit(payments, [{ ...village, payreffee: 600 }]);
  const dialog = page.getByRole('dialog');
  await expect
    .element(dialog)
    .toHaveTextContent(/农户5应得赔款0元，付款金额为10元； 另有55人的付款金额不一致；/);
  await page.getByRole('button', { name: '取消' }).click();
  expect(await answer).toBe(false);
});

test('a certificate with a small x is no slip', async () => {
  const [due] = duesOf(1) as [Due];
  const identifynumber = due.identifynumber!.toLowerCase();
  expect(await submit([paymentTo({ ...due, identifynumber }, 800)], [due])).toBe(true);
});

test('who gets nothing is named, even if a forgotten rate leaves nothing due', async () => {
  const answer = submit([], duesOf(1), { sumrealpay: 0 });
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent('农户1应得赔款0元，未付款，确定提交吗？');
  await page.getByRole('button', { name: '取消' }).click();
  expect(await answer).toBe(false);
});

test('of those who get nothing, whoever is due something is named first', async () => {
  const nobody = { ...duesOf(1)[0]!, payfeename: null, identifynumber: null };
  const farmers = duesOf(4).map((due, place) => ({ ...due, payreffee: place === 3 ? 800 : 0 }));
  const answer = submit([paymentTo(accountant, 800)], [{ ...nobody, payreffee: 0 }, ...farmers]);
  const named = '农户4应得赔款800元、未选择被保人的分户应得赔款0元、农户1应得赔款0元等5户，未付款';
  await expect.element(page.getByRole('dialog')).toHaveTextContent(named);
  await page.getByRole('button', { name: '取消' }).click();
  expect(await answer).toBe(false);
});

test('households may have what they get in place of their loss, each to the cent', async () => {
  const amounts = [35343.28, 6900.43];
  const dues = duesOf(2).map((due, place) => ({ ...due, payreffee: amounts[place]! }));
  const payments = [paymentTo(dues[0]!, 35343.28), paymentTo(dues[1]!, 6900.44)];
  expect(await submit(payments, dues, { sumloss: 49698.49, sumrealpay: 42243.7165 })).toBe(true);
});

test('whoever is paid in cash needs no account', async () => {
  const [due] = duesOf(1);
  const payment = paymentTo(due!, 800);
  const noAccount = { province: null, city: null, payfeebanktypecode: null, unitname: null };
  Object.assign(payment, noAccount, { accountcode: null, paywayname: '现金' });
  expect(await submit([payment], [due!])).toBe(true);
});
