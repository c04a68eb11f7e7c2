import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DateRangeWidget } from '@/widgets/pickers/date_range_widget';
import { drag } from '../../support/fingers';
import { button, confirmed, heard, openForm, tap } from './picker';

const month = page.getByRole('heading');

beforeEach(async () => {
  vi.setSystemTime(new Date(2024, 4, 31, 10));
  await openForm();
});

test.for<[given: string[], taps: string, range: string[]]>([
  [[], '', ['', '']],
  [['2024-03-05', ''], '', ['', '']],
  [['2024-03-05', '2024-03-20'], '', ['2024-03-05', '2024-03-20']],
  // One day is a range too, and either end may come first.
  [['2024-03-05', '2024-03-20'], '3月10日', ['2024-03-10', '2024-03-10']],
  [['2024-03-05', '2024-03-20'], '3月10日 3月8日', ['2024-03-08', '2024-03-10']],
  [[], '5月10日 5月10日', ['2024-05-10', '2024-05-10']],
  [[], '5月10日 5月20日 5月2日', ['2024-05-02', '2024-05-02']],
  [[], '5月31日 下个月 6月1日', ['2024-05-31', '2024-06-01']],
  [[], '上一年 上个月 4月30日 下一年 4月1日', ['2023-04-30', '2024-04-01']],
])('the days %o and taps on "%s" give %o', async ([given, taps, range]) => {
  DateRangeWidget.show(heard, ...given);
  await tap(...taps.split(' ').filter(Boolean));
  expect(await confirmed()).toEqual(range);
});

test('the range and today are marked', async () => {
  const marked = () =>
    page
      .getByRole('button', { pressed: true })
      .elements()
      .map(({ textContent }) => textContent);
  DateRangeWidget.show(heard, '2024-05-29', '2024-06-02');
  await expect.poll(marked).toEqual(['29', '30', '31', '1', '2']);
  await expect.element(button('5月31日')).toHaveAttribute('aria-current', 'date');
});

test('the months follow the finger and come to rest whole', async () => {
  DateRangeWidget.show(heard, '2024-03-05', '2024-03-20');
  await expect.element(month).toHaveTextContent('2024年3月');
  await drag([
    [300, 350],
    [80, 350],
  ]);
  await expect.element(month).toHaveTextContent('2024年4月');
  await expect.element(button('4月15日')).toBeInViewport({ ratio: 1 });
  await drag([
    [80, 350],
    [300, 350],
  ]);
  await expect.element(month).toHaveTextContent('2024年3月');
});

test('a tap outside changes nothing', async () => {
  DateRangeWidget.show(heard, '2024-03-05', '2024-03-20');
  await tap('3月10日');
  await button('关闭').click({ position: { x: 10, y: 10 } });
  expect(heard).not.toHaveBeenCalled();
});
