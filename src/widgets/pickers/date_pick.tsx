// The date pickers of the feature screens. They close before they call back.
import {
  DatePickerWidget,
  type DateTimeCallback,
  type DateTimePickerMode,
  type DateTimePickerTheme,
} from '@/packages/datetime_wheel_picker/date_picker_widget';
import { DateTimeFormatter } from '@/packages/datetime_wheel_picker/date_time_formatter';
import { DateWheelRow } from '@/packages/datetime_wheel_picker/date_wheel_row';
import {
  DateWheels,
  nearest,
  stayNear,
  type Unit,
} from '@/packages/datetime_wheel_picker/date_wheels';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { LogUtil } from '@/utils/log_util';
import { showSheet } from '@/widgets/base/dialog';
import css from './date_pick.module.css';
import { SheetBar } from './sheet_bar';

const earliest = new Date(1900, 0, 1);
const latest = new Date(2100, 11, 31, 23, 59, 59);

const formats: Record<DateTimePickerMode, string> = {
  date: 'yyyy-MM-dd',
  time: 'HH:mm:ss',
  datetime: 'yyyyMMdd HH:mm:ss',
  harvodatetime: 'yyyy-MM-dd',
};

interface HarvoDatePickerOptions {
  mode: DateTimePickerMode;
  theme: DateTimePickerTheme;
  onCancel: () => void;
  onConfirm: DateTimeCallback;
}

export class HarvoDatePicker {
  /** Opens wheels that stand at the present moment. */
  static async showDatePicker(options: HarvoDatePickerOptions): Promise<void> {
    const { mode, theme, onCancel, onConfirm } = options;
    const answer = await showSheet<() => void>((close) => (
      <>
        <h2 hidden>请选择</h2>
        <DatePickerWidget
          mode={mode}
          format={formats[mode]}
          min={earliest}
          max={latest}
          initial={new Date()}
          theme={theme}
          onCancel={() => close(onCancel)}
          onConfirm={(moment, selected) => close(() => onConfirm(moment, selected))}
        />
      </>
    ));
    answer?.();
  }
}

/** Asks for a day, starting at today. */
export function pickDateFormat(callback: (date: Date) => void): Promise<void> {
  return HarvoDatePicker.showDatePicker({
    mode: 'date',
    theme: {
      cancel: <span className={css.green}>取消</span>,
      confirm: <span className={css.green}>确认</span>,
    },
    onCancel: () => LogUtil.get().debug('onCancel'),
    onConfirm: (date) => {
      LogUtil.get().debug(`当前选择了：${dayText(date)}`);
      callback(date);
    },
  });
}

/** Which parts of a moment a date wheel shows. */
export enum DateType {
  YM,
  YMD,
  YMD_HM,
  /** The hours in two halves, "上午" and "下午". */
  YMD_AP_HM,
}

interface CupertinoDatePickerOptions {
  dateType?: DateType;
  minValue?: Date;
  maxValue?: Date;
  title?: string;
  onCancel?: () => void;
}

/** Asks for a date. The callback gets it as its type writes it, and as "2024-03-05 14:05:00.000". */
export async function showCupertinoDatePicker(
  callback: (text: string, moment: string) => void,
  initial: Date,
  {
    dateType = DateType.YMD,
    minValue = new Date(1949, 9, 1),
    maxValue = latest,
    title = '请选择',
    onCancel,
  }: CupertinoDatePickerOptions = {},
): Promise<void> {
  const min = nearest(minValue, earliest, latest);
  const max = nearest(maxValue, earliest, latest);
  const { shown, write } = types[dateType];
  // What has no wheel stays as it was.
  const units: Unit[] =
    dateType === DateType.YMD_AP_HM
      ? ['y', 'M', 'd', 'a', 'h', 'm', 's']
      : ['y', 'M', 'd', 'H', 'm', 's'];
  const wheels = new DateWheels(units, min, max, nearest(initial, min, max), stayNear);
  const answer = await showSheet<() => void>(
    (close) => (
      <>
        <SheetBar
          cancelStyle={WYXStyles.s14_cFF333333}
          onCancel={() => close(onCancel)}
          onConfirm={() => {
            // A wheel may still turn.
            const { moment } = wheels;
            close(() => callback(write(moment), DateTimeFormatter.formatDate(moment, '')));
          }}
        >
          <h2 className={WYXStyles.s14_cFF999999}>{title}</h2>
        </SheetBar>
        <DateWheelRow
          wheels={wheels}
          columns={shown.map((unit) => ({ unit, text: texts[unit] ?? twoDigits }))}
          className={classNames(css.wheels, WYXStyles.s15_cFF222222)}
        />
      </>
    ),
    { className: css.sheet },
  );
  answer?.();
}

const twoDigits = (value: number) => String(value).padStart(2, '0');

const texts: Partial<Record<Unit, (value: number) => string>> = {
  y: (year) => `${year}年`,
  M: (month) => `${month}月`,
  d: (day) => `${day}日`,
  a: (half) => (half ? '下午' : '上午'),
  h: (hour) => twoDigits(hour || 12),
};

const monthText = (date: Date) => `${date.getFullYear()}年${date.getMonth() + 1}月`;
const dayText = (date: Date) => `${monthText(date)}${date.getDate()}日`;
const timeText = (date: Date) => `${date.getHours()}时${date.getMinutes()}分`;
const halfText = (date: Date) => (date.getHours() < 12 ? '上午' : '下午');

const types: Record<DateType, { shown: Unit[]; write: (date: Date) => string }> = {
  [DateType.YM]: { shown: ['y', 'M'], write: monthText },
  [DateType.YMD]: {
    shown: ['y', 'M', 'd'],
    write: (date) => DateTimeFormatter.formatDate(date, 'yyyy-MM-dd'),
  },
  [DateType.YMD_HM]: {
    shown: ['y', 'M', 'd', 'H', 'm'],
    write: (date) => dayText(date) + timeText(date),
  },
  [DateType.YMD_AP_HM]: {
    shown: ['y', 'M', 'd', 'a', 'h', 'm'],
    write: (date) => dayText(date) + halfText(date) + timeText(date),
  },
};
