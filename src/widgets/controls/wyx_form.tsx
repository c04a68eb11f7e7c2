import { useContext, useLayoutEffect, useRef } from 'react';
import { classNames } from '@/theme/class_names';
import { CommonLabel, type CommonLabelProps } from './common_label';
import { FormContext, type FormError } from './ovk_form_state';
import css from './wyx_form.module.css';

interface Props extends Omit<CommonLabelProps, 'ref'> {
  /** Replaces the check that a required row has a value. An empty text fails without a message. */
  formvalidator?: (text: string) => FormError;
}

/** A row that the form around it checks. */
export function WYXForm({ formvalidator, ...row }: Props) {
  const { title = '', value, labelType, required, enableEdit = true } = row;
  const form = useContext(FormContext);
  const control = useRef<HTMLElement>(null);

  const check = () => {
    const field = control.current;
    const text = field instanceof HTMLTextAreaElement ? field.value : (value ?? '');
    if (formvalidator) return formvalidator(text);
    if (!required) return null;
    if (labelType === 'input') return text ? null : `请输入${title}`;
    return text.trim() ? null : `请选择${title}`;
  };
  useLayoutEffect(() => form?.register(control.current!, check));

  const isReading = form?.enableEdit === false;
  return (
    <CommonLabel
      {...row}
      enableEdit={enableEdit && !isReading}
      className={classNames(isReading && css.reading, row.className)}
      ref={control}
    />
  );
}
