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
 * Whether somebody else has been entered over a person. Both are told by name and number. One of them is often
 * corrected; but nobody is left of whom neither has stayed, and a number that isn't just mistyped is another one's.
 */
export function areOthers(before: readonly unknown[], now: readonly unknown[]): boolean {
  if (!before.some(Boolean) || !now.some(Boolean)) return false;
  const hasStayed = before.some((fact, place) => fact && fact === now[place]);
  return !hasStayed || before.some((fact, place) => areOfTwoPeople(fact, now[place]));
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
