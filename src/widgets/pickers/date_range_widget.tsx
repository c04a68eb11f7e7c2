// Asks for a range of days on a calendar. Days are texts such as "2024-03-05", which compare as dates.
import { memo, useCallback, useLayoutEffect, useRef, useState } from 'react';
import { forgetSnapping } from '@/platform/snapping';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { showDialog } from '@/widgets/base/dialog';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import css from './date_range_widget.module.css';

/** The first and the last day; empty texts when none was chosen. */
type DateRange = [start: string, end: string];

export class DateRangeWidget {
  /** Opens with the given days marked, when there are both. */
  static async show(callback: (range: DateRange) => void, start = '', end = ''): Promise<void> {
    const range = await showDialog<DateRange>(
      (close) => <Calendar given={start && end ? [start, end] : ['', '']} close={close} />,
      { barrierDismissible: true, className: css.dialog },
    );
    if (range) callback(range);
  }
}

// Months are counted from the first one of the calendar.
const firstYear = 1900;
const monthCount = 201 * 12;
const monthOf = (date: Date) => (date.getFullYear() - firstYear) * 12 + date.getMonth();

interface Props {
  given: DateRange;
  close: (range: DateRange) => void;
}

function Calendar({ given, close }: Props) {
  /** While the range has no end yet, it is the one day. */
  const [[start, end = start], setRange] = useState<[start: string, end?: string]>(given);
  const [month, setMonth] = useState(() => monthOf(DateUtil.getDateTime(start)));
  const months = useRef<HTMLDivElement>(null);
  const inView = useRef(0);

  const monthWidth = () => months.current!.scrollWidth / monthCount;

  useLayoutEffect(() => {
    if (month !== inView.current) months.current!.scrollLeft = month * monthWidth();
    inView.current = month;
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: each month is drawn with other ones beside it
  useLayoutEffect(() => forgetSnapping(months.current!), [month]);

  const onScroll = () => {
    inView.current = Math.round(months.current!.scrollLeft / monthWidth());
    setMonth(inView.current);
  };

  const pick = useCallback(
    (day: string) =>
      setRange(([start, end]) => {
        if (!start || end) return [day];
        return day < start ? [day, start] : [start, day];
      }),
    [],
  );

  const turn = (text: string, label: string, by: number) => (
    <button
      type="button"
      aria-label={label}
      disabled={month + by < 0 || month + by >= monthCount}
      onClick={() => setMonth(month + by)}
    >
      {text}
    </button>
  );

  return (
    <>
      <div className={css.head}>
        {turn('«', '上一年', -12)}
        {turn('‹', '上个月', -1)}
        <h2 className={WYXStyles.s13_cFF31D493_bold} aria-live="polite">
          {firstYear + Math.floor(month / 12)}年{(month % 12) + 1}月
        </h2>
        {turn('›', '下个月', 1)}
        {turn('»', '下一年', 12)}
      </div>
      <div className={classNames(css.week, WYXStyles.s14_cFF333333)} aria-hidden>
        {[...'日一二三四五六'].map((day) => (
          <span key={day}>{day}</span>
        ))}
      </div>
      <div ref={months} className={css.months} onScroll={onScroll}>
        <div style={{ width: `${monthCount * 100}%` }}>
          {[month - 1, month, month + 1].map((shown) => (
            <Month
              key={shown}
              month={shown}
              isInView={shown === month}
              start={start}
              end={end}
              onPick={pick}
            />
          ))}
        </div>
      </div>
      <PrimaryButton text="确定" className={css.confirm} onPressed={() => close([start, end])} />
    </>
  );
}

interface MonthProps {
  month: number;
  isInView: boolean;
  start: string;
  end: string;
  onPick: (day: string) => void;
}

const Month = memo(function Month({ month, isInView, start, end, onPick }: MonthProps) {
  const today = DateUtil.getNowDateStr();
  const dayCount = new Date(firstYear, month + 1, 0).getDate();
  return (
    <div
      className={css.month}
      style={{ left: `${(month * 100) / monthCount}%`, width: `${100 / monthCount}%` }}
      inert={!isInView}
    >
      {Array.from({ length: dayCount }, (_, i) => {
        const date = new Date(firstYear, month, i + 1);
        const day = DateUtil.getDateStrByDateTime(date, DateFormat.YEAR_MONTH_DAY);
        return (
          <button
            key={day}
            type="button"
            className={classNames(
              css.day,
              day === start && css.start,
              day === end && css.end,
              start < day && day < end && css.between,
            )}
            style={i === 0 ? { gridColumnStart: date.getDay() + 1 } : undefined}
            aria-label={`${date.getMonth() + 1}月${i + 1}日`}
            aria-pressed={start <= day && day <= end}
            aria-current={day === today ? 'date' : undefined}
            onClick={() => onPick(day)}
          >
            <span>{i + 1}</span>
          </button>
        );
      })}
    </div>
  );
});
