import { sourcesKey } from './filled_in';
import { parseNumber } from './json_analytic';
import { areOfTwoPeople } from './two_people';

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

type Parts = Record<string, unknown>;

const isObject = (value: unknown): value is Parts => typeof value === 'object' && value !== null;

/** Plain data that the gateway has or may have: as it gave it, or as it was sent. */
export interface Version {
  form: unknown;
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

/** Whether a record tells into which account somebody is paid. */
const isPayee = ({ account, accountcode, accountNum, cardnumber }: Parts) =>
  Boolean(account || accountcode || accountNum || cardnumber);

const certificateOf = ({ identifynumber, identifyNumber }: Parts) =>
  identifynumber || identifyNumber;

/** Whether what one has corrected may belong to somebody whom another has replaced. */
const mayBeOfAnother = (mine: Parts, stored: Parts): boolean =>
  isPayee(mine) || isPayee(stored) || areOfTwoPeople(certificateOf(mine), certificateOf(stored));

interface Merged {
  /** What the user has entered, and beside it what is stored. */
  form: unknown;
  /** Whether others have stored something that the user's form lacks. */
  hasOthers: boolean;
  /** Whether they have changed the same as the user, so that the two don't fit together. */
  isConflict: boolean;
}

/**
 * Brings together what the user has entered and what is stored by now. The first of `versions` is the form as
 * it was opened, the others are the form before the first entry and all that was sent since. Lists count as a
 * whole: nobody can tell which line is which.
 */
export function mergeChanges(mine: unknown, stored: unknown, versions: Version[]): Merged {
  const source = versions.find((version) => mayBecome(version, stored));
  const isAsKnown = source && areSimilar(source.form, stored);
  if (isAsKnown) return { form: mine, hasOthers: false, isConflict: false };
  // From here on the gateway or somebody else has added something.
  const hasOthers = !source && !areSimilar(mine, stored);
  const hasArrived = source?.isSent && areSimilar(source.form, mine);
  const isUntouched = versions.slice(1).every(({ form }) => areSimilar(form, mine));
  if (hasArrived || isUntouched) return { form: stored, hasOthers, isConflict: false };
  const areRecords = isObject(mine) && isObject(stored) && !Array.isArray(stored);
  if (!areRecords || (hasOthers && mayBeOfAnother(mine, stored))) {
    return { form: mine, hasOthers, isConflict: hasOthers };
  }
  const names = Object.keys({ ...stored, ...mine });
  const partsOf = (name: string) =>
    versions.map(({ form, isSent }) => ({ form: (form as Parts | null)?.[name], isSent }));
  const parts = names.map((name) => mergeChanges(mine[name], stored[name], partsOf(name)));
  return {
    form: Object.fromEntries(names.map((name, place) => [name, parts[place]!.form])),
    hasOthers: hasOthers && parts.some((part) => part.hasOthers),
    isConflict: hasOthers && parts.some((part) => part.isConflict),
  };
}
