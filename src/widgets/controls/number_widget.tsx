import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './number_widget.module.css';

interface Props {
  number: number;
  children: ReactNode;
}

/** Numbers a card in its corner. */
export const NumberWidget = ({ number, children }: Props) => (
  <div className={css.numbered}>
    {children}
    <span className={classNames(css.badge, number > 9 && css.wide, WYXStyles.s14_cFFFFFFFF_medium)}>
      {number}
    </span>
  </div>
);
