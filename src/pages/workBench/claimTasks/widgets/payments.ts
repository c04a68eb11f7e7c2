// Brings the payments of a claim in line with what its households are due.
//
// A payment is known by whom it pays, never by its place. What the user has entered stays with it, also
// while nobody owes that person anything: then it is set aside, and neither shown nor sent.
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { assign } from '@/utils/assign';
import { emptyForeign, isAsProposed, propose, sourceOf } from '@/utils/filled_in';
import { NumUtil } from '@/utils/num_util';
import { areOfTwoPeople } from '@/utils/two_people';
import { freeNumber } from './claim_lines';
import { type Due, type Person, payeeOf, personOf } from './dues';

interface Paying {
  payments: PrplclaimpaymentDto[] | null;
  /** Those that were set aside. */
  formerPaymentDtoList: PrplclaimpaymentDto[] | null;
}

type NewPayment = () => PrplclaimpaymentDto;

/** Pays everybody, and nobody else. */
export function payAll(claim: Paying, dues: Due[], newPayment: NewPayment): void {
  const pairs = pairUp(dues, claim, [
    (payment, due) => isTo(payment, due) && isStoredFor(payment, due),
    ...toPerson,
    ...forHousehold,
  ]);
  const payments = dues.map((due) => {
    const payment = pairs.get(due) ?? newPayment();
    pay(payment, due);
    return assign(payment, { serialno: due.serialno });
  });
  store(claim, payments);
}

/**
 * Pays those whom the user has chosen. Who takes over a household is paid in place of who had it. Others,
 * such as a village, get what is due to whom they have replaced, and a single one of them what is due to all
 * who aren't paid themselves.
 */
export function payChosen(claim: Paying, dues: Due[], newPayment: NewPayment): void {
  const pairs = pairUp(dues, claim, toPerson);
  const isPaid = (payment: PrplclaimpaymentDto) => [...pairs.values()].includes(payment);
  /** Such as a second payment, into another account. */
  const isDue = (payment: PrplclaimpaymentDto) => dues.some((due) => isSamePerson(payment, due));
  const left = claim.payments!.filter(
    (payment) => !isPaid(payment) && !isDue(payment) && isOfHousehold(payment),
  );
  const others = claim.payments!.filter((payment) => !isPaid(payment) && !left.includes(payment));
  const payments = new Set(claim.payments!.filter((payment) => !left.includes(payment)));
  for (const due of dues) {
    const isTakenOver = left.some(({ household }) => household === due.household);
    if (!pairs.has(due) && isTakenOver) pairs.set(due, newPayment());
    const payment = pairs.get(due);
    if (!payment) continue;
    pay(payment, withoutOwn(due, others));
    // Others may have got the number that one had before it was set aside.
    if (!claim.payments!.includes(payment)) {
      payment.serialno = String(freeNumber([...payments], 0));
    }
    payments.add(payment);
  }
  const unpaid = dues.filter((due) => !pairs.has(due));
  const rest = NumUtil.sumCents(unpaid.map(({ payreffee }) => payreffee));
  const outsiders = others.filter((payment) => personOf(payment) && !isDue(payment));
  for (const payment of others) {
    emptyAccount(payment);
    const place = unpaid.findIndex(({ household }) => household === payment.household);
    const [due] = place < 0 ? [] : unpaid.splice(place, 1);
    const isOnly = outsiders.length === 1 && outsiders.includes(payment);
    propose(payment, { payreffee: isOnly ? rest : (due?.payreffee ?? null) });
  }
  store(claim, [...payments]);
}

/** What is left for somebody who gets amounts of the user's own into other accounts. */
function withoutOwn(due: Due, others: PrplclaimpaymentDto[]): Due {
  const own = others.filter(
    (payment) => isSamePerson(payment, due) && !isAsProposed(payment, 'payreffee'),
  );
  if (own.length === 0) return due;
  const apart = NumUtil.sumCents(own.map(({ payreffee }) => payreffee));
  return { ...due, payreffee: Math.max(0, NumUtil.sumCents([due.payreffee, -apart])) };
}

/** Fills in what somebody is due. */
export function pay(payment: PrplclaimpaymentDto, due: Due): void {
  const { household, payfeename, identifytype, identifynumber, accountcode, payreffee } = due;
  payment.household = household;
  propose(payment, { payfeename, identifynumber });
  emptyAccount(payment);
  propose(payment, { identifytype });
  propose(payment, { accountcode });
  emptyAccount(payment);
  propose(payment, { payreffee });
}

