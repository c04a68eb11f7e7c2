// The one way to declare a record of the gateway: a table of its JSON keys in writing order.
import type { Json } from '@/platform/http';
import type { SomeFields } from '@/utils/assign';
import { parseNumber, safeInt, safeNum, safeStr } from '@/utils/json_analytic';

/** How one value of a record is read from JSON and written back. */
export class Kind<T> {
  /** Key in JSON when it differs from the field's name; the reader may use another than the writer. */
  readKey?: string;
  writeKey?: string;
  /** A second key that is read when the first one holds nothing. */
  otherKey?: string;
  /** Whether the empty text counts as absent. */
  skipsEmpty = false;
  /** Whether an absent value is left out of the JSON instead of written as null. */
  optional = false;
  /** Whether the value is never written. */
  isUnwritten = false;
  /** Whether the writer is asked for the value even where the record holds none. */
  isFixed = false;
  /** Makes the value of an absent key. */
  make?: () => T | null;
  /** Makes records again of what is left of them in a plain copy. */
  revive = (value: T): T => value;

  constructor(
    readonly read: (value: unknown) => T | null,
    readonly write: (value: T) => unknown = (value) => value,
    /** Whether a value means something of the kind; asked by `strict`. */
    readonly accepts: (value: unknown) => boolean = () => true,
  ) {}

  /** Read from `name` where the usual key holds nothing. */
  or(name: string): Kind<T> {
    return this.with({ otherKey: name });
  }

  /** Read from `name` where the usual key holds nothing or the empty text. */
  orIfEmpty(name: string): Kind<T> {
    return this.with({ otherKey: name, skipsEmpty: true });
  }

  /** Read from and written under `name` instead of the field's name. */
  as(name: string): Kind<T> {
    return this.with({ readKey: name, writeKey: name });
  }

  /** Read from `name`, written under the field's name. */
  from(name: string): Kind<T> {
    return this.with({ readKey: name });
  }

  /** Null when absent, and then left out of the JSON. */
  whenPresent(): Kind<T> {
    return this.with({ optional: true });
  }

  /** What an absent key gives: a value, or a function that makes a new one for each record. */
  whenAbsent(value: T | null | (() => T)): Kind<T> {
    return this.with({ make: value instanceof Function ? value : () => value });
  }

  /** What an absent key and an empty text give. */
  whenEmpty(value: T): Kind<T> {
    return this.with({ make: () => value, skipsEmpty: true });
  }

  /** Read, but never written. */
  readOnly(): Kind<T> {
    return this.with({ isUnwritten: true });
  }

  private with(change: Partial<Kind<T>>): Kind<T> {
    return Object.assign(new Kind(this.read, this.write), this, change);
  }
}

const isPlain = (value: unknown) => ['string', 'number', 'boolean'].includes(typeof value);

const numberIn = (value: unknown) => (typeof value === 'string' ? parseNumber(value) : value);

/** Any value as text: a number or truth value in its text form, anything else as the empty text. */
export const text = new Kind<string>(safeStr, undefined, isPlain);

/** A number, also one written as text; anything else is 0. */
export const number = new Kind<number>(
  safeNum,
  undefined,
  (value) => typeof numberIn(value) === 'number',
);

/** A whole number, also one written as text; anything else is 0. */
export const integer = new Kind<number>(
  (value) => safeInt(numberIn(value)),
  undefined,
  (value) => Number.isInteger(numberIn(value)),
);

/**
 * A number that the record holds as text, the way a user types it. An absent one is written as 0, a
 * text that is no number as `unreadable`.
 */
export const typedNumber = (unreadable: number | null): Kind<string> => {
  const kind = new Kind<string>(safeStr, (value: string | null) =>
    value === null ? 0 : (parseNumber(value) ?? unreadable),
  );
  kind.isFixed = true;
  return kind;
};

/** True only for JSON's own true. */
export const truth = new Kind<boolean>(
  (value) => value === true,
  undefined,
  (value) => typeof value === 'boolean',
);

