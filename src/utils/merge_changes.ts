import { sourcesKey } from './filled_in';

const areAlike = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

function plain(name: string, value: unknown) {
  if (name === sourcesKey) return undefined;
  return (typeof value === 'string' ? value.replace(/^(-?\d+)\.0+$/, '$1') : value) || undefined;
}

/**
 * Whether they say the same, whatever they were filled in from: what is blank may be null, an empty text or 0,
 * and 2 may be "2.0".
 */
export const areSimilar = (a: unknown, b: unknown) =>
  JSON.stringify(a, plain) === JSON.stringify(b, plain);

const fieldOf = (value: unknown, name: string) => Object(value)[name];

type Comparison = (value: unknown, other: unknown, stored: unknown) => boolean;

/** Whether `holds` is true of a value beside the others, or of each part that isn't blank. */
const inParts = (holds: Comparison): Comparison => {
  const compare: Comparison = (value, other, stored) =>
    !value ||
    holds(value, other, stored) ||
    (typeof value === 'object' &&
      // A list also has its length.
      Object.getOwnPropertyNames(value)
        .filter((name) => name !== sourcesKey)
        .every((name) =>
          compare(fieldOf(value, name), fieldOf(other, name), fieldOf(stored, name)),
        ));
  return compare;
};

/** Whether `stored` has all that was changed from `before` to `after`; what was blank may be filled in. */
export const hasChanges = inParts(
  (after, before, stored) => areSimilar(after, before) || areSimilar(after, stored),
);

/** Whether `stored` comes from what was sent, where blanks may be filled in, or says what is sent next. */
export const isFrom = inParts(
  (sent, next, stored) => areSimilar(stored, sent) || areSimilar(stored, next),
);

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
    // The gateway doesn't know what only the phone notes.
    if (!(name in now!) || name === sourcesKey) return [name, is![name] ?? now![name]];
    const [a, b, c] = [was![name], is![name], now![name]];
    const isSameEntry =
      !Array.isArray(now) || areSimilar(a, b) || areSimilar(b, c) || hasChanges(a, null, c);
    return [name, isSameEntry ? mergeChanges(a, b, c) : undefined];
  });
  if (merged.some(([, value]) => value === undefined)) return undefined;
  const result = Array.isArray(now) ? merged.map(([, value]) => value) : Object.fromEntries(merged);
  return areAlike(result, stored) ? stored : result;
}