const noBank = {
  payfeebanktypecode: null,
  payfeebanktypename: null,
  unitname: null,
  province: null,
  provincename: null,
  city: null,
  cityname: null,
};
const bank = Object.keys(noBank) as (keyof typeof noBank)[];

const payee = ['payfeename', 'identifynumber'] as const;

/**
 * Of another payee the papers and the account are empty, and of another account the bank, until they are
 * entered.
 */
export function emptyAccount(payment: PrplclaimpaymentDto): void {
  emptyForeign(payment, payee, ['identifytype']);
  const isOfAnother = emptyForeign(payment, payee, ['accountcode']);
  if (isOfAnother) assign(payment, noBank);
  else emptyForeign(payment, ['accountcode'], bank);
}

/** Once the user goes on to another payment, what was entered of the others is known to be theirs. */
export function leavePayments(payments: PrplclaimpaymentDto[]): void {
  for (const payment of payments) emptyAccount(payment);
}

/** Whether they are the same person, also where the user has corrected the name or the number. */
export const isSamePerson = (
  payment: PrplclaimpaymentDto,
  { payfeename, identifynumber }: Person,
) =>
  (!!payment.identifynumber && payment.identifynumber === identifynumber) ||
  (!!payment.payfeename &&
    payment.payfeename === payfeename &&
    !areOfTwoPeople(payment.identifynumber, identifynumber));

/** Whether a household has told whom to pay. */
const isOfHousehold = (payment: PrplclaimpaymentDto) =>
  isSamePerson(payment, {
    payfeename: sourceOf(payment, 'payfeename') as string,
    identifynumber: sourceOf(payment, 'identifynumber') as string,
  });

/** Before another method is chosen: each keeps its own payments. */
export function takeBackFormer(claim: Paying): void {
  assign(claim, { payments: knownTo(claim), formerPaymentDtoList: [] });
}

const knownTo = ({ payments, formerPaymentDtoList }: Paying) => [
  ...(payments ?? []),
  ...(formerPaymentDtoList ?? []),
];

function store(claim: Paying, payments: PrplclaimpaymentDto[]): void {
  const former = knownTo(claim).filter((payment) => !payments.includes(payment));
  assign(claim, { payments, formerPaymentDtoList: former });
}

type Likeness = (payment: PrplclaimpaymentDto, due: Due) => boolean;

const isTo: Likeness = (payment, due) => personOf(payment) === personOf(due);

/**
 * The user may have corrected the name or the number of somebody whom a household has told to pay. A name alone
 * tells nobody who is meant.
 */
const isCorrected: Likeness = (payment, due) =>
  payment.household === null
    ? !!payment.identifynumber && isSamePerson(payment, due)
    : isOfHousehold(payment) && (sourceOf(payment, 'identifynumber') ?? '') === due.identifynumber;

/** Of several payments to a person the one for the same plot comes first, then that to the same account. */
const toPerson: Likeness[] = [
  (payment, due) => isTo(payment, due) && payment.household === due.household,
  (payment, due) => payeeOf(payment) === payeeOf(due),
  isTo,
  isCorrected,
];

/** The first who isn't paid yet. */
export const firstUnpaid = (dues: Due[], payments: PrplclaimpaymentDto[]): Due | undefined =>
  dues.find((due) => !payments.some((payment) => toPerson.some((isLike) => isLike(payment, due))));

/** Nobody has told yet for which household a stored payment is. */
const isStoredFor: Likeness = (payment, due) =>
  payment.household === null && payment.serialno === due.serialno;

/** The office may have stored somebody else for a household. */
const forHousehold: Likeness[] = [
  (payment, due) => !isOfHousehold(payment) && payment.household === due.household,
  (payment, due) => !isOfHousehold(payment) && isStoredFor(payment, due),
  (payment) => !isOfHousehold(payment) && payment.household === null,
];

/** The payment that each due has already. */
function pairUp(dues: Due[], claim: Paying, likenesses: Likeness[]): Map<Due, PrplclaimpaymentDto> {
  const pairs = new Map<Due, PrplclaimpaymentDto>();
  const left = new Set(knownTo(claim));
  for (const isLike of likenesses) {
    for (const due of dues) {
      const payment = pairs.has(due) ? null : [...left].find((other) => isLike(other, due));
      if (!payment) continue;
      pairs.set(due, payment);
      left.delete(payment);
    }
  }
  return pairs;
}
