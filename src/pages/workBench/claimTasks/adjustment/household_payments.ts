// Whom the payments go to, and what the households have lost.
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import type { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { propose } from '@/utils/filled_in';
import { NumUtil } from '@/utils/num_util';
import { isPaidTo, payTo } from '../widgets/pay_to';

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

/** One for each household. What was entered for the same account before stays. */
export const paymentsByHousehold = (adjustment: SaveAdjustmentReqDto): PrplclaimpaymentDto[] =>
  (adjustment.prplvirturlitemDtos ?? []).map((household, position) => {
    const payment = newPayment(adjustment, { serialno: String(position) });
    payTo(payment, household);
    propose(payment, { payreffee: household.lossamount });
    const former = formerOf(payment, adjustment);
    if (former) for (const name of entered) payment[name] = former[name];
    return payment;
  });

const entered = [
  'payeenature',
  'payeenaturename',
  'payway',
  'paywayname',
  'payobjectcode',
  'payobjectcodename',
  'province',
  'provincename',
  'city',
  'cityname',
  'payfeebanktypecode',
  'payfeebanktypename',
  'unitname',
  'remark',
] as const;

/** Of several payments to the same account, the one with most entries: others may have been left blank. */
function formerOf(payment: PrplclaimpaymentDto, { formerPaymentDtoList }: SaveAdjustmentReqDto) {
  const count = (other: PrplclaimpaymentDto) => entered.filter((name) => other[name]).length;
  return (formerPaymentDtoList ?? [])
    .filter((other) => payeeOf(other) === payeeOf(payment))
    .sort((one, other) => count(other) - count(one))[0];
}

/** One for each payee: a household may have several plots. */
export function paymentsByPayee(adjustment: SaveAdjustmentReqDto): PrplclaimpaymentDto[] {
  const merged = new Map<string, PrplclaimpaymentDto>();
  for (const payment of paymentsByHousehold(adjustment)) {
    const first = merged.get(payeeOf(payment));
    if (first) propose(first, { payreffee: NumUtil.sum([first.payreffee, payment.payreffee]) });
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

/** Lets the payments follow the households: those made from them their amounts, the others whom they pay. */
export function updatePayments(adjustment: SaveAdjustmentReqDto): void {
  for (const [name, make] of Object.entries(lists)) {
    const key = name as keyof typeof lists;
    const due = make(adjustment);
    const isInUse = adjustment.payments === adjustment[key];
    // A draft that is saved before their step needs them, too.
    if (isInUse && adjustment.formerPaymentDtoList && !adjustment[key]?.length) {
      adjustment[key] = make(adjustment);
    }
    for (const payment of adjustment[key] ?? []) {
      const place = due.findIndex((other) => payeeOf(other) === payeeOf(payment));
      const [now] = place < 0 ? [] : due.splice(place, 1);
      if (now) propose(payment, { payreffee: now.payreffee });
    }
  }
  for (const payment of adjustment.summaryPaymentDtoList ?? []) {
    const household = householdOf(payment, adjustment);
    if (!household) continue;
    payment.household = household.serialno;
    payTo(payment, household);
  }
}

/**
 * The household that a payment is for: one of the payee's, unless another payment is for that. So two people
 * whose losses were mixed up get each other's payment.
 */
function householdOf(payment: PrplclaimpaymentDto, adjustment: SaveAdjustmentReqDto) {
  const households = (adjustment.prplvirturlitemDtos ?? []).filter(({ familyname }) => familyname);
  const known = households.find(
    ({ serialno }) => serialno !== null && serialno === payment.household,
  );
  if (known && isPaidTo(payment, known)) return known;
  const ofPayee = households.filter((household) => isPaidTo(payment, household));
  const isFree = ({ serialno }: PrplvirturlitemDto) =>
    adjustment.summaryPaymentDtoList!.every((other) => other.household !== serialno);
  return ofPayee.find(isFree) ?? known ?? ofPayee[0];
}
