import { expect, test } from 'vitest';
import {
  DatePickerI18n,
  type DateTimePickerLocale,
} from '@/packages/datetime_wheel_picker/date_picker_i18n';
import { DateTimeFormatter } from '@/packages/datetime_wheel_picker/date_time_formatter';

test.for([
  [5, 'MM', '05'],
  [5, 'M', '5'],
  [3, 'MMM', 'Mar.'],
  [3, 'MMMM', 'March'],
  [2024, 'yyyy', '2024'],
  [2024, 'yy', '24'],
  [2024, 'y年', '2024'],
  [2, 'E', 'Tue'],
  [2, 'EEEE', 'Tuesday'],
  [7, 'HH时', '07时'],
  [7, 'K', '7'],
  [7, '', '7'],
] as const)('%d written as "%s" reads "%s"', ([value, format, text]) => {
  expect(DateTimeFormatter.formatDateTime(value, format)).toBe(text);
});

test.for([
  ['yyyyMMdd', '20240315'],
  ['MMM d, EEEE', 'Mar. 15, Friday'],
  ['', '2024-03-15 00:00:00.000'],
] as const)('a day written as "%s" reads "%s"', ([format, text]) => {
  expect(DateTimeFormatter.formatDate(new Date(2024, 2, 15), format)).toBe(text);
});

test.for([
  ['yyyy-MM-dd', ['yyyy', 'MM', 'dd'], ['yyyy-MM-dd']],
  ['yyyy/MM/dd', ['yyyy', 'MM', 'dd'], ['yyyy/MM/dd']],
  ['yyyyMMdd HH:mm:ss', ['yyyyMMdd', 'HH', 'mm', 'ss'], ['yyyyMMdd', 'HH', 'mm', 'ss']],
  ['HH:mm', ['HH', 'mm'], ['yyyy-MM-dd', 'HH', 'mm']],
  ['', [], []],
] as const)('"%s" has the parts %j, with a whole date %j', ([format, parts, withWholeDate]) => {
  expect(DateTimeFormatter.splitDateFormat(format)).toEqual(parts);
  expect(DateTimeFormatter.splitDateFormat(format, { mode: 'datetime' })).toEqual(withWholeDate);
});

test('a language without a list of its own has the full names cut, or those in English', () => {
  const { getLocaleMonths, getLocaleWeeks } = DatePickerI18n;
  const first = (list: string[]) => [list.length, list[0]];
  expect(first(getLocaleMonths('zh_cn', false))).toEqual([12, 'Jan.']);
  expect(first(getLocaleWeeks('ar', false))).toEqual([7, 'الأ']);
  expect(first(getLocaleWeeks('es', false))).toEqual([7, 'Lun']);
  expect(first(getLocaleWeeks('ar_eg'))).toEqual([7, 'Monday']);
  expect(first(getLocaleWeeks('bs', false))).toEqual([7, 'Mon']);
  expect(DatePickerI18n.getLocaleDone('xx' as DateTimePickerLocale)).toBe('Done');
});
