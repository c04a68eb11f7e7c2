const areAlike = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b);

/**
 * Makes on `stored` the changes that lead from `before` to `after`, all of them plain data; gives
 * `stored` itself when it has them already. Undefined when both have changed the same value, or a list
 * that has other entries by now.
 */
export function mergeChanges(before: unknown, after: unknown, stored: unknown): unknown {
  if (areAlike(after, before) || areAlike(after, stored)) return stored;
  if (areAlike(stored, before)) return after;
  const sides = [before, after, stored];
  if (!sides.every((side) => typeof side === 'object' && side !== null)) return undefined;
  const [was, is, now] = sides as Record<string, unknown>[];
  if (Array.isArray(now) && !sides.every((side) => (side as unknown[]).length === now.length)) {
    return undefined;
  }
  const names = Object.keys({ ...now, ...is });
  const merged = names.map((name) => [name, mergeChanges(was![name], is![name], now![name])]);
  if (merged.some(([, value]) => value === undefined)) return undefined;
  const result = Array.isArray(now) ? merged.map(([, value]) => value) : Object.fromEntries(merged);
  return areAlike(result, stored) ? stored : result;
}
