// The row of a title and a value that forms, details and cards are made of.
import { type HTMLAttributes, type ReactNode, type Ref, useImperativeHandle, useRef } from 'react';
import { classNames } from '@/theme/class_names';
import type { WYXStyle } from '@/theme/wyx_styles';
import css from './common_label.module.css';
import { CopyButton } from './copy_button';
import { blurOnEnter, useFieldText } from './field_text';

/** What a row's value is: a text to read or to copy, one that a picker changes, or a field. */
export type LabelType = 'common' | 'copy' | 'select' | 'date' | 'input';

export interface CommonLabelProps {
  title?: string;
  value?: string | null;
  labelType?: LabelType;
  /** Puts a red star before the title. */
  required?: boolean;
  /** When false, the row only shows its value. */
  enableEdit?: boolean;
  /** What an empty field asks for; behind "请选择" in rows with a picker. */
  hintText?: string;
  /** Opens the picker of a `select` or `date` row. */
  selectCallback?: () => void;
  onChanged?: (text: string) => void;
  /** The user has left the field, by the keyboard's "done" or a tap elsewhere. */
  onEditingComplete?: () => void;
  keyboardType?: HTMLAttributes<HTMLElement>['inputMode'];
  maxLength?: number;
  /** A control at the end of the row. */
  suffixWidget?: ReactNode;
  bottomLine?: boolean;
  backgroundColor?: string;
  titleStyle?: WYXStyle;
  valueStyle?: WYXStyle;
  /** Spaces, height and the value's alignment come with it. */
  className?: string;
  /** The part that takes the focus: the field or the button of the row, else the row itself. */
  ref?: Ref<HTMLElement>;
}

export function CommonLabel({
  title,
  value,
  labelType = 'common',
  required,
  enableEdit = true,
  hintText = '',
  selectCallback,
  onChanged,
  onEditingComplete,
  keyboardType,
  maxLength,
  suffixWidget,
  bottomLine,
  backgroundColor,
  titleStyle,
  valueStyle,
  className,
  ref,
}: CommonLabelProps) {
  const row = useRef<HTMLDivElement>(null);
  useImperativeHandle(
    ref,
    () => row.current!.querySelector<HTMLElement>('textarea, button') ?? row.current!,
  );

  const isField = enableEdit && labelType === 'input';
  const isPicker = enableEdit && (labelType === 'select' || labelType === 'date');
  const name = title && (
    <span className={classNames(css.title, required && css.required, titleStyle)}>{title}</span>
  );

  const shown = (
    <>
      {name}
      <span className={classNames(css.value, isPicker && !value ? css.prompt : valueStyle)}>
        {value || (isPicker && `请选择${hintText}`)}
      </span>
      {isPicker && <img src="/images/common/right_arrow.svg" alt="" />}
    </>
  );

  return (
    <div
      ref={row}
      className={classNames(
        css.row,
        (isField || isPicker) && css.editable,
        bottomLine && css.line,
        className,
      )}
      style={{ backgroundColor }}
    >
      {isField ? (
        // biome-ignore lint/a11y/noLabelWithoutControl: the field is in `Field`
        <label className={css.content}>
          {name}
          <Field
            value={value}
            className={classNames(css.value, valueStyle)}
            placeholder={hintText || '请输入'}
            inputMode={keyboardType}
            maxLength={maxLength}
            onChanged={onChanged}
            onEditingComplete={onEditingComplete}
          />
        </label>
      ) : isPicker && selectCallback ? (
        <button type="button" className={css.content} onClick={() => selectCallback()}>
          {shown}
        </button>
      ) : (
        <div className={css.content}>{shown}</div>
      )}
      {labelType === 'copy' && value && <CopyButton text={value} />}
      {suffixWidget}
    </div>
  );
}

interface FieldProps
  extends Pick<CommonLabelProps, 'value' | 'onChanged' | 'onEditingComplete'>,
    Pick<HTMLAttributes<HTMLElement>, 'className' | 'inputMode'> {
  placeholder: string;
  maxLength?: number;
}

/** A field for one line of text, which is wrapped when it is long. */
function Field({ value, onChanged, onEditingComplete, ...attributes }: FieldProps) {
  const { onChange, ...field } = useFieldText<HTMLTextAreaElement>(value, onChanged);
  return (
    <textarea
      {...attributes}
      {...field}
      rows={1}
      autoComplete="off"
      spellCheck={false}
      enterKeyHint="done"
      onChange={({ target }) => {
        // Pasted lines become one.
        if (target.value.includes('\n')) target.value = target.value.replaceAll(/\s*\n\s*/g, ' ');
        onChange();
      }}
      onKeyDown={blurOnEnter}
      onBlur={({ target }) => {
        // The field keeps the focus while the user is in another window.
        if (document.activeElement !== target) onEditingComplete?.();
      }}
    />
  );
}

// The looks that cards and lists share. Digits are the size and the colour of the text.

CommonLabel.filingCase = ({
  labelType = 'input',
  backgroundColor = '#fff',
  ...row
}: CommonLabelProps) => (
  <CommonLabel.common {...row} labelType={labelType} backgroundColor={backgroundColor} />
);

CommonLabel.common = ({ bottomLine = true, className, ...row }: CommonLabelProps) => (
  <CommonLabel {...row} bottomLine={bottomLine} className={classNames(css.common, className)} />
);

const look = (name: string) => (row: CommonLabelProps) => (
  <CommonLabel {...row} className={classNames(name, row.className)} />
);
CommonLabel.common_13_666 = look(css.common_13_666);
CommonLabel.common_13_333 = look(css.common_13_333);
CommonLabel.common_14_666 = look(css.common_14_666);
CommonLabel.common_14_333 = look(css.common_14_333);
CommonLabel.common_14_333_11 = look(css.common_14_333_11);
CommonLabel.common_14_333_18 = look(css.common_14_333_18);
