// A sheet with a wheel of names: the picker behind most rows of a form.
import { useState } from 'react';
import { Wheel } from '@/packages/datetime_wheel_picker/wheel';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { showSheet } from '@/widgets/base/dialog';
import { SheetBar } from './sheet_bar';
import css from './wheel_sheet.module.css';

/**
 * Calls back with the place of the chosen name. Without a place to start at, it is the first. Without
 * names, a message stands for the empty wheel.
 */
export async function showWheelSheet(
  names: (string | null)[],
  start: number,
  callback: (index: number) => void,
  className?: string,
): Promise<void> {
  if (names.length === 0) return Alert('未查询到可选项');
  const index = await showSheet<number>(
    (close) => (
      <WheelSheet
        names={names.map((name) => name ?? '')}
        start={Math.max(start, 0)}
        close={close}
      />
    ),
    { className: classNames(css.sheet, className) },
  );
  if (index !== undefined) callback(index);
}

interface Props {
  names: string[];
  start: number;
  close: (index?: number) => void;
}

function WheelSheet({ names, start, close }: Props) {
  const [index, setIndex] = useState(start);
  return (
    <>
      <h2 hidden>请选择</h2>
      <SheetBar onCancel={() => close()} onConfirm={() => close(index)} />
      <Wheel
        label="选项"
        items={names}
        index={index}
        onChanged={setIndex}
        className={classNames(css.wheel, WYXStyles.s15_cFF222222)}
      />
    </>
  );
}
