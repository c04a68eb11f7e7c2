// Keeps secrets and what identifies people out of everything that is logged.

const secrets = /(password|token|issuecode|captchaval)$/i;
/** Numbers of papers, phones, cards and accounts. */
const personal =
  /(identify|identity|certificate|certi|card|account|phone|mobile|tel)(code|no|num|number|val)?$|^(linknumber|contactway)$/i;

const isPrivate = (key: string) => secrets.test(key) || personal.test(key);

/** A value as JSON text without what is private, however deep it lies. */
export const printable = (value: unknown): string =>
  JSON.stringify(value, (key, inner) => (isPrivate(key) ? undefined : inner)) ?? '';

/** An address with what is private in its query and hash masked. */
export const printableAddress = (url: string): string =>
  url.replace(/([?&])(\w+)=[^&#]*/g, (part, start, key) =>
    isPrivate(key) ? `${start}${key}=***` : part,
  );
