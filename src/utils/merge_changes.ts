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

/** Whether `holds` is true of a value beside two others, or of each part that isn't blank. */
function holdsInParts(
  holds: (value: unknown, a: unknown, b: unknown) => boolean,
  value: unknown,
  a: unknown,
  b: unknown,
): boolean {
  if (!value || holds(value, a, b)) return true;
  if (typeof value !== 'object') return false;
  // A list also has its length.
  const names = Object.getOwnPropertyNames(value).filter((name) => name !== sourcesKey);
  return names.every((name) =>
    holdsInParts(holds, fieldOf(value, name), fieldOf(a, name), fieldOf(b, name)),
  );
}

/** Whether `stored` has all that was changed from `before` to `after`; what was blank may be filled in. */
export const hasChanges = (before: unknown, after: unknown, stored: unknown): boolean =>
  holdsInParts(
    (value, was, is) => areSimilar(value, was) || areSimilar(value, is),
    after,
    before,
    stored,
  );

/**
 * Whether what is stored comes from what was sent, where blanks may be filled in, or says what is to be sent
 * now.
 */
export const isFrom = (sent: unknown, next: unknown, stored: unknown): boolean =>
  holdsInParts(
    (value, other, is) => areSimilar(is, value) || areSimilar(is, other),
    sent,
    next,
    stored,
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
      !Array.isArray(now) || areSimilar(a, b) || areSimilar(b, c) || hasChanges(null, a, c);
    return [name, isSameEntry ? mergeChanges(a, b, c) : undefined];
  });
  if (merged.some(([, value]) => value === undefined)) return undefined;
  const result = Array.isArray(now) ? merged.map(([, value]) => value) : Object.fromEntries(merged);
  return areAlike(result, stored) ? stored : result;
}
