import type { Fields } from '../../gateway/proposals';

export const partOf = (record: Fields, fields: readonly string[]): Fields =>
  Object.fromEntries(fields.map((field) => [field, record[field]]));

const isBlank = (value: unknown) =>
  (value ?? '') === '' || (Array.isArray(value) && value.length === 0);

/** Where what was sent differs from what is right first. Names that go with a code needn't be foreseen. */
export function difference(sent: unknown, right: unknown, place = ''): string | null {
  if (isBlank(sent) && isBlank(right)) return null;
  if (typeof sent !== 'object' || typeof right !== 'object' || !sent || !right) {
    return sent === right
      ? null
      : `${place} is ${JSON.stringify(sent)}, not ${JSON.stringify(right)}`;
  }
  for (const name of Object.keys({ ...right, ...sent })) {
    const isForeseen = name in right || !/name$|^administration$/i.test(name);
    const found =
      isForeseen && difference((sent as Fields)[name], (right as Fields)[name], `${place} ${name}`);
    if (found) return found;
  }
  return null;
}

/**
 * What was sent in place of what must go out, where only these fields count; blank is null, an empty text or 0.
 */
export function otherIn(
  sent: Fields,
  expected: Fields,
  except: readonly string[] = [],
): string | undefined {
  const textOf = (value: unknown) => JSON.stringify(value || '');
  const isOther = (key: string) =>
    !except.includes(key) && textOf(expected[key]) !== textOf(sent[key]);
  const other = Object.keys(expected).find(isOther);
  return other && `${other} is ${sent[other]} in place of ${expected[other]}`;
}
