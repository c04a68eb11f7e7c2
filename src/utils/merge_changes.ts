import { sourcesKey } from './filled_in';

const areAlike = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

const plain = (_: string, value: unknown) =>
  (typeof value === 'string' ? value.replace(/^(-?\d+)\.0+$/, '$1') : value) || undefined;

/** Whether they say the same: what is blank may be null, an empty text or 0, and 2 may be "2.0". */
export const areSimilar = (a: unknown, b: unknown) =>
  JSON.stringify(a, plain) === JSON.stringify(b, plain);

const fieldOf = (value: unknown, name: string) => Object(value)[name];

/** What a record says by itself, whatever it was filled in from. */
const withoutSources = (record: unknown) =>
  JSON.parse(JSON.stringify(record, (name, value) => (name === sourcesKey ? undefined : value)));

/** Whether `stored` has all that was changed from `before` to `after`; what was blank may be filled in. */
export const hasChanges = (before: unknown, after: unknown, stored: unknown): boolean =>
  !after ||
  areSimilar(after, before) ||
  areSimilar(after, stored) ||
  (typeof after === 'object' &&
    // A list also has its length.
    Object.getOwnPropertyNames(after).every((name) =>
      hasChanges(fieldOf(before, name), fieldOf(after, name), fieldOf(stored, name)),
    ));

/**
 * Whether what is stored comes from what was sent, where blanks may be filled in, or says what is to be sent
 * now.
 */
export const isFrom = (sent: unknown, next: unknown, stored: unknown): boolean =>
  !sent ||
  areSimilar(stored, sent) ||
  areSimilar(stored, next) ||
  (typeof sent === 'object' &&
    Object.getOwnPropertyNames(sent).every((name) =>
      isFrom(fieldOf(sent, name), fieldOf(next, name), fieldOf(stored, name)),
    ));

/**
 * Makes on `stored` the changes that lead from `before` to `after`, all of them plain data; gives
 * `stored` itself when it has them already. Undefined when both have changed the same value, the same
 * entry of a list, which may be another one by now, or a list that has become longer or shorter.
 */
export function mergeChanges(before: unknown, after: unknown, stored: unknown): unknown {
  if (areAlike(after, before) || areAlike(after, stored)) return stored;
  if (areSimilar(stored, before)) return after;
  const sides = [before, after, stored];
  if (!sides.every((side) => typeof side === 'object' && side !== null)) return undefined;
  const [was, is, now] = sides as Record<string, unknown>[];
  if (Array.isArray(now) && !sides.every((side) => (side as unknown[]).length === now.length)) {
    return undefined;
  }
  const names = Object.keys({ ...now, ...is });
  const merged = names.map((name) => {
    // The gateway's records don't have what only the phone notes.
    if (!(name in now!)) return [name, is![name]];
    const [a, b, c] = [was![name], is![name], now![name]];
    const isSameEntry =
      !Array.isArray(now) ||
      areSimilar(a, b) ||
      areSimilar(b, c) ||
      hasChanges(null, withoutSources(a), c);
    return [name, isSameEntry ? mergeChanges(a, b, c) : undefined];
  });
  if (merged.some(([, value]) => value === undefined)) return undefined;
  const result = Array.isArray(now) ? merged.map(([, value]) => value) : Object.fromEntries(merged);
  return areAlike(result, stored) ? stored : result;
}
