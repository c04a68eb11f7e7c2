// Gateways write the same value in different ways. Their answers are read as if all of them wrote like this:
// dates as "2024-05-17" and "2024-05-17 08:09:10", in local time; numbers in texts without an exponent; and
// texts without the blanks that fill a column of fixed width.
import type { Json } from '@/platform/http';
import { DateFormat, DateUtil } from '@/utils/date_util';

const date =
  /^(\d{4})[-/](\d\d?)[-/](\d\d?)(?:[ T](\d\d:\d\d(?::\d\d)?)(?:\.\d+)? ?(Z|[+-]\d\d:?\d\d)?)?$/;

/** Whether a key is a date's: a plot may well be called "2026-5-7". */
const isDated = (key: string) => /date|time|period|birth/i.test(key);

/**
 * As databases and servers write numbers: a code such as "3E7" or "12E-3" is none. Of a longer one, such as an
 * account, digits may be missing, which nobody would notice any more.
 */
const scientific = /^(-?\d(\.\d+E[+-]?|E\+)\d|0E-\d+)$/;

const inDigits = new Intl.NumberFormat('en', { useGrouping: false, maximumFractionDigits: 20 });

/** Whether a date has its hour beside it, as "startdate" has "starthour", and so is a day. */
const isDay = (key: string, record: Json): boolean =>
  /date$/i.test(key) && key.replace('date', 'hour').replace('Date', 'Hour') in record;

function plainText(text: string, key: string, record: Json): string {
  const plain = text.endsWith(' ') ? text.trimEnd() : text;
  if (scientific.test(plain)) return inDigits.format(Number(plain));
  const parts = date.exec(plain);
  if (!parts || !isDated(key)) return plain;
  const [, year, month, dayOfMonth, time, zone] = parts;
  const day = [year, month!.padStart(2, '0'), dayOfMonth!.padStart(2, '0')].join('-');
  if (!time) return day;
  const moment = `${day} ${time}`;
  const local = zone ? DateUtil.formatDateTime(moment + zone, DateFormat.NORMAL) : moment;
  return isDay(key, record) ? local.replace(/ 00:00(:00)?$/, '') : local;
}

/** Writes an answer anew, in its place. */
export function plainAnswer(answer: Json): Json {
  if (typeof answer !== 'object' || answer === null) return answer;
  for (const key of Object.keys(answer)) {
    const value = answer[key];
    if (typeof value === 'string') answer[key] = plainText(value, key, answer);
    else plainAnswer(value);
  }
  return answer;
}
