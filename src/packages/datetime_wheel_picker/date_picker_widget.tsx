// Wheels for a date, a time or both, under a bar with the two buttons.
import { type ReactNode, useState } from 'react';
import { DatePickerI18n } from './date_picker_i18n';
import css from './date_picker_widget.module.css';
import { DateTimeFormatter } from './date_time_formatter';
import { type DateColumn, DateWheelRow } from './date_wheel_row';
import {
  DateWheels,
  dayAt,
  type Follow,
  nearest,
  startOver,
  stayNear,
  type Unit,
} from './date_wheels';

/** `datetime` has one wheel for the whole date, `harvodatetime` one for each part of it. */
export type DateTimePickerMode = 'date' | 'time' | 'datetime' | 'harvodatetime';

/** What the buttons show. Where one of them has nothing to show, there is only the other. */
export interface DateTimePickerTheme {
  cancel?: ReactNode;
  confirm?: ReactNode;
}

/** Hears the moment, and for each wheel which of its items was chosen. */
export type DateTimeCallback = (moment: Date, selected: number[]) => void;

interface DatePickerProps {
  mode: DateTimePickerMode;
  /** The pattern whose parts get a wheel each. */
  format: string;
  min: Date;
  max: Date;
  initial: Date;
  theme: DateTimePickerTheme;
  onCancel: () => void;
  onConfirm: DateTimeCallback;
}

const startTimeOver: Follow = (change) => {
  if (change.unit === 'M' || change.unit === 'd') return startOver(change);
  const dateMoved = DateTimeFormatter.isDayFormat(change.moved);
  return dateMoved || change.rangeChanged ? change.range[0] : change.value;
};

const modes: Record<DateTimePickerMode, { units: Unit[]; follow: Follow }> = {
  date: { units: ['y', 'M', 'd'], follow: startOver },
  time: { units: ['H', 'm', 's'], follow: stayNear },
  datetime: { units: ['D', 'H', 'm', 's'], follow: stayNear },
  harvodatetime: { units: ['y', 'M', 'd', 'H', 'm', 's'], follow: startTimeOver },
};

export function DatePickerWidget(props: DatePickerProps) {
  const { theme, onCancel, onConfirm } = props;
  const [wheels] = useState(() => createWheels(props));
  const [columns] = useState(() => createColumns(props));

  const confirm = () => {
    const counted = wheels.units.filter((unit) => unit !== 'D');
    onConfirm(
      wheels.moment,
      counted.map((unit) => wheels.value(unit) - wheels.range(unit)[0]),
    );
  };

  return (
    <>
      <DatePickerTitleWidget theme={theme} onCancel={onCancel} onConfirm={confirm} />
      <DateWheelRow wheels={wheels} columns={columns} className={css.wheels} />
    </>
  );
}

function createWheels({ mode, min, max, initial }: DatePickerProps): DateWheels {
  const { units, follow } = modes[mode];
  // A date or a time alone comes into range part by part.
  const whole = mode === 'datetime' || mode === 'harvodatetime';
  return new DateWheels(units, min, max, whole ? nearest(initial, min, max) : initial, follow);
}

function createColumns({ mode, format }: DatePickerProps): DateColumn[] {
  return DateTimeFormatter.splitDateFormat(format, { mode }).map((pattern) => {
    const unit = modes[mode].units.find((letter) => pattern.includes(letter));
    return unit
      ? { unit, text: (value) => DateTimeFormatter.formatDateTime(value, pattern) }
      : { unit: 'D', text: (value) => DateTimeFormatter.formatDate(dayAt(value), pattern) };
  });
}

interface DatePickerTitleProps {
  theme: DateTimePickerTheme;
  onCancel: () => void;
  onConfirm: () => void;
}

function DatePickerTitleWidget({ theme, onCancel, onConfirm }: DatePickerTitleProps) {
  const { cancel, confirm } =
    theme.cancel || theme.confirm
      ? theme
      : {
          cancel: DatePickerI18n.getLocaleCancel('en_us'),
          confirm: DatePickerI18n.getLocaleDone('en_us'),
        };
  return (
    <div className={css.title}>
      {cancel && (
        <button type="button" onClick={onCancel}>
          {cancel}
        </button>
      )}
      {confirm && (
        <button type="button" className={css.confirm} onClick={onConfirm}>
          {confirm}
        </button>
      )}
    </div>
  );
}
