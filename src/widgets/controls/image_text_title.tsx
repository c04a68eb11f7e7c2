import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './section_title.module.css';

interface Props {
  title: string;
  /** The name of a picture of the workbench. */
  icon: string;
  trailing?: ReactNode;
}

/** The title of a card, along its rounded top. */
export const ImageTextTitle = ({ title, icon, trailing }: Props) => (
  <header className={classNames(css.title, css.cardTop, css.gradient)}>
    <img src={`/images/workbench/${icon}.svg`} alt="" />
    <h2 className={WYXStyles.s14_cFF333333_semobold}>{title}</h2>
    {trailing}
  </header>
);
