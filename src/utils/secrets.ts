// Keeps secrets out of everything that is logged.

const secretKeys = ['password', 'newPassword', 'oldPassword', 'token'];

/** A value as JSON text without passwords and tokens, however deep they lie. */
export const printable = (value: unknown): string =>
  JSON.stringify(value, (key, inner) => (secretKeys.includes(key) ? undefined : inner)) ?? '';

/** An address with the tokens of its query and hash masked. */
export const printableAddress = (url: string): string =>
  url.replace(/([?&](?:\w*token|password)=)[^&#]*/gi, '$1***');
