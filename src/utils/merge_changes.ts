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
    .replace(/^(\d{4}-\d\d-\d\d) 00:00:00$/, '$1');

function plain(name: string, value: unknown) {
  if (isNote(name) || (Array.isArray(value) && value.length === 0)) return undefined;
  return (typeof value === 'string' ? plainText(value) : value) || undefined;
}

/**
 * Whether they say the same, whatever they were filled in from: what is blank may be null, empty or 0,
 * 2 may be "2.0", and a day may have a time.
 */
export const areSimilar = (a: unknown, b: unknown) =>
  JSON.stringify(a, plain) === JSON.stringify(b, plain);

/** Whether a gateway has kept a number with fewer decimals, of which there are two at least. */
function isRounded(sent: unknown, stored: unknown): boolean {
  const [exact, kept] = [sent, stored].map((value) => parseNumber(String(value)));
  if (exact === null || kept === null || !/\.\d{3}/.test(String(sent))) return false;
  const decimals = Math.max(2, String(kept).split('.')[1]?.length ?? 0);
  return Math.abs(exact! - kept!) <= 0.5000001 / 10 ** decimals;
}

type Parts = Record<string, unknown>;

const isObject = (value: unknown): value is Parts => typeof value === 'object' && value !== null;

/** Whether a record tells into which account somebody is paid. */
const isPayee = ({ account, accountcode, accountNum, cardnumber }: Parts) =>
  Boolean(account || accountcode || accountNum || cardnumber);

const certificateOf = ({ identifynumber, identifyNumber }: Parts) =>
  identifynumber || identifyNumber;

/** Whether what one has corrected may belong to somebody whom another has replaced. */
const mayBeOfAnother = (mine: Parts, stored: Parts): boolean =>
  isPayee(mine) || isPayee(stored) || areOfTwoPeople(certificateOf(mine), certificateOf(stored));

/** Of a list that has become longer or shorter, nobody can tell which line is which. */
const haveSameLines = (a: Parts, b: unknown): b is Parts => isObject(b) && a.length === b.length;

/** Whether each part of `stored` was there before, maybe as a blank, or is what comes next. */
function isFrom(
  before: unknown,
  next: unknown,
  stored: unknown,
  isBlank: (value: unknown) => boolean,
): boolean {
  if (isBlank(before) || areSimilar(stored, before) || areSimilar(stored, next)) return true;
  if (isRounded(before, stored)) return true;
  if (!isObject(before) || !isObject(stored) || !haveSameLines(stored, before)) return false;
  const following = haveSameLines(stored, next) ? next : {};
  const isPartFrom = (name: string, part: unknown) =>
    isFrom(before[name], following[name], part, isBlank);
  if (!Array.isArray(stored)) {
    return Object.keys({ ...before, ...stored }).every(
      (name) => isNote(name) || isPartFrom(name, stored[name]),
    );
  }
  // Gateways may give the lines of a list in an order of their own.
  const places = new Set(Object.keys(before));
  return stored.every((line, own) => {
    const place = [`${own}`, ...places].find((name) => places.has(name) && isPartFrom(name, line));
    return place !== undefined && places.delete(place);
  });
}

/** Whether `stored` is what was sent, where the gateway may have filled in blanks, or is sent next. */
export const hasArrived = (sent: unknown, next: unknown, stored: unknown): boolean =>
  isFrom(sent, next, stored, (value) => !value);

/** Whether nobody else has changed anything since a form `began`, but what is sent next, too. */
export const isOwn = (began: unknown, sent: unknown[], next: unknown, stored: unknown): boolean =>
  isFrom(began, next, stored, (value) => value === undefined) ||
  sent.some((save) => hasArrived(save, next, stored));

/**
 * What the user has entered, and beside it what others have stored meanwhile; where both have changed the
 * same, the user's. `began` is the form as it was opened, and `own` are the versions of it that the gateway
 * may have got since, with the one before the first entry. All of it is plain data.
 */
export function mergeChanges(
  mine: unknown,
  stored: unknown,
  own: unknown[],
  began: unknown,
): unknown {
  if ([began, ...own].some((version) => areSimilar(version, stored))) return mine;
  if (own.every((version) => areSimilar(version, mine))) return stored;
  if (!isObject(mine) || !isObject(stored)) return mine;
  if (mayBeOfAnother(mine, stored)) return mine;
  if (![mine, ...own].every((version) => haveSameLines(stored, version))) return mine;
  const versions = own as Parts[];
  const merge = (name: string) => {
    // The gateway doesn't know what only the phone notes.
    if (!(name in stored) || name === sourcesKey) return mine[name] ?? stored[name];
    const former = isObject(began) ? began[name] : undefined;
    return mergeChanges(
      mine[name],
      stored[name],
      versions.map((version) => version[name]),
      former,
    );
  };
  if (!Array.isArray(stored)) {
    const names = Object.keys({ ...stored, ...mine });
    return Object.fromEntries(names.map((name) => [name, merge(name)]));
  }
  // A line may be another one by now.
  const isKnown = (line: unknown, place: string) =>
    versions.every((version) => areSimilar(version[place], mine[place])) ||
    versions.some((version) => hasArrived(version[place], null, line));
  const areKnown = stored.every((line, place) => isKnown(line, `${place}`));
  return areKnown ? stored.map((_, place) => merge(`${place}`)) : mine;
}
