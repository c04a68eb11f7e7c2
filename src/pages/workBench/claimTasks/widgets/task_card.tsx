// The card of a claim's task, as all claim lists show it: a title, rows of `TaskRow`, and its buttons.
import type { ReactNode } from 'react';
import { classNames } from '@/theme/class_names';
import { type WYXStyle, WYXStyles } from '@/theme/wyx_styles';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ListCard } from '@/widgets/controls/list_card';
import css from './task_card.module.css';

interface Props {
  /** The address of a picture before the title. */
  icon?: string;
  title: ReactNode;
  /** What stands at the right of the title. */
  trailing?: ReactNode;
  /** Every second row is striped. */
  children: ReactNode;
  /** What is noted at the left of the buttons. */
  note?: ReactNode;
  /** Small `PrimaryButton`s. */
  actions?: ReactNode;
  /** What a tap beside the buttons does. */
  onTap?: () => void;
}

export const TaskCard = ({ icon, title, trailing, children, note, actions, onTap }: Props) => (
  <ListCard
    className={css.card}
    onTap={onTap}
    actions={
      (note || actions) && (
        <>
          {note && <div className={css.note}>{note}</div>}
          {actions}
        </>
      )
    }
  >
    <header className={classNames(css.title, WYXStyles.s16_cFF333333_bold)}>
      {icon && <img src={icon} alt="" />}
      <h2>{title}</h2>
      {trailing && <span>{trailing}</span>}
    </header>
    <div className={css.rows}>{children}</div>
  </ListCard>
);

export const TaskRow = CommonLabel.common_13_666;

const statusStyles: Record<string, WYXStyle> = {
  未处理: WYXStyles.s13_cFFFF6363,
  待处理: WYXStyles.s13_cFFFF6363,
  已退回: WYXStyles.s13_cFFFF6363,
  处理中: WYXStyles.s13_cFFFEAC21,
  已通过: WYXStyles.s13_cFFFEAC21,
};

/** How far the task is, by the name of its status. */
export const StatusRow = ({ name }: { name: string | null }) => (
  <TaskRow
    title="案件状态"
    value={name}
    valueStyle={statusStyles[name ?? ''] ?? WYXStyles.s13_cFF31D493}
  />
);
