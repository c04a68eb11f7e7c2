import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import {
  DatePickerWidget,
  type DateTimePickerMode,
  type DateTimePickerTheme,
} from '@/packages/datetime_wheel_picker/date_picker_widget';
import { DateFormat, DateUtil } from '@/utils/date_util';

const formats: Record<DateTimePickerMode, string> = {
  date: 'yyyy-MM-dd',
  time: 'HH:mm:ss',
  datetime: 'yyyyMMdd HH:mm:ss',
  harvodatetime: 'yyyy-MM-dd HH:mm:ss',
};
const onConfirm = vi.fn<(moment: Date, selected: number[]) => void>();

interface Setting {
  mode: DateTimePickerMode;
  initial: string;
  min?: string;
  max?: string;
  format?: string;
  theme?: DateTimePickerTheme;
}

function open({
  mode,
  initial,
  min,
  max,
  format = formats[mode],
  theme = { confirm: '确认' },
}: Setting) {
  return render(
    <div style={{ width: 375 }}>
      <DatePickerWidget
        mode={mode}
        format={format}
        min={DateUtil.getDateTime(min ?? '1900-01-01')}
        max={DateUtil.getDateTime(max ?? '2100-12-31 23:59:59')}
        initial={DateUtil.getDateTime(initial)}
        theme={theme}
        onCancel={() => {}}
        onConfirm={onConfirm}
      />
    </div>,
  );
}

/** Turns wheels such as "月" to an item such as "02": "月02 日15". */
async function turnTo(turns: string) {
  for (const [, name, item] of turns.matchAll(/(\D+?)(\d+) ?/g)) {
    const wheel = page.getByRole('listbox', { name, exact: true });
    const option = wheel.getByRole('option', { name: item, exact: true });
    const place = Number(option.element().ariaPosInSet) - 1;
    wheel.element().scrollTop = place * 36;
    await expect.element(option).toHaveAttribute('aria-selected', 'true');
  }
}

async function confirmed(): Promise<[moment: string, selected: number[]]> {
  await page.getByRole('button', { name: '确认' }).click();
  const [moment, selected] = onConfirm.mock.lastCall!;
  return [DateUtil.getDateStrByDateTime(moment, DateFormat.NORMAL), selected];
}

test.for<[setting: Setting, turns: string, moment: string]>([
  [{ mode: 'date', initial: '2024-06-05 10:20' }, '', '2024-06-05 00:00:00'],
  // A day at or past the end of its new month starts over.
  [{ mode: 'date', initial: '2024-02-29' }, '年2023', '2023-02-01 00:00:00'],
  [{ mode: 'date', initial: '2023-01-31' }, '月02', '2023-02-01 00:00:00'],
  [{ mode: 'date', initial: '2023-01-28' }, '月02', '2023-02-01 00:00:00'],
  [{ mode: 'date', initial: '2023-01-27' }, '月02', '2023-02-27 00:00:00'],
  [{ mode: 'date', initial: '2024-04-30' }, '月05', '2024-05-30 00:00:00'],
  [{ mode: 'date', initial: '2024-05-31' }, '月07', '2024-07-31 00:00:00'],
  [{ mode: 'date', initial: '1899-05-20' }, '', '1900-05-20 00:00:00'],
  [{ mode: 'date', initial: '2025-01-10', min: '2024-03-15' }, '年2024', '2024-03-15 00:00:00'],
  [
    { mode: 'datetime', initial: '2024-03-20 08:40:10', min: '2024-03-15 10:30:20' },
    '日期20240315',
    '2024-03-15 10:40:10',
  ],
  [
    { mode: 'datetime', initial: '2024-03-14', min: '2024-03-15 10:30:20' },
    '时11 分00',
    '2024-03-15 11:00:20',
  ],
  [{ mode: 'harvodatetime', initial: '2024-05-10 14:25:30' }, '日11', '2024-05-11 00:00:00'],
  [{ mode: 'harvodatetime', initial: '2024-03-31 14:25:30' }, '月04', '2024-04-01 00:00:00'],
  [
    { mode: 'harvodatetime', initial: '2024-03-15 11:40:50', min: '2024-03-15 10:30:20' },
    '时12 时10',
    '2024-03-15 10:30:20',
  ],
  [
    { mode: 'harvodatetime', initial: '2024-05-10 14:25:30', format: 'yyyy-MM-dd' },
    '',
    '2024-05-10 14:25:30',
  ],
])('%o turned to "%s" gives %s', async ([setting, turns, moment]) => {
  await open(setting);
  await turnTo(turns);
  expect((await confirmed())[0]).toBe(moment);
});

test('a tap on a month keeps a day that a shorter month on the way doesn’t have', async () => {
  await open({ mode: 'date', initial: '2023-01-31' });
  const wheel = page.getByRole('listbox', { name: '月', exact: true });
  await wheel.getByRole('option', { name: '03', exact: true }).click();
  await expect.poll(() => wheel.element().scrollTop).toBe(2 * 36);
  expect((await confirmed())[0]).toBe('2023-03-31 00:00:00');
});

test('a time is today’s, and within its bounds whatever their dates', async () => {
  const bounds = { min: '2024-01-01 08:30:00', max: '2020-01-01 18:00:00' };
  await open({ mode: 'time', initial: '2024-06-05 07:45:10', ...bounds });
  expect((await confirmed())[0]).toBe(`${DateUtil.getNowDateStr()} 08:45:10`);
});

test('the callback also hears the place of each value on its wheel', async () => {
  const setting = { initial: '2024-06-05 14:25:30', min: '2024-06-05 10:20:00' };
  const cases: [mode: DateTimePickerMode, selected: number[]][] = [
    ['date', [0, 0, 0]],
    ['time', [4, 25, 30]],
    ['datetime', [4, 25, 30]],
    ['harvodatetime', [0, 0, 0, 4, 25, 30]],
  ];
  for (const [mode, selected] of cases) {
    const { unmount } = await open({ ...setting, mode });
    expect((await confirmed())[1]).toEqual(selected);
    await unmount();
  }
});

test('a button without a text is left out, unless both are', async () => {
  const buttons = async (theme: DateTimePickerTheme) => {
    const { container, unmount } = await open({ mode: 'date', initial: '2024-06-05', theme });
    const texts = [...container.querySelectorAll('button')].map((button) => button.textContent);
    await unmount();
    return texts;
  };
  expect(await buttons({ confirm: '确认' })).toEqual(['确认']);
  expect(await buttons({ cancel: '取消' })).toEqual(['取消']);
  expect(await buttons({})).toEqual(['Cancel', 'Done']);
});
