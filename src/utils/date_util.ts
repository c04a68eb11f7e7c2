// Dates as the gateway and the screens write them, always in local time.

export enum DateFormat {
  NORMAL = 'yyyy-MM-dd HH:mm:ss',
  YEAR_MONTH_DAY_HOUR_MINUTE_SECOND = NORMAL,
  YEAR_MONTH_DAY_HOUR_MINUTE = 'yyyy-MM-dd HH:mm',
  YEAR_MONTH_DAY = 'yyyy-MM-dd',
  YEAR_MONTH = 'yyyy-MM',
  ZH_DEFAULT = 'yyyy年MM月dd日 HH时mm分ss秒SSS毫秒',
  ZH_NORMAL = 'yyyy年MM月dd日 HH时mm分ss秒',
  ZH_YEAR_MONTH_DAY_HOUR_MINUTE = 'yyyy年MM月dd日 HH时mm分',
  ZH_YEAR_MONTH_DAY = 'yyyy年MM月dd日',
  ZH_YEAR_MONTH = 'yyyy年MM月',
  ZH_MONTH_DAY = 'MM月dd日',
  ZH_MONTH_DAY_HOUR_MINUTE = 'MM月dd日 HH时mm分',
  ZH_HOUR_MINUTE_SECOND = 'HH时mm分ss秒',
  ZH_HOUR_MINUTE = 'HH时mm分',
}

export const minuteMs = 60_000;
export const hourMs = 60 * minuteMs;
export const dayMs = 24 * hourMs;

export class DateUtil {
  static getDateStrByDateTime(date: Date, format: DateFormat): string {
    const parts: Record<string, number> = {
      yyyy: date.getFullYear(),
      MM: date.getMonth() + 1,
      dd: date.getDate(),
      HH: date.getHours(),
      mm: date.getMinutes(),
      ss: date.getSeconds(),
      SSS: date.getMilliseconds(),
    };
    return format.replace(/[a-z]+/gi, (name) => String(parts[name]).padStart(name.length, '0'));
  }

  /** A date text in another form; one of the other script leaves it as it is. */
  static formatDateTime(text: string, format: DateFormat): string {
    return DateUtil.isZHFormat(format) ? text : rewrite(text, format);
  }

  static formatZHDateTime(text: string, format: DateFormat): string {
    return DateUtil.isZHFormat(format) ? rewrite(text, format) : text;
  }

  static convertToZHDateTimeString(text: string): string {
    return rewrite(text, DateFormat.ZH_DEFAULT);
  }

  static isZHFormat(format: DateFormat): boolean {
    return /[月时]/.test(format);
  }

  static getDateStrByMs(ms: number, format: DateFormat): string {
    return DateUtil.getDateStrByDateTime(new Date(ms), format);
  }

  static getNowDateStr(format = DateFormat.YEAR_MONTH_DAY): string {
    return DateUtil.getDateStrByDateTime(new Date(), format);
  }

  static getNowDateMs(): number {
    return Date.now();
  }

  static getDateTimeByMs(ms: number): Date {
    return new Date(ms);
  }

  /** The moment a text names, or the present one when it names none. */
  static getDateTime(text: string | null | undefined): Date {
    return read(text) ?? new Date();
  }

  static getDateMsByTimeStr(text: string | null | undefined): number | null {
    return read(text)?.getTime() ?? null;
  }

  /** The day so many days after a date, or before it, as "2024-03-05". */
  static inDays(days: number, from = new Date()): string {
    const day = new Date(from.getFullYear(), from.getMonth(), from.getDate() + days);
    return DateUtil.getDateStrByDateTime(day, DateFormat.YEAR_MONTH_DAY);
  }

  /** Whole days from one date to another. One that can't be read counts as the present moment. */
  static daysBetween(from: string | null | undefined, to: string | null | undefined): number {
    const [first, last] = [from, to].map((text) => DateUtil.getDateTime(text).getTime());
    return Math.trunc((last! - first!) / dayMs);
  }

  /** The first day of the month-long period that ends today. */
  static toDayReduceOneMonth(): Date {
    const today = new Date();
    const [year, month, day] = [today.getFullYear(), today.getMonth(), today.getDate()];
    // Day 0 is the last day of the month before.
    if (day === new Date(year, month + 1, 0).getDate()) return new Date(year, month, 1);
    const lastBefore = new Date(year, month, 0).getDate();
    return new Date(year, month - 1, Math.min(day + 1, lastBefore));
  }
}

function rewrite(text: string, format: DateFormat): string {
  const date = read(text);
  return date ? DateUtil.getDateStrByDateTime(date, format) : text;
}

/** Reads a date, alone or with a time, in local time unless it names a zone. */
function read(text: string | null | undefined): Date | null {
  const parts =
    /^(\d{4}-\d\d-\d\d)(?:[ T](\d\d:\d\d(?::\d\d(?:\.\d+)?)?) ?(Z|[+-]\d\d:?\d\d)?)?$/i.exec(
      text ?? '',
    );
  if (!parts) return null;
  const [, day, time = '00:00', zone = ''] = parts;
  const date = new Date(`${day}T${time}${zone}`);
  return Number.isNaN(date.getTime()) ? null : date;
}
