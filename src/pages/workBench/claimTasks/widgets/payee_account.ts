// An account belongs to its payee, and a bank to the account.
import type { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { remember, sourceOf } from '@/utils/filled_in';

type Field = keyof PrplclaimpaymentDto & string;

const payee: Field[] = ['payfeename', 'identifynumber'];
const account: Field[] = ['accountcode'];
const bank: Field[] = [
  'payfeebanktypecode',
  'payfeebanktypename',
  'unitname',
  'province',
  'provincename',
  'city',
  'cityname',
];

/** Of another payee the account is empty, and of another account the bank, until they are entered. */
export function emptyAccount(payment: PrplclaimpaymentDto): void {
  if (emptyForeign(payment, payee, account)) empty(payment, bank);
  else emptyForeign(payment, account, bank);
}

const empty = (payment: PrplclaimpaymentDto, fields: Field[]) =>
  Object.assign(payment, Object.fromEntries(fields.map((field) => [field, null])));

/** Values, and to whom or what they belonged when they were entered. */
interface Belonging {
  owner: unknown[];
  held: string;
}

/**
 * Empties what belonged to something else. `owner` names the fields that tell whose it is, any one of which
 * may be corrected. What was entered since then stays. Tells whether there was something else.
 */
function emptyForeign(payment: PrplclaimpaymentDto, owner: Field[], belongings: Field[]): boolean {
  const valuesOf = (fields: Field[]) => fields.map((field) => payment[field] || null);
  const now = valuesOf(owner);
  if (now.every((value) => value === null)) return false;
  const name = `owner of ${belongings}`;
  const before = sourceOf(payment, name) as Belonging | undefined;
  const isSame = (value: unknown, place: number) => value !== null && value === now[place];
  const isLeft =
    before?.held === JSON.stringify(valuesOf(belongings)) && before.owner.some(Boolean);
  if (isLeft && before.owner.some(isSame)) return false;
  if (isLeft) {
    empty(payment, belongings);
    // So that another one can be proposed.
    remember(payment, Object.fromEntries(belongings.map((field) => [field, null])));
  }
  remember(payment, { [name]: { owner: now, held: JSON.stringify(valuesOf(belongings)) } });
  return isLeft;
}
