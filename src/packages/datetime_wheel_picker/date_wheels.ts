// The moment that a row of wheels shows. When one wheel moves, those that depend on it follow, so the
// moment is always a real one between its bounds.

/**
 * What a wheel counts, by its letter in patterns: `a` is the half of the day and `h` the hour in it.
 * `D` counts whole days across months and years.
 */
export type Unit = 'y' | 'M' | 'd' | 'D' | 'H' | 'a' | 'h' | 'm' | 's';
export type Range = readonly [first: number, last: number];

/** A unit that has to follow a greater one. */
interface Change {
  unit: Unit;
  value: number;
  range: Range;
  rangeChanged: boolean;
  /** The one that the user moved. */
  moved: Unit;
}

export type Follow = (change: Change) => number;

/** It stays, or goes no further than it has to. */
export const stayNear: Follow = ({ value, range }) => clamp(value, range);

/** It stays, unless its new range ends there or before: then it starts over. */
export const startOver: Follow = ({ value, range: [first, last], rangeChanged }) =>
  rangeChanged && value >= last ? first : Math.max(value, first);

export class DateWheels {
  private readonly values: number[] = [];
  private readonly min: number[];
  private readonly max: number[];

  /** The units go from great to small, and each value of `initial` is brought into its range. */
  constructor(
    readonly units: readonly Unit[],
    min: Date,
    max: Date,
    initial: Date,
    private readonly follow: Follow,
  ) {
    this.min = units.map((unit) => read[unit](min));
    this.max = units.map((unit) => read[unit](max));
    for (const unit of units) this.values.push(clamp(read[unit](initial), this.range(unit)));
  }

  value(unit: Unit): number {
    return this.values[this.units.indexOf(unit)] ?? 0;
  }

  /** The values that a unit can have, given those of the greater ones. */
  range(unit: Unit): Range {
    const place = this.units.indexOf(unit);
    const [first, last] = this.fullRange(unit);
    const reached = (bound: number[]) =>
      bound.slice(0, place).every((value, i) => value === this.values[i]);
    return [
      reached(this.min) ? this.min[place] : first,
      reached(this.max) ? this.max[place] : last,
    ];
  }

  move(moved: Unit, value: number): void {
    if (value === this.value(moved)) return;
    const before = this.units.map((unit) => String(this.range(unit)));
    const start = this.units.indexOf(moved);
    this.values[start] = clamp(value, this.range(moved));
    for (let i = start + 1; i < this.units.length; i++) {
      const unit = this.units[i];
      const range = this.range(unit);
      const rangeChanged = String(range) !== before[i];
      this.values[i] = this.follow({ unit, value: this.values[i], range, rangeChanged, moved });
    }
  }

  /** In local time. Without a date it is today's, without a time the beginning of the day. */
  get moment(): Date {
    const moment = this.units.includes('D') ? dayAt(this.value('D')) : new Date();
    if (this.units.includes('y'))
      moment.setFullYear(this.value('y'), this.value('M') - 1, this.value('d'));
    const hours = this.value('H') + this.value('a') * 12 + this.value('h');
    moment.setHours(hours, this.value('m'), this.value('s'), 0);
    return moment;
  }

  private fullRange(unit: Unit): Range {
    if (unit === 'd') return [1, new Date(this.value('y'), this.value('M'), 0).getDate()];
    return fullRanges[unit] ?? [0, 59];
  }
}

const fullRanges: Partial<Record<Unit, Range>> = { M: [1, 12], H: [0, 23], a: [0, 1], h: [0, 11] };

const read: Record<Unit, (date: Date) => number> = {
  y: (date) => date.getFullYear(),
  M: (date) => date.getMonth() + 1,
  d: (date) => date.getDate(),
  // As if in Greenwich, where all days are equally long.
  D: (date) => Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / 86_400_000,
  H: (date) => date.getHours(),
  a: (date) => Math.floor(date.getHours() / 12),
  h: (date) => date.getHours() % 12,
  m: (date) => date.getMinutes(),
  s: (date) => date.getSeconds(),
};

/** The day that `D` counts so far. */
export const dayAt = (count: number): Date => new Date(1970, 0, 1 + count);

export const nearest = (date: Date, min: Date, max: Date): Date =>
  new Date(clamp(date.getTime(), [min.getTime(), max.getTime()]));

const clamp = (value: number, [first, last]: Range) => Math.max(first, Math.min(value, last));
