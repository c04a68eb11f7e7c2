import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import css from './sheet_bar.module.css';

interface Props {
  onCancel: () => void;
  onConfirm: () => void;
  cancelStyle?: WYXStyle;
  confirmStyle?: WYXStyle;
  children?: ReactNode;
}

/** The top of a picker's sheet: "取消" and "确定", and between them what else is needed. */
export const SheetBar = ({
  onCancel,
  onConfirm,
  cancelStyle = WYXStyles.s14_cFF999999,
  confirmStyle = WYXStyles.s14_cFF333333,
  children,
}: Props) => (
  <div className={css.bar}>
    <button type="button" className={classNames(css.button, cancelStyle)} onClick={onCancel}>
      取消
    </button>
    {children}
    <button type="button" className={classNames(css.button, confirmStyle)} onClick={onConfirm}>
      确定
    </button>
  </div>
);
