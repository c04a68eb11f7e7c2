import type { ReactNode } from 'react';
import { ListCard } from './list_card';
import css from './wyx_selected_widget.module.css';

interface Props {
  isSelected: boolean;
  onTap: () => void;
  children: ReactNode;
}

/** A card that a tap chooses, with a mark at its right that says whether it is chosen. */
export const WYXSelectedWidget = ({ isSelected, onTap, children }: Props) => (
  <ListCard className={css.card} onTap={onTap} label={isSelected ? '取消选择' : '选择'}>
    <div className={css.content}>{children}</div>
    <div className={css.check}>
      <img
        src={`/images/workbench/icon_c_${isSelected ? 'selected' : 'unselecte'}.svg`}
        alt={isSelected ? '已选择' : ''}
      />
    </div>
  </ListCard>
);
