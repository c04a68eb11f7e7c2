// Fields that the application fills in follow their source.
//
// Beside its fields a record remembers what each was filled in from last. When that changes, the field is
// filled in again, unless the user has entered something else meanwhile:
//
// - `propose` and `proposeFigures` fill in what the user can change too,
// - `follow` what nobody can type on a phone, but the office can have stored otherwise,
// - `lookUp` what the gateway answers.
//
// What nobody can store otherwise is worked out when a request is made, and needs nothing of this.
//
// A stored record comes without these notes: `takeAsProposed` gives it the first ones. They are never sent,
// but kept with the user's unsaved entries.
//
// A form brings everything up to date when it has loaded, since a stored record begins with what it has
// then, before each step, and before each save: what is stored outdated would count as the user's own.

import type { SomeFields } from './assign';

/** By field: what it was filled in with, or what the gateway was asked. */
type Sources = Record<string, unknown>;

/** Where a record has them, beside its own fields. */
export const sourcesKey = 'filledFrom';

const sourcesOf = (record: object): Sources =>
  (record as { [sourcesKey]?: Sources })[sourcesKey] ?? {};

/** What was remembered of a field last; undefined when nothing was. */
export const sourceOf = (record: object, name: string): unknown => sourcesOf(record)[name];

export const remember = (record: object, sources: Sources) =>
  Object.assign(record, { [sourcesKey]: { ...sourcesOf(record), ...sources } });

/** Something else has taken the record's place. */
export const forgetSources = (record: object) => Object.assign(record, { [sourcesKey]: {} });

/** Takes what a stored record has for filled in from these, unless it remembers better. */
export const takeAsProposed = (record: object, sources: Sources) =>
  remember(record, { ...sources, ...sourcesOf(record) });

const areSame = (a: unknown, b: unknown) => (a ?? '') === (b ?? '');

/** Whether a field holds what was proposed last, or is blank where nothing was. */
export const isAsProposed = <R extends object>(record: R, field: keyof R & string): boolean =>
  areSame(record[field], sourceOf(record, field));

/**
 * Fills in fields that the user can change too, all of them or none, as long as they are as proposed. Tells
 * whether they have changed.
 */
export function propose<R extends object, F>(
  record: R,
  values: SomeFields<NoInfer<R>, F>,
): boolean {
  const fields = Object.keys(values) as (keyof R & string)[];
  const follows = fields.every((field) => isAsProposed(record, field));
  remember(record, values);
  const isNews = follows && !fields.every((field) => isAsProposed(record, field));
  if (isNews) Object.assign(record, values);
  return isNews;
}

/** Remembered of a figure that is the user's own, also when it comes to agree with what is proposed. */
export const own = 'own';

/** Remembered of a figure that came with a stored record and agreed: it follows, but is never emptied. */
interface Stored {
  stored: unknown;
}

/** Fills in figures that the user can change too, each by itself. One that the user has entered stays. */
export function proposeFigures<R extends object, F extends Record<string, number | null>>(
  record: R,
  values: SomeFields<NoInfer<R>, F>,
): void {
  const figures = record as Record<string, unknown>;
  for (const [field, value] of Object.entries(values)) {
    const present = figures[field] ?? null;
    const { [field]: source = present === value ? { stored: value } : null } = sourcesOf(record);
    const isStored = source !== null && typeof source === 'object';
    const follows = present === (isStored ? (source as Stored).stored : source);
    const isNews = follows && present !== value && !(isStored && value === null);
    if (isNews) figures[field] = value;
    remember(record, { [field]: isNews ? value : follows ? source : own });
  }
}

/** Fills in what nobody can type: what is blank, and what has changed. The office's own stays until then. */
export function follow<R extends object, F>(record: R, values: SomeFields<NoInfer<R>, F>): void {
  const before = sourcesOf(record);
  for (const [field, value] of Object.entries(values)) {
    const hasChanged = field in before && !areSame(before[field], value);
    if (hasChanged || !record[field as keyof R]) Object.assign(record, { [field]: value });
  }
  remember(record, values);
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
  const answered = records.filter((record) => [record[field] ?? []].flat().length > 0);
  for (const record of answered)
    takeAsProposed(record, { [field]: JSON.stringify(question(record)) });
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
