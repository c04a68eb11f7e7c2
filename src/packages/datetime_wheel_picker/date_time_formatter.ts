// The texts on the wheels, written after patterns such as "yyyy-MM-dd".
import { DatePickerI18n } from './date_picker_i18n';
import type { DateTimePickerMode } from './date_picker_widget';

const number = (letter: string) => (text: string, value: number) => {
  if (text.includes(letter + letter))
    return text.replaceAll(letter + letter, String(value).padStart(2, '0'));
  return text.includes(letter) ? text.replaceAll(letter, String(value)) : String(value);
};

/** What each letter of a pattern becomes, in this order. */
const rules: Record<string, (text: string, value: number) => string> = {
  y: (text, value) => {
    if (text.includes('yyyy')) return text.replaceAll('yyyy', String(value));
    return text.includes('yy') ? text.replaceAll('yy', String(value).slice(-2)) : String(value);
  },
  M: (text, value) => {
    const name = /MMMM?/.exec(text)?.[0];
    if (!name) return number('M')(text, value);
    const full = name === 'MMMM';
    return text.replaceAll(name, DatePickerI18n.getLocaleMonths('en_us', full)[value - 1]);
  },
  d: number('d'),
  E: (text, value) => {
    const full = text.includes('EEEE');
    const name = DatePickerI18n.getLocaleWeeks('en_us', full)[value - 1];
    return text.replaceAll(full ? 'EEEE' : /E+/g, name);
  },
  H: number('H'),
  m: number('m'),
  s: number('s'),
};

/** The pattern with its letters replaced; nothing when there is none of them. */
function write(format: string, valueFor: (letter: string) => number | undefined) {
  let text = format;
  for (const [letter, rule] of Object.entries(rules)) {
    const value = valueFor(letter);
    if (value !== undefined && format.includes(letter)) text = rule(text, value);
  }
  return text === format ? undefined : text;
}

export class DateTimeFormatter {
  /** The parts of a pattern that get a wheel each; with `datetime` the date is one of them. */
  static splitDateFormat(format: string, { mode }: { mode?: DateTimePickerMode } = {}): string[] {
    const pieces = format.split(/[|,\-./_: ]+/).filter(Boolean);
    if (mode !== 'datetime' || !format) return pieces;
    let date = '';
    let end = 0;
    const times: string[] = [];
    for (const piece of pieces) {
      const start = format.indexOf(piece);
      if (DateTimeFormatter.isDayFormat(piece)) date += format.slice(end, start) + piece;
      else if (DateTimeFormatter.isTimeFormat(piece)) times.push(piece);
      end = start + piece.length;
    }
    return [date || 'yyyy-MM-dd', ...times];
  }

  static isDayFormat(part: string): boolean {
    return /[yMdE]/.test(part);
  }

  static isTimeFormat(part: string): boolean {
    return /[Hms]/.test(part);
  }

  /** One value of a wheel. */
  static formatDateTime(value: number, format: string): string {
    return write(format, () => value) ?? String(value);
  }

  /** A whole day; without a pattern the whole moment, such as 2024-03-15 00:00:00.000. */
  static formatDate(date: Date, format: string): string {
    const values: Record<string, number> = {
      y: date.getFullYear(),
      M: date.getMonth() + 1,
      d: date.getDate(),
      E: date.getDay() || 7,
    };
    const inLocalTime = new Date(date.getTime() - date.getTimezoneOffset() * 60_000);
    return (
      write(format, (letter) => values[letter]) ??
      inLocalTime.toISOString().replace('T', ' ').slice(0, -1)
    );
  }
}
