// Brings the payments of a claim in line with what its households are due.
//
// By household or by payee, there is one for each of them. By hand they are the user's: only those to somebody
// whom a household names follow that household. An amount follows what is due until another one is typed.
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { assign } from '@/utils/assign';
import { follow, propose } from '@/utils/filled_in';
import { emptyForeign } from '@/utils/two_people';
import { type Due, mergeDues, personOf } from './dues';

/**
 * One for each due. A payment belongs to the person whom its household names: of several to one person the first
 * goes with their first household, and so on.
 */
export function payEach(
  dues: Due[],
  payments: PrplclaimpaymentDto[],
  newPayment: () => PrplclaimpaymentDto,
): PrplclaimpaymentDto[] {
  const left = [...payments];
  const take = (isRight: (payment: PrplclaimpaymentDto) => unknown) => {
    const place = left.findIndex(isRight);
    return place < 0 ? undefined : left.splice(place, 1)[0];
  };
  const own = dues.map((due) =>
    take((payment) => (payment.person ?? personOf(payment)) === personOf(due)),
  );
  return dues.map((due, place) => {
    const { serialno, payfeename, identifytype, identifynumber, accountcode, payreffee } = due;
    const person = personOf(due);
    // The office may have stored somebody else for a household, such as an heir.
    const payment =
      own[place] ??
      take((other) => other.person === null && personOf(other)) ??
      assign(newPayment(), payeeIn(due));
    emptyAccount(payment);
    if (personOf(payment) === person) {
      follow(payment, { payfeename, identifytype, identifynumber, accountcode });
      emptyAccount(payment);
    }
    propose(payment, { payreffee });
    return assign(payment, { serialno, person });
  });
}

/** Whoever is paid without being named by a household keeps what the user has entered. */
export function payChosen(payments: PrplclaimpaymentDto[], dues: Due[]): void {
  const people = mergeDues(dues, personOf).filter(personOf);
  for (const payment of payments) {
    emptyAccount(payment);
    const isTheirs = (other: Due) => personOf(other) === personOf(payment);
    const due = people.find(isTheirs);
    if (!due) continue;
    const { payfeename, identifytype, accountcode, payreffee } = due;
    propose(payment, { payfeename });
    propose(payment, { identifytype });
    propose(payment, { accountcode });
    emptyAccount(payment);
    // Of several payments to somebody only the user knows the amounts.
    if (payments.filter(isTheirs).length === 1) propose(payment, { payreffee });
  }
}

/** What tells a new payment whom it is to. */
export const payeeIn = ({ payfeename, identifynumber }: Due) => ({ payfeename, identifynumber });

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

/**
 * Of another payee the papers and the account are empty, and of another account the bank, until they are
 * entered.
 */
export function emptyAccount(payment: PrplclaimpaymentDto): void {
  const payee = [payment.payfeename, payment.identifynumber] as const;
  emptyForeign(payment, payee, ['identifytype']);
  const isOfAnother = emptyForeign(payment, payee, ['accountcode']);
  if (isOfAnother) assign(payment, noBank);
  else emptyForeign(payment, [payment.accountcode], bank);
}
