// Brings the payments of a claim in line with what its households are due.
//
// By household or by payee, they are worked out from the households each time. By hand they are the user's: only
// those to somebody whom a household names follow what is due to that person.
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { assign } from '@/utils/assign';
import { emptyForeign, propose, remember, sourceOf } from '@/utils/filled_in';
import { type Due, mergeDues, payeeOf, personOf } from './dues';

type NewPayment = () => PrplclaimpaymentDto;

/**
 * One for each due. What was entered of a payee stays with them, and an amount as long as the same is due.
 */
export function payEach(
  dues: Due[],
  payments: PrplclaimpaymentDto[],
  newPayment: NewPayment,
): PrplclaimpaymentDto[] {
  const left = [...payments];
  const take = (isRight: (payment: PrplclaimpaymentDto) => boolean) => {
    const place = left.findIndex(isRight);
    return place < 0 ? undefined : left.splice(place, 1)[0];
  };
  const isFor = (payment: PrplclaimpaymentDto, due: Due) =>
    (payment.person ?? personOf(payment)) === personOf(due);
  const isToCard = (payment: PrplclaimpaymentDto, due: Due) =>
    payeeOf(payment) === payeeOf(due) && isFor(payment, due);
  const isAsDue = (payment: PrplclaimpaymentDto, due: Due) =>
    (sourceOf(payment, 'payreffee') ?? payment.payreffee) === due.payreffee && isFor(payment, due);
  const isSame = (payment: PrplclaimpaymentDto, due: Due) =>
    isAsDue(payment, due) && isToCard(payment, due);
  // Of several to somebody, one of which the same was due comes first, then one to the same card.
  const known: (PrplclaimpaymentDto | undefined)[] = [];
  for (const isRight of [isSame, isAsDue, isToCard, isFor]) {
    for (const [place, due] of dues.entries()) {
      known[place] ??= take((payment) => isRight(payment, due));
    }
  }
  return dues.map((due, place) => {
    const { serialno, payreffee } = due;
    // The office may have stored somebody else for a household.
    const stored = known[place] ?? take(({ person }) => person === null);
    const payment = stored ?? assign(newPayment(), payeeIn(due));
    emptyAccount(payment);
    if (personOf(payment) === personOf(due)) followPayee(payment, due);
    const before = sourceOf(payment, 'payreffee');
    const isOwn = payment.payreffee !== null && (before === undefined || before === payreffee);
    if (!isOwn) payment.payreffee = payreffee;
    remember(payment, { payreffee });
    return assign(payment, { serialno, person: personOf(due) });
  });
}

interface Claim {
  readonly payments: PrplclaimpaymentDto[] | null;
  named: string[] | null;
}

/** Whoever is paid without being named by a household keeps what the user has entered. */
export function payChosen(claim: Claim, dues: Due[], newPayment: NewPayment): void {
  const payments = claim.payments ?? [];
  const people = mergeDues(dues, personOf).filter(personOf);
  handOver(claim, people, newPayment);
  for (const payment of payments) {
    emptyAccount(payment);
    const isTheirs = (other: Due) => personOf(other) === personOf(payment);
    const due = people.find(isTheirs);
    if (!due) continue;
    followPayee(payment, due);
    // Of several payments to somebody only the user knows the amounts.
    const { payreffee } = due;
    if (payments.filter(isTheirs).length === 1) propose(payment, { payreffee });
  }
}

/** Who comes into a claim gets the payment of somebody who has left it, with nothing of the former payee. */
function handOver(claim: Claim, people: Due[], newPayment: NewPayment): void {
  const payments = claim.payments ?? [];
  const named = people.map(personOf);
  const before = claim.named ?? named;
  claim.named = named;
  const known = [...before, ...payments.map(personOf)];
  const added = people.filter((person) => !known.includes(personOf(person)));
  for (const [place, payment] of payments.entries()) {
    const { serialno } = payment;
    const person = personOf(payment);
    const next = before.includes(person) && !named.includes(person) && added.shift();
    if (next) payments[place] = assign(newPayment(), { serialno, ...payeeIn(next) });
  }
}

/** What tells a new payment whom it is to. */
export const payeeIn = ({ payfeename, identifynumber }: Due) => ({ payfeename, identifynumber });

function followPayee(payment: PrplclaimpaymentDto, due: Due): void {
  const { payfeename, identifytype, accountcode } = due;
  propose(payment, { payfeename });
  propose(payment, { identifytype });
  propose(payment, { accountcode });
  emptyAccount(payment);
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