/** Any value as it came. */
export const anything = new Kind<unknown>((value) => value ?? null);

/** A value that every written record carries, or what gives it then; the record itself holds none. */
export const fixed = (value: unknown): Kind<null> => {
  const kind = new Kind<null>(
    () => null,
    () => (value instanceof Function ? value() : value),
  );
  kind.isFixed = true;
  return kind;
};

/** Null when absent; a value that means nothing of the kind fails the reading. */
export function strict<T>(kind: Kind<T>): Kind<T> {
  const result = new Kind<T>(
    (value) => {
      if (value === undefined || value === null) return null;
      if (kind.accepts(value)) return kind.read(value);
      // There is none, such as an amount that comes as text.
      if (value === '') return null;
      throw new TypeError(`Unexpected ${typeof value} in a record`);
    },
    kind.write,
    kind.accepts,
  );
  result.revive = kind.revive;
  return result;
}

interface RecordType<R> {
  new (): R;
  fromJson(json: unknown): R;
  revive(copy: unknown): R;
}

/** The entries of a list in JSON that no record reads; anything else has none. */
export const entriesOf = (value: Json): Json[] => (Array.isArray(value) ? value : []);

/**
 * A list of plain values or of records, which are given by a function, since a record may contain
 * itself. Anything else is an empty list.
 */
export function listOf<T>(item: Kind<T>): Kind<T[]>;
export function listOf<R extends { toJson(): object }>(item: () => new () => R): Kind<R[]>;
export function listOf(
  item: Kind<unknown> | (() => new () => { toJson(): object }),
): Kind<unknown[]> {
  const read = item instanceof Kind ? item.read : recordReader(item);
  const write =
    item instanceof Kind
      ? item.write
      : (value: unknown) => (value as { toJson(): object }).toJson();
  const kind = new Kind<unknown[]>(
    (value) => entriesOf(value).map(read),
    (value) => value.map((entry) => (entry === null ? null : write(entry))),
    (value) => Array.isArray(value) && (item instanceof Kind || value.every(isObject)),
  );
  kind.revive = (copies) => copies.map(item instanceof Kind ? item.revive : reviver(item));
  return kind;
}

/** A record inside a record; null when absent. */
export function recordOf<R extends { toJson(): object }>(type: () => new () => R): Kind<R> {
  const kind = new Kind<R>(
    (value) => (isObject(value) ? recordReader(type)(value) : null),
    (value) => value.toJson(),
    isObject,
  );
  kind.revive = reviver(type);
  return kind;
}

/** A record that may also come as the first of a list; an empty list gives an empty record. */
export function firstOf<R extends { toJson(): object }>(type: () => new () => R): Kind<R> {
  const { read, write, accepts, revive } = recordOf(type);
  const first = (value: unknown) => (Array.isArray(value) ? (value[0] ?? {}) : value);
  const kind = new Kind<R>(
    (value) => read(first(value)),
    write,
    (value) => accepts(first(value)),
  );
  kind.revive = revive;
  return kind;
}

const recordReader =
  <R>(type: () => new () => R) =>
  (value: unknown): R =>
    (type() as RecordType<R>).fromJson(value);

const reviver =
  <R>(type: () => new () => R) =>
  (copy: unknown): R =>
    (type() as RecordType<R>).revive(copy);

const isObject = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

// biome-ignore lint/suspicious/noExplicitAny: a table holds kinds of every type
type Table = Record<string, Kind<any>>;
type Fields<T> = { -readonly [K in keyof T]: T[K] extends Kind<infer V> ? V | null : never };
/** Those that aren't the same in every record. */
type OpenFields<T> = Omit<
  Fields<T>,
  { [K in keyof T]: T[K] extends Kind<null> ? K : never }[keyof T]
>;
export interface JsonObject<Field = string> {
  /** The record as a JSON object, its keys in the table's order. */
  toJson(): Record<string, unknown>;
  /** Only these fields, in this order: for a request that takes a part of the record. */
  toJsonOf(fields: readonly Field[]): Record<string, unknown>;
}

