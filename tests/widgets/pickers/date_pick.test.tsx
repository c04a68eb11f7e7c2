import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { DateUtil } from '@/utils/date_util';
import { CupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { DateType } from '@/widgets/pickers/date_pick';
import { turn, underBand } from '../../packages/datetime_wheel_picker/turn';
import { openMainPage } from '../../support/screens';

const wheel = (name: string) => page.getByRole('listbox', { name, exact: true });
const chosen = (name: string) => wheel(name).getByRole('option', { selected: true });
const tap = (name: string) => page.getByRole('button', { name, exact: true }).click();
const sheetIsOpen = () => navigator.top?.topOverlay !== undefined;

let openAtCallback: boolean[] = [];
const callback = vi.fn<(...results: unknown[]) => void>(() => openAtCallback.push(sheetIsOpen()));

beforeEach(async () => {
  vi.setSystemTime(new Date(2024, 5, 5, 10, 20));
  openAtCallback = [];
  await openMainPage();
});

test('a day is chosen by turning the wheels, from today on', async () => {
  CupertinoPick.pickDateFormat(callback);
  await turn(wheel('日'), 80);
  await expect.element(chosen('日')).toHaveTextContent('03');
  await turn(wheel('年'), -80);
  await expect.element(chosen('年')).toHaveTextContent('2026');
  await tap('确认');
  expect(callback).toHaveBeenCalledExactlyOnceWith(new Date(2026, 5, 3));
  expect(openAtCallback).toEqual([false]);
});

test('confirmed while a wheel still turns, the day is the one under the band', async () => {
  CupertinoPick.pickDateFormat(callback);
  const seen: string[] = [];
  const look = () => seen.push(underBand(wheel('年')).textContent);
  await turn(wheel('年'), -170, { swift: true });
  page.getByRole('button', { name: '确认' }).element().addEventListener('click', look);
  await tap('确认');
  const [date] = callback.mock.lastCall as [Date];
  expect([String(date.getFullYear())]).toEqual(seen);
  expect(date.getFullYear()).toBeGreaterThan(2024);
});

test('what closes the sheet otherwise reports no date', async () => {
  const onCancel = vi.fn(() => expect(sheetIsOpen()).toBe(false));
  for (const close of [() => tap('取消'), async () => history.back()]) {
    CupertinoPick.showCupertinoDatePicker(callback, new Date(), { onCancel, title: '保险起期' });
    await expect.element(page.getByRole('heading', { name: '保险起期' })).toBeVisible();
    await close();
    await expect.poll(sheetIsOpen).toBe(false);
  }
  expect(onCancel).toHaveBeenCalledOnce();
  expect(callback).not.toHaveBeenCalled();
});

test.for<[type: DateType | undefined, initial: string, text: string, moment: string]>([
  [undefined, '2024-03-05 14:05:09', '2024-03-05', '2024-03-05 14:05:09.000'],
  [DateType.YM, '2024-03-05', '2024年3月', '2024-03-05 00:00:00.000'],
  [DateType.YMD_HM, '2024-03-05 09:30', '2024年3月5日9时30分', '2024-03-05 09:30:00.000'],
  [DateType.YMD_AP_HM, '2024-03-05 09:30', '2024年3月5日上午9时30分', '2024-03-05 09:30:00.000'],
  [DateType.YMD_AP_HM, '2024-03-05 14:05', '2024年3月5日下午14时5分', '2024-03-05 14:05:00.000'],
  [undefined, '1949-03-05', '1949-10-01', '1949-10-01 00:00:00.000'],
])('type %s reports %s as %s and %s', async ([dateType, initial, text, moment]) => {
  CupertinoPick.showCupertinoDatePicker(callback, DateUtil.getDateTime(initial), { dateType });
  await tap('确定');
  expect(callback).toHaveBeenCalledExactlyOnceWith(text, moment);
  expect(openAtCallback).toEqual([false]);
});

test('the wheels end at the bounds, and a day too many becomes the last one', async () => {
  const bounds = { minValue: new Date(2024, 1, 10), maxValue: new Date(2024, 4, 20, 18) };
  CupertinoPick.showCupertinoDatePicker(callback, new Date(2024, 2, 31, 20), bounds);
  const items = (name: string) =>
    wheel(name)
      .getByRole('option')
      .elements()
      .map((item) => item.textContent);
  await expect.poll(() => items('年')).toEqual(['2024年']);
  expect(items('月')).toEqual(['2月', '3月', '4月', '5月']);
  await turn(wheel('月'), 50);
  await expect.element(chosen('月')).toHaveTextContent('2月');
  await expect.element(chosen('日')).toHaveTextContent('29日');
  expect(items('日')[0]).toBe('10日');
  await turn(wheel('月'), -150);
  await tap('确定');
  expect(callback).toHaveBeenCalledExactlyOnceWith('2024-05-20', '2024-05-20 18:00:00.000');
});
