import { classNames } from '@/theme/class_names';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import { blurOnEnter, useFieldText } from './field_text';
import css from './wyx_text_view.module.css';

interface Props {
  text?: string | null;
  hintText?: string;
  enable?: boolean;
  maxLength?: number;
  rows?: number;
  textStyle?: WYXStyle;
  onChanged?: (text: string) => void;
  className?: string;
}

/** The box for remarks of several lines. */
export function WYXTextView({
  text,
  hintText = '请输入备注',
  enable = true,
  maxLength = 10000,
  rows,
  textStyle = WYXStyles.s14_cFF666666,
  onChanged,
  className,
}: Props) {
  return (
    <textarea
      {...useFieldText<HTMLTextAreaElement>(text, onChanged)}
      className={classNames(css.box, textStyle, className)}
      readOnly={!enable}
      maxLength={maxLength}
      rows={rows}
      placeholder={enable ? hintText : undefined}
      aria-label={hintText}
      enterKeyHint="done"
      onKeyDown={(event) => event.shiftKey || blurOnEnter(event)}
    />
  );
}
