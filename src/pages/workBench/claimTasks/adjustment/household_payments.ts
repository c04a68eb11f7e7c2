// Payments that are made from what the households have lost.
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { NumUtil } from '@/utils/num_util';

/** What every new payment has. */
export const newPayment = (
  { saveAdjustBasicReqDto: basic }: SaveAdjustmentReqDto,
  fields: Partial<PrplclaimpaymentDto>,
) =>
  PrplclaimpaymentDto.with({
    paytype: 'c',
    currency: basic?.currency,
    payway: '4',
    paywayname: '网银/转账',
    paynature: '1',
    ...fields,
  });

/** One for each household. */
export const paymentsByHousehold = (adjustment: SaveAdjustmentReqDto): PrplclaimpaymentDto[] =>
  (adjustment.prplvirturlitemDtos ?? []).map((household, position) =>
    newPayment(adjustment, {
      serialno: String(position),
      accountcode: household.cardnumber,
      identifytype: household.identifytype,
      identifynumber: household.identifynumber,
      payfeename: household.familyname,
      payreffee: household.lossamount,
    }),
  );

/** One for each payee: a household may have several plots. */
export function paymentsByPayee(adjustment: SaveAdjustmentReqDto): PrplclaimpaymentDto[] {
  const merged = new Map<string, PrplclaimpaymentDto>();
  for (const payment of paymentsByHousehold(adjustment)) {
    const first = merged.get(payeeOf(payment));
    if (first) first.payreffee = NumUtil.sum([first.payreffee, payment.payreffee]);
    else merged.set(payeeOf(payment), payment);
  }
  return [...merged.values()];
}

const payeeOf = ({ payfeename, identifynumber, accountcode }: PrplclaimpaymentDto) =>
  JSON.stringify([payfeename, identifynumber, accountcode]);

const listsOf = (adjustment: SaveAdjustmentReqDto) => ({
  householdPaymentDtoList: paymentsByHousehold(adjustment),
  mergedPaymentDtoList: paymentsByPayee(adjustment),
});

/** Lets payments follow what their households have lost, unless somebody has changed their amount. */
export class PaidLosses {
  /** What the households come to as of the last update. */
  private due: ReturnType<typeof listsOf>;

  constructor(private readonly adjustment: SaveAdjustmentReqDto) {
    this.due = listsOf(adjustment);
  }

  update(): void {
    const now = listsOf(this.adjustment);
    for (const key of ['householdPaymentDtoList', 'mergedPaymentDtoList'] as const) {
      const left = new Map(this.due[key].entries());
      for (const payment of this.adjustment[key] ?? []) {
        const isUnchanged = ([, due]: [number, PrplclaimpaymentDto]) =>
          payeeOf(due) === payeeOf(payment) && due.payreffee === payment.payreffee;
        const [place] = [...left].find(isUnchanged) ?? [];
        if (place === undefined) continue;
        left.delete(place);
        payment.payreffee = now[key][place]!.payreffee;
      }
    }
    this.due = now;
  }
}
