import { classNames } from '@/theme/class_names';
import css from './wyx_radio_tile.module.css';

interface Props<T> {
  value: T;
  /** The value that is selected in the group. */
  groupValue: T;
  onChanged: (value: T) => void;
  title: string;
  /** Its width and text style. */
  className?: string;
}

/** A small radio button with its title. */
export const WYXRadioTile = <T,>({ value, groupValue, onChanged, title, className }: Props<T>) => (
  <label className={classNames(css.tile, className)}>
    <input type="radio" checked={value === groupValue} onChange={() => onChanged(value)} />
    {title}
  </label>
);
