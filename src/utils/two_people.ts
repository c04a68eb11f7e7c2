/** How many characters differ at most between a mistyped number and the right one. */
const mostSlips = 2;

const isNumber = (value: unknown): value is string =>
  typeof value === 'string' && /\d{6}/.test(value);

/**
 * Whether these are the identity numbers of two people, and neither is the other one corrected or half typed. In a
 * village several may have the same name, but hardly the same birthday too.
 */
export const areOfTwoPeople = (a: unknown, b: unknown): boolean =>
  isNumber(a) && isNumber(b) && !a.startsWith(b) && !b.startsWith(a) && distance(a, b) > mostSlips;

/**
 * Whether somebody else may have been entered over a person, told by name and number. Under the same number the name
 * is corrected, and under the same name a number may be mistyped.
 */
export function areOthers(
  [name, number]: readonly unknown[],
  [newName, newNumber]: readonly unknown[],
): boolean {
  if (!name && !number) return false;
  if (name === newName) return areOfTwoPeople(number, newNumber);
  return !number || number !== newNumber;
}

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
