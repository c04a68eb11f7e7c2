// Reads single values of the gateway's JSON without failing on an unexpected type.

/** A text as it is, a number or truth value in its text form, anything else as the empty text. */
export function safeStr(value: unknown): string {
  if (typeof value === 'string') return value;
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';
}

/** A whole number as it is, anything else as 0, a text of digits too. */
export const safeInt = (value: unknown): number => (Number.isInteger(value) ? Number(value) : 0);

/** A number, also one written as text; anything else as 0. */
export function safeNum(value: unknown): number {
  if (typeof value === 'number') return value;
  return typeof value === 'string' ? (parseNumber(value) ?? 0) : 0;
}

/** A number as people write it, such as "1,200" or with the wide digits of a Chinese keyboard, in plain digits. */
export const inPlainDigits = (text: string): string =>
  text
    .normalize('NFKC')
    .replace(/(?<=\d)[,\s](?=\d{3}(?!\d))/g, '')
    .trim();

/** The number that a text holds; null when it holds none. */
export function parseNumber(text: string): number | null {
  const plain = inPlainDigits(text);
  return /^[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?$/i.test(plain) ? Number(plain) : null;
}
