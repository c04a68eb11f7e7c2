import { classNames } from '@/theme/class_names';
import type { WYXStyle } from '@/theme/wyx_styles';
import css from './wyx_text_button.module.css';

interface Props {
  text: string;
  textStyle?: WYXStyle;
  onPressed?: () => void;
  enable?: boolean;
  className?: string;
}

/** A button of text. Its colours, corners, spaces and least size come with the class name. */
export function WYXTextButton({ text, textStyle, onPressed, enable = true, className }: Props) {
  return (
    <button
      type="button"
      className={classNames(css.button, textStyle, className)}
      disabled={!enable}
      onClick={() => onPressed?.()}
    >
      {text}
    </button>
  );
}
