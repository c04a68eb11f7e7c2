import type { ReactNode } from 'react';
import { SectionCard } from '@/widgets/controls/section_card';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';
import css from './claim_title_widget.module.css';

interface Props {
  title: string;
  /** The name of a picture of the workbench. */
  icon?: string;
  children: ReactNode;
}

/** A card with a part of what an approver reads about a task. */
export const ClaimTitleWidget = ({ title, icon = 'policyInfo', children }: Props) => (
  <SectionCard title={title} icon={icon}>
    <div className={css.content}>{children}</div>
  </SectionCard>
);

interface TextProps {
  text: string | null;
  /** Names the box for those who hear it. */
  hintText: string;
}

/** What somebody has written, as long as it is. */
export const TaskText = ({ text, hintText }: TextProps) => (
  <WYXTextView text={text} hintText={hintText} enable={false} rows={1} className={css.text} />
);
