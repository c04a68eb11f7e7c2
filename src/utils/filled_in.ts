// Fields that the application fills in follow their source.
//
// What nobody can type is worked out when a request is made, and needs nothing of this. For the rest a
// record remembers, beside its fields, what each was filled in from. That is never sent, but it is kept
// with the user's unsaved entries.
//
// A form brings everything up to date when it has loaded, since a stored record begins with what it has
// then, before each step, and before each save: what is stored outdated would count as the user's own.

import type { SomeFields } from './assign';

/** By field: what was proposed last, or what the gateway was asked. */
type Sources = Record<string, unknown>;

/** Where a record has them, beside its own fields. */
export const sourcesKey = 'filledFrom';

const sourcesOf = (record: object): Sources =>
  (record as { [sourcesKey]?: Sources })[sourcesKey] ?? {};

const remember = (record: object, sources: Sources) =>
  Object.assign(record, { [sourcesKey]: { ...sourcesOf(record), ...sources } });

/** Something else has taken the record's place. */
export const forgetSources = (record: object) => Object.assign(record, { filledFrom: {} });

/**
 * Fills in fields that the user can change too, all of them or none: as long as they hold what was
 * proposed last, or are blank where nothing was. Tells whether they have changed.
 */
export function propose<R extends object, F>(
  record: R,
  values: SomeFields<NoInfer<R>, F>,
): boolean {
  const before = sourcesOf(record);
  const fields = Object.keys(values) as (keyof R & string)[];
  const holds = (source: Sources) =>
    fields.every((field) => (record[field] ?? '') === (source[field] ?? ''));
  const isNews = holds(before) && !holds(values);
  if (isNews) Object.assign(record, values);
  remember(record, values);
  return isNews;
}

/** Remembered of a figure that the user has entered. */
const own = 'own';

/**
 * The same for figures, each by itself. One that the user has entered stays, also when it comes to agree
 * with what is proposed. One that came with a stored record and agrees follows too, but is never emptied.
 */
export function proposeFigures<R extends object, F extends Record<string, number | null>>(
  record: R,
  values: SomeFields<NoInfer<R>, F>,
): void {
  const figures = record as Record<string, unknown>;
  for (const [field, value] of Object.entries(values)) {
    const present = figures[field] ?? null;
    const { [field]: source = present === value ? { stored: value } : null } = sourcesOf(record);
    const isStored = source !== null && typeof source === 'object';
    const follows = present === (isStored ? (source as { stored: unknown }).stored : source);
    const isNews = follows && present !== value && !(isStored && value === null);
    if (isNews) figures[field] = value;
    remember(record, { [field]: isNews ? value : follows ? source : own });
  }
}

/** What a stored record lacks of these figures stays so until the user enters it. */
export function leaveBlank<R extends object>(record: R, fields: (keyof R & string)[]): void {
  const blank = fields.filter((field) => !record[field]);
  remember(record, Object.fromEntries(blank.map((field) => [field, own])));
}

/**
 * Fills in what nobody can type on a phone. What the office has stored stays until something else would be
 * filled in than when the record came.
 */
export function follow<R extends object, F>(record: R, values: SomeFields<NoInfer<R>, F>): void {
  const before = sourcesOf(record);
  for (const [field, value] of Object.entries(values)) {
    const hasChanged = field in before && (before[field] ?? '') !== (value ?? '');
    if (hasChanged || !record[field as keyof R]) Object.assign(record, { [field]: value });
  }
  remember(record, values);
}

/** What was proposed last for a field, whatever the user has made of it. */
export const proposedFor = <R extends object>(record: R, field: keyof R & string): unknown =>
  sourcesOf(record)[field] ?? '';

/**
 * Lets a record that is there already follow these from now on, where it has followed nothing yet. What it
 * has other than these, or lacks, stays.
 */
export const takeAsProposed = <R extends object, F>(
  record: R,
  values: SomeFields<NoInfer<R>, F>,
): object => remember(record, { ...values, ...sourcesOf(record) });

