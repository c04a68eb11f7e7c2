// The cards in which the facts of a claim are read.
import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ExpansionWidget } from '@/widgets/controls/expansion_widget';
import css from './claim_card.module.css';

interface CardProps {
  title: ReactNode;
  /** The name of a picture of the workbench. */
  icon: string;
  children?: ReactNode;
}

/** Shows its title until it is tapped. */
export const ClaimCard = ({ title, icon, children }: CardProps) => (
  <ExpansionWidget title={title} icon={`/images/workbench/${icon}.svg`} isOpen={false}>
    <div className={css.body}>{children}</div>
  </ExpansionWidget>
);

interface FactsProps {
  /** The values by their titles; what is missing stays empty. */
  rows: Record<string, string | number | null | undefined>;
  /** Whether a value ends after three lines. */
  short?: boolean;
  /** What a tap on a row opens, by its title. */
  links?: Partial<Record<string, () => void>>;
}

export const ClaimFacts = ({ rows, short, links = {} }: FactsProps) => (
  <>
    {Object.entries(rows).map(([title, value]) => (
      <CommonLabel
        key={title}
        title={title}
        value={String(value ?? '')}
        labelType={links[title] && 'select'}
        selectCallback={links[title]}
        className={classNames(css.fact, short && css.short)}
      />
    ))}
  </>
);

interface EntryProps {
  title: string;
  children: ReactNode;
}

/** One of several things of a kind, such as a fee, with its facts. */
export const ClaimEntry = ({ title, children }: EntryProps) => (
  <section className={css.entry}>
    <h3 className={WYXStyles.s16_cFF31D493}>{title}</h3>
    {children}
  </section>
);

/** What somebody has written; nothing when it is empty. */
export function ClaimText({ text }: { text: string | null }) {
  const shown = text?.trim();
  return shown ? <p className={css.text}>{shown}</p> : null;
}
