// Who is who, and what is whose.
import { remember, sourceOf } from './filled_in';
import { StringExt } from './string_ext';

/** What tells who somebody is. An account has no other number, and stands in place of a name. */
export type Identity = readonly [name?: string | null, number?: string | null];

/** Tells people of the same name apart. */
export const nameWithNumber = ([name, number]: Identity): string =>
  `${name}（${StringExt.certificateNumberForDesensitization(number)}）`;

/**
 * Whether somebody else may have been entered over a person. Under the same number the name is corrected, and under
 * the same name a slip in the number. In a village several may have the same name, but hardly the same birthday too.
 */
export function areOthers([name, number]: Identity, [newName, newNumber]: Identity): boolean {
  if (!name && !number) return false;
  if ((name || '') !== (newName || '')) return !number || number !== newNumber;
  return isNumber(number) && isNumber(newNumber) && !isSlip(number, newNumber);
}

const isNumber = (text: string | null | undefined): text is string => /\d{6}/.test(text ?? '');

/** How many characters differ at most between a mistyped number and the right one. */
const mostSlips = 2;

/** Whether one of them is the other one half typed or mistyped. */
const isSlip = (a: string, b: string) =>
  a.startsWith(b) || b.startsWith(a) || distance(a, b) <= mostSlips;

/** How many characters have to be typed, removed or replaced to make one text of the other. */
function distance(a: string, b: string): number {
  let row = Array.from({ length: b.length + 1 }, (_, place) => place);
  for (const [index, character] of [...a].entries()) {
    const next = [index + 1];
    for (const [place, other] of [...b].entries()) {
      const replaced = row[place]! + Number(character !== other);
      next.push(Math.min(replaced, row[place + 1]! + 1, next[place]! + 1));
    }
    row = next;
  }
  return row.at(-1)!;
}

/** Whose some fields were, and what they held. */
interface Belonging {
  owner: Identity;
  held: string;
}

/**
 * Empties fields that belong to an `owner`, such as the bank of an account, when there is another one. What was
 * entered since then stays. Tells whether there was another one.
 */
export function emptyForeign<R extends object>(
  record: R,
  owner: Identity,
  fields: readonly (keyof R & string)[],
): boolean {
  if (!owner.some(Boolean)) return false;
  const name = `owner of ${fields}`;
  const before = sourceOf(record, name) as Belonging | undefined;
  const held = () => JSON.stringify(fields.map((field) => record[field] || null));
  const isLeft = before?.held === held();
  if (isLeft && !areOthers(before.owner, owner)) return false;
  if (isLeft) {
    const nothing = Object.fromEntries(fields.map((field) => [field, null]));
    Object.assign(record, nothing);
    remember(record, nothing);
  }
  remember(record, { [name]: { owner, held: held() } });
  return isLeft;
}
