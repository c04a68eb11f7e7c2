import { expect, test, vi } from 'vitest';
import { DateFormat, DateUtil } from '@/utils/date_util';

const setToday = (text: string) =>
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${text}T12:00`) });

test('dates are written in local time', () => {
  const date = new Date(2024, 4, 7, 8, 9, 1, 23);
  const expected: [DateFormat, string][] = [
    [DateFormat.NORMAL, '2024-05-07 08:09:01'],
    [DateFormat.YEAR_MONTH, '2024-05'],
    [DateFormat.ZH_DEFAULT, '2024年05月07日 08时09分01秒023毫秒'],
    [DateFormat.ZH_MONTH_DAY_HOUR_MINUTE, '05月07日 08时09分'],
  ];
  for (const [format, text] of expected) {
    expect(DateUtil.getDateStrByDateTime(date, format)).toBe(text);
  }
  expect(DateUtil.formatDateTime('2024-05-07 08:09', DateFormat.YEAR_MONTH_DAY)).toBe('2024-05-07');
  expect(DateUtil.formatDateTime('2024-05-07', DateFormat.ZH_MONTH_DAY)).toBe('2024-05-07');
});

test('a text without a zone is local time, and one that is no date is null or now', () => {
  const read = DateUtil.getDateMsByTimeStr;
  expect(read('2024-05-17')).toBe(new Date(2024, 4, 17).getTime());
  expect(read('2024-05-17 08:09:10.123456')).toBe(new Date(2024, 4, 17, 8, 9, 10, 123).getTime());
  for (const zone of ['08:09Z', '16:09+08:00', '16:09:00+0800']) {
    expect(read(`2024-05-17T${zone}`), zone).toBe(Date.UTC(2024, 4, 17, 8, 9));
  }
  setToday('2024-05-17');
  for (const text of [null, '', 'abc', '5', '2024-5', '2024-13-01']) {
    expect(read(text), String(text)).toBeNull();
    expect(DateUtil.getDateTime(text)).toEqual(new Date());
  }
});

test('the month that ends today begins a day after its date a month ago', () => {
  const expected = {
    '2024-03-15': '2024-02-16',
    '2024-03-30': '2024-02-29',
    '2023-03-30': '2023-02-28',
    '2024-03-31': '2024-03-01',
    '2024-02-29': '2024-02-01',
    '2024-01-10': '2023-12-11',
  };
  for (const [today, first] of Object.entries(expected)) {
    setToday(today);
    const date = DateUtil.toDayReduceOneMonth();
    expect(DateUtil.getDateStrByDateTime(date, DateFormat.YEAR_MONTH_DAY), today).toBe(first);
  }
});
