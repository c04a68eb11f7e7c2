// Payments that are made from what the households have lost.
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { NumUtil } from '@/utils/num_util';
import type { AdjustmentEditor } from './adjustment_editor';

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

const lists = {
  householdPaymentDtoList: paymentsByHousehold,
  mergedPaymentDtoList: paymentsByPayee,
};

export const copiesOf = (households: PrplvirturlitemDto[]) =>
  households.map((household) => PrplvirturlitemDto.with({ ...household }));

/** Lets payments follow what their households have lost, unless somebody has changed their amount. */
export function updatePayments(editor: AdjustmentEditor): void {
  const { adjustment, paidFor } = editor;
  for (const [key, make] of Object.entries(lists)) {
    const now = make(adjustment);
    const left = new Map(
      make(SaveAdjustmentReqDto.with({ ...adjustment, prplvirturlitemDtos: paidFor })).entries(),
    );
    for (const payment of adjustment[key as keyof typeof lists] ?? []) {
      const isUnchanged = ([, due]: [number, PrplclaimpaymentDto]) =>
        payeeOf(due) === payeeOf(payment) && due.payreffee === payment.payreffee;
      const [place] = [...left].find(isUnchanged) ?? [];
      if (place === undefined) continue;
      left.delete(place);
      payment.payreffee = now[place]!.payreffee;
    }
  }
  editor.paidFor = copiesOf(adjustment.prplvirturlitemDtos!);
}
