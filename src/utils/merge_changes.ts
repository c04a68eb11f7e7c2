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

/** Who still has the same certificate is nobody else, whatever has been corrected of them. */
const certificateOf = (line: unknown) =>
  isObject(line) ? line.identifynumber || line.identifyNumber : undefined;

/** Who somebody is, and into which account they are paid; names of codes may still arrive. */
const isOfPayee = (name: string) =>
  /(customer|family|insured|appli|payfee)name|identifynumber|account|cardnumber|bank(type(code)?)?$/i.test(
    name,
  );

/**
 * Whether both have changed that, though other fields of it: the account may be of somebody whom the other has
 * replaced.
 */
function areOfTwoPayees(mine: Parts, stored: Parts, own: Parts[], began: Parts): boolean {
  const names = Object.keys(stored).filter(
    (name) => isOfPayee(name) && !isObject(stored[name]) && !areSimilar(mine[name], stored[name]),
  );
  const isAsIn = (form: Parts, name: string) => (version: Parts) =>
    areSimilar(version[name], form[name]);
  return (
    names.some((name) => !own.every(isAsIn(mine, name))) &&
    names.some((name) => ![began, ...own].some(isAsIn(stored, name)))
  );
}

/** Whether two have changed other fields of a line than one another. */
const areApart = (mine: unknown, stored: unknown, versions: unknown[]): boolean =>
  isObject(mine) &&
  isObject(stored) &&
  Object.keys(stored).every((name) => {
    const before = versions.map((version) => (version as Parts)[name]);
    const isUnchanged = (value: unknown) => before.every((other) => areSimilar(other, value));
    return name === sourcesKey || isUnchanged(mine[name]) || isUnchanged(stored[name]);
  });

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
 * same, or there is somebody else by now, the user's. `began` is the form as it was opened, and `own` are the
 * versions of it that the gateway may have got since, with the one before the first entry. All of it is plain
 * data.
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
  if (![mine, ...own].every((version) => haveSameLines(stored, version))) return mine;
  const versions = own as Parts[];
  const opened = isObject(began) ? began : {};
  const areOfOthers =
    areOfTwoPeople(certificateOf(mine), certificateOf(stored)) ||
    areOfTwoPayees(mine, stored, versions, opened);
  // A record of its own tells that there is something new.
  if (areOfOthers) return { ...mine };
  const merge = (name: string) => {
    // The gateway doesn't know what only the phone notes.
    if (!(name in stored) || name === sourcesKey) return mine[name] ?? stored[name];
    return mergeChanges(
      mine[name],
      stored[name],
      versions.map((version) => version[name]),
      opened[name],
    );
  };
  if (!Array.isArray(stored)) {
    const names = Object.keys({ ...stored, ...mine });
    return Object.fromEntries(names.map((name) => [name, merge(name)]));
  }
  const lists = [stored, mine, ...versions].map((list) => Object.values(list));
  /** Who has several plots has a line for each. */
  const isOnlyOne = (certificate: unknown, place: number) =>
    !!certificate &&
    lists.every((list) =>
      list.every((line, own) => (certificateOf(line) === certificate) === (own === place)),
    );
  // A line may be another one by now.
  const isSame = (line: unknown, place: number) => {
    const own = mine[place];
    const before = versions.map((version) => version[place]);
    const isKnown =
      before.every((version) => areSimilar(version, own)) ||
      before.some((version) => hasArrived(version, null, line));
    return isKnown || (isOnlyOne(certificateOf(line), place) && areApart(own, line, before));
  };
  return stored.every(isSame) ? stored.map((_, place) => merge(`${place}`)) : mine;
}
