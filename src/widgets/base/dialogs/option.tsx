import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './dialogs.module.css';

interface Props {
  /** Among which others it is the only one chosen; without it each is chosen for itself. */
  group?: string;
  isChosen: boolean;
  onTap: () => void;
  textStyle?: string;
  children: ReactNode;
}

/** A choice with its mark; a tap anywhere on the row counts. */
export const Option = ({
  group,
  isChosen,
  onTap,
  textStyle = WYXStyles.s14_cFF333333,
  children,
}: Props) => (
  <label className={classNames(css.option, textStyle)}>
    <input type={group ? 'radio' : 'checkbox'} name={group} checked={isChosen} onChange={onTap} />
    <span>{children}</span>
  </label>
);
