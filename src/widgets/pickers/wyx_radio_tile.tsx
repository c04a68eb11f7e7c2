import css from './wyx_radio_tile.module.css';

interface Props<T> {
  value: T;
  /** The value that is selected in the group. */
  groupValue: T;
  onChanged: (value: T) => void;
  title: string;
}

/** A small radio button with its title. */
export const WYXRadioTile = <T,>({ value, groupValue, onChanged, title }: Props<T>) => (
  <label className={css.tile}>
    <input type="radio" checked={value === groupValue} onChange={() => onChanged(value)} />
    {title}
  </label>
);
