import type { CSSProperties } from 'react';
import { classNames } from '@/theme/class_names';
import css from './round_check_box.module.css';

interface Props {
  value: boolean;
  /** Width and height of the circle in pixels. */
  size: number;
  onChanged: (value: boolean) => void;
  /** What it stands for, to those who can't see it. */
  label: string;
  checkedColor?: string;
  className?: string;
}

/** A round check box; it shows what its owner gives it. */
export function RoundCheckBox({ value, size, onChanged, label, checkedColor, className }: Props) {
  // Inverted by each tap, so that a second one before the redraw takes the first one back.
  let checked = value;
  return (
    <input
      type="checkbox"
      className={classNames(css.box, className)}
      style={{ '--size': `${size}px`, '--checked': checkedColor } as CSSProperties}
      aria-label={label}
      checked={value}
      onChange={() => {
        checked = !checked;
        onChanged(checked);
      }}
    />
  );
}
