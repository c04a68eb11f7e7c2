// How the gateway decides about a quick claim by itself.
import { compensationOf } from './calculation_sheets';
import { areEqual, sum } from './money';
import type { Fields } from './proposals';

/** How far a quick claim is. */
export const quickStatuses = { waiting: '1', returned: '2', passed: '3', done: '4' };

/** More than this an approver has to decide, in yuan. */
const mostPaid = 10_000;

/** What speaks against a claim that is submitted; undefined when it passes. */
export function problemOf({
  prplQuickLossDtos,
  prplQuickClaimPaymentDtos,
}: Fields): string | undefined {
  const losses: Fields[] = prplQuickLossDtos ?? [];
  const compensation = compensationOf(losses.map(({ sumRealPay: sumrealpay }) => ({ sumrealpay })));
  const payments: Fields[] = prplQuickClaimPaymentDtos ?? [];
  const paid = sum(payments.map(({ payRefFee }) => payRefFee ?? 0));
  if (!areEqual(paid, compensation)) {
    return `自动核赔不通过：支付金额合计${paid}元与赔偿金额${compensation}元不一致`;
  }
  return compensation > mostPaid
    ? `自动核赔不通过：赔偿金额${compensation}元超过小额快赔限额${mostPaid}元`
    : undefined;
}