/**
 * The base class of a record with the given fields. A record made without JSON holds null in every
 * field; `fromJson` takes anything, and reads what isn't an object as an empty one.
 */
export function JsonRecord<const T extends Table>(table: T) {
  const names = Object.keys(table);

  class Base {
    constructor() {
      for (const name of names) (this as Record<string, unknown>)[name] = null;
    }

    static with<R extends object>(this: new () => R, fields: Partial<R>): R {
      return Object.assign(new this(), fields);
    }

    static pickFrom<R>(this: new () => R, source: Record<string, unknown>): R {
      const record = new this() as Record<string, unknown>;
      for (const name of names) record[name] = source[name] ?? null;
      return record as R;
    }

    static fromJson<R>(this: new () => R, json: unknown): R {
      const record = new this() as Record<string, unknown>;
      const source = (isObject(json) ? json : {}) as Record<string, unknown>;
      for (const name of names) record[name] = readField(source, table[name], name);
      return record as R;
    }

    static fromJsonWith<R>(this: new () => R, json: unknown, keys: Record<string, string>): R {
      const record = new this() as Record<string, unknown>;
      const source = (isObject(json) ? json : {}) as Record<string, unknown>;
      for (const [name, key] of Object.entries(keys)) {
        record[name] = readField(source, table[name].as(key), name);
      }
      return record as R;
    }

    static revive<R extends object>(this: new () => R, copy: unknown): R {
      const record = Object.assign(new this(), copy) as Record<string, unknown>;
      for (const name of names) {
        if (isObject(record[name]) || Array.isArray(record[name])) {
          record[name] = table[name].revive(record[name]);
        }
      }
      return record as R;
    }

    toJson(): Record<string, unknown> {
      return this.toJsonOf(names);
    }

    toJsonOf(fields: readonly string[]): Record<string, unknown> {
      const json: Record<string, unknown> = {};
      for (const name of fields) {
        const kind = table[name];
        const value = (this as Record<string, unknown>)[name] ?? null;
        if (kind.isUnwritten || (value === null && kind.optional)) continue;
        json[kind.writeKey ?? name] = value === null && !kind.isFixed ? null : kind.write(value);
      }
      return json;
    }

    /** Lets `JSON.stringify` write a record under its JSON keys. */
    toJSON() {
      return this.toJson();
    }
  }

  return Base as unknown as {
    new (): Fields<T> & JsonObject<keyof T>;
    /** A new record with these fields set. */
    with<R, F>(this: new () => R, fields: SomeFields<NoInfer<R>, F>): R;
    /**
     * A new record with its fields from an object that has them all, and may have more. So nothing gets
     * lost between a form and its request: the compiler tells what is missing.
     */
    pickFrom<R>(this: new () => R, source: OpenFields<T>): R;
    fromJson<R>(this: new () => R, json: unknown): R;
    /**
     * Reads a reply that has the same values under other keys. `keys` tells the key of each field
     * that it has; the others stay as in a new record.
     */
    fromJsonWith<R>(this: new () => R, json: unknown, keys: { [K in keyof T]?: string }): R;
    /**
     * The record of which `structuredClone` made this plain copy. Unlike the gateway's JSON, such a copy
     * has every field, under its own name.
     */
    revive<R extends object>(this: new () => R, copy: unknown): R;
  };
}

function readField(source: Record<string, unknown>, kind: Kind<unknown>, name: string): unknown {
  let value = source[kind.readKey ?? name] ?? null;
  if (kind.otherKey && isEmpty(value, kind)) value = source[kind.otherKey] ?? null;
  if (kind.make && isEmpty(value, kind)) return kind.make();
  if (value === null && kind.optional) return null;
  return kind.read(value) ?? kind.make?.() ?? null;
}

const isEmpty = (value: unknown, kind: Kind<unknown>) =>
  value === null || (kind.skipsEmpty && kind.read(value) === '');
