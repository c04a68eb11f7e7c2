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
  /** For words beside it that can be tapped, too. */
  id?: string;
  checkedColor?: string;
  className?: string;
}

/** A round check box; it shows what its owner gives it. */
export function RoundCheckBox(props: Props) {
  const { value, size, onChanged, label, id, checkedColor, className } = props;
  // Inverted by each tap, so that a second one before the redraw takes the first one back.
  let checked = value;
  return (
    <input
      type="checkbox"
      id={id}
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
