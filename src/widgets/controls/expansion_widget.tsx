import type { ReactNode } from 'react';
import css from './expansion_widget.module.css';
import { ImageTitleWidget } from './image_title_widget';

interface Props {
  title: ReactNode;
  icon?: string;
  /** Whether the card shows more than its title at first. */
  isOpen?: boolean;
  children: ReactNode;
}

/** A card that a tap on its title closes and opens. */
export const ExpansionWidget = ({ title, icon, isOpen = true, children }: Props) => (
  <details open={isOpen} className={css.card}>
    <summary>
      <ImageTitleWidget
        icon={icon}
        title={title}
        rightWidget={<img src="/images/common/icon_under_arrow.svg" alt="" className={css.arrow} />}
        className={css.title}
      />
    </summary>
    {children}
  </details>
);
