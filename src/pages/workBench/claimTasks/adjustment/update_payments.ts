import { PaymentMethod } from '@/model/workbench/claimTasks/adjustment/payment_method';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { duesOf, mergeDues, payeeOf } from '../money/dues';
import { payChosen, payEach } from '../money/payments';
import { freeNumber } from '../widgets/claim_lines';

/** What every new payment has. */
export const newPayment = (
  { saveAdjustBasicReqDto: basic }: SaveAdjustmentReqDto,
  others: PrplclaimpaymentDto[] = [],
) =>
  PrplclaimpaymentDto.with({
    serialno: String(freeNumber(others, 0)),
    paytype: 'c',
    currency: basic?.currency,
    payway: '4',
    paywayname: '网银/转账',
    paynature: '1',
  });

/** Brings the payments of the method in use up to date. */
export function updatePayments(adjustment: SaveAdjustmentReqDto): void {
  const { byHousehold, byPayee, otherwise } = PaymentMethod;
  const { paymententrymethod: method } = adjustment;
  const payments = adjustment.payments ?? [];
  const dues = duesOf(adjustment);
  if (method === byHousehold || method === byPayee) {
    const payees = method === byPayee ? mergeDues(dues, payeeOf) : dues;
    adjustment.payments = payEach(payees, payments, () => newPayment(adjustment));
  } else if (method !== otherwise) payChosen(payments, dues);
}
