import { CommonLabel } from './common_label';
import css from './text_input_widget.module.css';

interface Props {
  label: string;
  text?: string | null;
  onChanged?: (text: string) => void;
}

/** A field of a filter sheet, on a line of its own. */
export const TextInputWidget = ({ label, text, onChanged }: Props) => (
  <CommonLabel.common
    title={label}
    value={text}
    labelType="input"
    onChanged={onChanged}
    className={css.row}
  />
);
