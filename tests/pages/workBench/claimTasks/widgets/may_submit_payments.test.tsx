import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { Due } from '@/pages/workBench/claimTasks/widgets/dues';
import { maySubmitPayments } from '@/pages/workBench/claimTasks/widgets/may_submit_payments';
import { openScreen } from '../../../../support/screens';

const numberAt = (place: number) => `3208321963041${1010 + place}`;

const duesOf = (count: number): Due[] =>
  Array.from({ length: count }, (_, place) => ({
    serialno: String(place),
    household: place + 1,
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

async function submit(payments: PrplclaimpaymentDto[], dues: Due[]) {
  const compensation = dues.length * 800;
  await openScreen(() => null);
  return maySubmitPayments({ payments, compensation, households: null, losses: null }, dues, []);
}

const accountant = { payfeename: '王会计', identifynumber: '320832198802023344' };

test('who is paid for a whole village is named first, and the question fits on a phone', async () => {
  const answer = submit([paymentTo(accountant, 48_000)], duesOf(60));
  const dialog = page.getByRole('dialog');
  await expect.element(dialog).toHaveTextContent(/^王会计应得赔款0元，付款金额为48000元；/);
  await expect
    .element(dialog)
    .toHaveTextContent('农户4应得赔款800元，付款金额为0元； 另有56处不一致');
  const agree = page.getByRole('button', { name: '确定' });
  await expect.element(agree).toBeInViewport({ ratio: 1 });
  await agree.click();
  expect(await answer).toBe(true);
});

test('who is paid into two accounts takes the place of one household, not of two', async () => {
  const payments = ['6230520550000007777', '6217001234567890123'].map((accountcode) =>
    paymentTo({ ...accountant, accountcode }, 800),
  );
  const answer = submit(payments, duesOf(2));
  await expect.element(page.getByRole('dialog')).toHaveTextContent('农户2应得赔款800元');
  await page.getByRole('button', { name: '取消' }).click();
  expect(await answer).toBe(false);
});

test('a certificate with a small x is no slip', async () => {
  const [due] = duesOf(1) as [Due];
  const identifynumber = due.identifynumber!.toLowerCase();
  expect(await submit([paymentTo({ ...due, identifynumber }, 800)], [due])).toBe(true);
});
