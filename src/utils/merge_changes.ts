import { sourcesKey } from './filled_in';
import { parseNumber } from './json_analytic';

/** What a form notes for itself, and how a gateway counts the lines of a list. */
const isNote = (name: string) => name === sourcesKey || /^serialno$/i.test(name);

const plainText = (text: string) =>
  text
    .trim()
    .replace(/^(-?\d+)(?:\.0+|(\.\d*[1-9])0+)$/, '$1$2')
    .replace(/^(\d{17})x$/, '$1X')
    .replace(/^(\d{4}-\d\d-\d\d[\d: ]*?)( 00:00:00)?(\.000)?$/, '$1');

function plain(name: string, value: unknown) {
  if (isNote(name) || (Array.isArray(value) && value.length === 0)) return undefined;
  return (typeof value === 'string' ? plainText(value) : value) || undefined;
}

/**
 * Whether they say the same, whatever they were filled in from: what is blank may be null, empty or 0,
 * 2 may be "2.0", a day may have a time, and a time its milliseconds.
 */
export const areSimilar = (a: unknown, b: unknown) =>
  JSON.stringify(a, plain) === JSON.stringify(b, plain);

/** Whether a gateway has kept a number with fewer decimals, of which there are two at least. */
function isRounded(sent: unknown, stored: unknown): boolean {
  if (!/\.\d{3}/.test(String(sent))) return false;
  const [exact, kept] = [sent, stored].map((value) => parseNumber(String(value)));
  if (exact === null || kept === null) return false;
  const decimals = Math.max(2, String(kept).split('.')[1]?.length ?? 0);
  return Math.abs(exact! - kept!) <= 0.5000001 / 10 ** decimals;
}

type Fields = Record<string, unknown>;

const isObject = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

const isRecord = (value: unknown): value is Fields => isObject(value) && !Array.isArray(value);

/** What the gateway has or may have: as it gave it, or as it was sent. */
export interface Version<Form = unknown> {
  form: Form;
  isSent: boolean;
}

/**
 * Whether a gateway may give this as `stored`, if nobody else changes it: it rounds figures, has an order of
 * its own for the lines of a list, and fills in blanks of what was sent.
 */
export function mayBecome({ form, isSent }: Version, stored: unknown): boolean {
  const isPartFrom = (part: unknown, storedPart: unknown) =>
    part === storedPart || mayBecome({ form: part, isSent }, storedPart);
  if (Array.isArray(form) && Array.isArray(stored)) {
    const places = new Set(form.keys());
    return (
      form.length === stored.length &&
      stored.every((line, own) => {
        const isFrom = (place: number) => places.has(place) && isPartFrom(form[place], line);
        const place = isFrom(own) ? own : [...places].find(isFrom);
        return place !== undefined && places.delete(place);
      })
    );
  }
  if (isObject(form) && isObject(stored)) {
    const isFrom = (name: string) => isNote(name) || isPartFrom(form[name], stored[name]);
    return Object.keys(stored).every(isFrom) && Object.keys(form).every(isFrom);
  }
  return (isSent && !form) || plain('', form) === plain('', stored) || isRounded(form, stored);
}

interface Merged<Form> {
  /** What the user has entered, and beside it what is stored. */
  form: Form;
  isEntered: boolean;
  /** Whether others have stored something that the user's form lacks. */
  hasOthers: boolean;
  /** Whether that belongs together with something that the user has entered. */
  isConflict: boolean;
}

/**
 * Brings together what the user has entered and what is stored by now. The first of `versions` is the form as
 * it was opened, the second the form before the first entry, and a third one was sent since.
 *
 * The plain fields of a record belong together: a quantity and its unit, an account and its bank. So do the
 * lines of a list, since nobody can tell which is which.
 */
export function mergeChanges<Form>(mine: Form, stored: Form, versions: Version[]): Merged<Form> {
  if (!isRecord(mine) || !isRecord(stored)) return mergeValue(mine, stored, versions);
  const merged = Object.keys({ ...stored, ...mine }).map((name) => {
    const before = versions.map(({ form, isSent }) => ({ form: Object(form)[name], isSent }));
    return [name, mergeChanges(mine[name], stored[name], before)] as const;
  });
  const parts = merged.filter(([name]) => !isNote(name)).map(([, part]) => part);
  const fields = parts.filter(({ form }) => !isObject(form));
  const isEntered = fields.some((field) => field.isEntered);
  return {
    form: Object.fromEntries(merged.map(([name, { form }]) => [name, form])) as Form,
    isEntered,
    hasOthers: parts.some((part) => part.hasOthers),
    isConflict:
      (isEntered && fields.some((field) => field.hasOthers)) ||
      parts.some((part) => part.isConflict),
  };
}

function mergeValue<Value>(mine: Value, stored: Value, versions: Version[]): Merged<Value> {
  const isEntered = versions.slice(1).some(({ form }) => !areSimilar(form, mine));
  const isSame = areSimilar(mine, stored);
  const hasOthers = !isSame && !versions.some((version) => mayBecome(version, stored));
  const last = versions.at(-1)!;
  const hasArrived = mine && areSimilar(last.form, mine) && mayBecome(last, stored);
  const form = isSame || (isEntered && !hasArrived) ? mine : stored;
  return { form, isEntered, hasOthers, isConflict: isEntered && hasOthers };
}
