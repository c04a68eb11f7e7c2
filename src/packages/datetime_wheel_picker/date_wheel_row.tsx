// Shows some units of a moment side by side, and lets them be turned.
import { useMemo, useReducer } from 'react';
import css from './date_wheel_row.module.css';
import type { DateWheels, Unit } from './date_wheels';
import { Wheel } from './wheel';

export interface DateColumn {
  unit: Unit;
  /** Keep the function: all texts are written anew with another one. */
  text: (value: number) => string;
}

interface DateWheelRowProps {
  wheels: DateWheels;
  columns: readonly DateColumn[];
  /** Sets what the classes of a wheel can set. */
  className: string;
}

export function DateWheelRow({ wheels, columns, className }: DateWheelRowProps) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  return (
    <div className={`${css.row} ${className}`}>
      {columns.map((column) => (
        <DateWheel key={column.unit} {...column} wheels={wheels} onChanged={redraw} />
      ))}
    </div>
  );
}

interface DateWheelProps extends DateColumn {
  wheels: DateWheels;
  onChanged: () => void;
}

function DateWheel({ wheels, unit, text, onChanged }: DateWheelProps) {
  const [first, last] = wheels.range(unit);
  const items = useMemo(() => {
    const length = last - first + 1;
    // Days go into the ten thousands, of which only some are ever seen.
    const slice = (start = 0, end = length) =>
      Array.from({ length: Math.min(end, length) - start }, (_, i) => text(first + start + i));
    return { length, slice };
  }, [first, last, text]);
  const turn = (index: number) => {
    wheels.move(unit, first + index);
    onChanged();
  };
  return (
    <Wheel
      label={labels[unit]}
      items={items}
      index={wheels.value(unit) - first}
      onChanged={turn}
      className={unit === 'D' ? css.wide : undefined}
    />
  );
}

const labels: Record<Unit, string> = {
  y: '年',
  M: '月',
  d: '日',
  D: '日期',
  H: '时',
  a: '上午或下午',
  h: '时',
  m: '分',
  s: '秒',
};
