import type { ReactNode } from 'react';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import css from './expande_widget.module.css';

interface Props {
  title: string;
  icon?: string;
  children: ReactNode;
}

/** A card that a tap on its title closes and opens. */
export const ExpansionWidget = ({ title, icon, children }: Props) => (
  <details open className={css.card}>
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