/** Whether the user has left a field as it was proposed last. */
export const isAsProposed = <R extends object>(record: R, field: keyof R & string): boolean =>
  (record[field] ?? '') === proposedFor(record, field);

/** Values, and to whom or what they belonged when they were entered. */
interface Belonging {
  owner: unknown[];
  held: string;
}

/**
 * Empties what belonged to something else, such as the bank of another account. `owner` names the fields
 * that tell whose it is, any one of which may be corrected. What was entered since then stays. Tells whether
 * there was something else.
 */
export function emptyForeign<R extends object>(
  record: R,
  owner: readonly (keyof R & string)[],
  belongings: readonly (keyof R & string)[],
): boolean {
  const valuesOf = (fields: readonly (keyof R)[]) => fields.map((field) => record[field] || null);
  const now = valuesOf(owner);
  if (now.every((value) => value === null)) return false;
  const name = `owner of ${belongings}`;
  const before = sourcesOf(record)[name] as Belonging | undefined;
  const held = JSON.stringify(valuesOf(belongings));
  const isSame = (value: unknown, place: number) => value !== null && value === now[place];
  const isLeft = before?.held === held && before.owner.some(Boolean);
  if (isLeft && before.owner.some(isSame)) return false;
  if (isLeft) {
    const nothing = Object.fromEntries(belongings.map((field) => [field, null]));
    Object.assign(record, nothing);
    remember(record, nothing);
  }
  remember(record, { [name]: { owner: now, held: JSON.stringify(valuesOf(belongings)) } });
  return isLeft;
}

/** A figure as it was entered, and as it was given in another unit last. */
interface Entered {
  value: string | null;
  unit: string | null;
  given: string | null;
}

/** Gives a figure in another unit, always worked out from what was entered: each conversion rounds. */
export function convertEntered<Field extends string>(
  record: { [field in Field]: string | null },
  field: Field,
  [before, unit]: readonly [before: string | null, unit: string | null],
  convert: (value: string | null, from: string | null, to: string | null) => string | null,
): void {
  const last = sourcesOf(record)[field] as Entered | undefined;
  const entered = last?.given === record[field] ? last : { value: record[field], unit: before };
  const given = convert(entered.value, entered.unit, unit);
  record[field] = given;
  remember(record, { [field]: { ...entered, given } });
}

/** A field that the gateway fills in, and what it is asked for that. */
export interface LookUp<R, Field extends keyof R, Question> {
  field: Field & string;
  question: (record: R) => Question;
  /** Null, after a message, when there is no answer. */
  ask: (question: Question) => Promise<R[Field] | null>;
}

/** Takes what stored records have for the answer to what would be asked now. */
export function takeAsAnswered<R extends object, Field extends keyof R, Question>(
  records: R[],
  { field, question }: LookUp<R, Field, Question>,
): void {
  for (const record of records) {
    const isBlank = [record[field] ?? []].flat().length === 0;
    if (isBlank || field in sourcesOf(record)) continue;
    remember(record, { [field]: JSON.stringify(question(record)) });
  }
}

/**
 * Asks the gateway again where the question has changed, once for all records with the same one. Each of
 * them gets its answer, or none does; tells whether all are up to date.
 */
export async function lookUp<R extends object, Field extends keyof R, Question>(
  records: R[],
  { field, question, ask }: LookUp<R, Field, Question>,
): Promise<boolean> {
  const questions = new Map<string, Question>();
  const outdated = new Map<R, string>();
  for (const record of records) {
    const asked = question(record);
    const text = JSON.stringify(asked);
    if (sourcesOf(record)[field] === text) continue;
    questions.set(text, asked);
    outdated.set(record, text);
  }
  const answers = await Promise.all([...questions.values()].map(ask));
  if (answers.includes(null)) return false;
  const texts = [...questions.keys()];
  for (const [record, text] of outdated) {
    Object.assign(record, { [field]: answers[texts.indexOf(text)] });
    remember(record, { [field]: text });
  }
  return true;
}
