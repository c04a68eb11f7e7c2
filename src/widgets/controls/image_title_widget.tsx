import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import css from './section_title.module.css';

interface Props {
  icon?: string;
  title?: ReactNode;
  rightWidget?: ReactNode;
  /** Light green on the left, white on the right. */
  isGradient?: boolean;
  showBorder?: boolean;
  className?: string;
}

/** The title row of a section or of a card in a list. */
export const ImageTitleWidget = ({
  icon,
  title,
  rightWidget,
  isGradient,
  showBorder,
  className,
}: Props) => (
  <header
    className={classNames(
      css.title,
      css.row,
      isGradient && css.gradient,
      showBorder && css.border,
      className,
    )}
  >
    {icon && <img src={icon} alt="" />}
    <h2 className={WYXStyles.s15_cFF333333_bold}>{title}</h2>
    {rightWidget}
  </header>
);
