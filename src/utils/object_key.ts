const keys = new WeakMap<object, number>();
let last = 0;

/** A key of its own for each record, so that the rows of a list stay whole when one of them goes. */
export function keyOf(record: object): number {
  const key = keys.get(record) ?? ++last;
  keys.set(record, key);
  return key;
}
