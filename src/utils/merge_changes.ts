import { sourcesKey } from './filled_in';

function plain(name: string, value: unknown) {
  if (name === sourcesKey) return undefined;
  return (typeof value === 'string' ? value.replace(/^(-?\d+)\.0+$/, '$1') : value) || undefined;
}

/**
 * Whether they say the same, whatever they were filled in from: what is blank may be null, an empty text or 0,
 * and 2 may be "2.0".
 */
export const areSimilar = (a: unknown, b: unknown) =>
  JSON.stringify(a, plain) === JSON.stringify(b, plain);

type Parts = Record<string, unknown>;

const isObject = (value: unknown): value is Parts => typeof value === 'object' && value !== null;

/** Of a list that has become longer or shorter, nobody can tell which line is which. */
const haveSameLines = (a: Parts, b: unknown) => isObject(b) && a.length === b.length;

/**
 * Whether `stored` comes from what this phone has sent, or says what it sends next. Blanks may have been
 * filled in, but not by the gateway those that it had `before`.
 */
export function isFrom(sent: unknown, next: unknown, stored: unknown, before?: unknown): boolean {
  const wasBlank = before !== undefined && !before;
  if (areSimilar(stored, sent) || areSimilar(stored, next) || !(sent || wasBlank)) return true;
  if (!isObject(sent) || !isObject(stored) || !haveSameLines(stored, sent)) return false;
  const others = [next, before].map((other) => (haveSameLines(stored, other) ? other : undefined));
  const [following, former] = others as (Parts | undefined)[];
  return Object.keys({ ...sent, ...stored }).every((name) =>
    isFrom(sent[name], following?.[name], stored[name], former?.[name]),
  );
}

/** A form as it was opened, and what has been sent of it since without an answer. */
export interface Versions {
  began: unknown;
  sent: unknown[];
  /** Whether the gateway had nothing of it: then the first save completes it there. */
  isNew: boolean;
}

/** Whether `stored` has nothing but what this phone knows of, has sent, or sends next. */
export const isOwn = ({ began, sent, isNew }: Versions, next: unknown, stored: unknown): boolean =>
  isFrom(began, next, stored, began) ||
  sent.some((save) => isFrom(save, next, stored, isNew ? undefined : began));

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
    versions.some((version) => isFrom(version[place], undefined, line));
  const areKnown = stored.every((line, place) => isKnown(line, `${place}`));
  return areKnown ? stored.map((_, place) => merge(`${place}`)) : mine;
}
