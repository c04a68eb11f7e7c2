import type { ReactNode } from 'react';
import { ImageTextTitle } from './image_text_title';
import css from './section_card.module.css';

interface Props {
  title: string;
  /** The name of a picture of the workbench. */
  icon: string;
  /** Stands at the end of the title. */
  trailing?: ReactNode;
  children?: ReactNode;
}

/** A white card with the rows of one section of a form, below its title. */
export const SectionCard = ({ title, icon, trailing, children }: Props) => (
  <section className={css.card}>
    <ImageTextTitle title={title} icon={icon} trailing={trailing} />
    {children}
  </section>
);
