import type { ReactNode } from 'react';
import { DropDownMenu } from './drop_down_menu';
import type { DropdownMenuController } from './dropdown_menu_controller';
import css from './filter_panel.module.css';
import { PrimaryButton } from './primary_button';

interface Props {
  controller: DropdownMenuController;
  /** The rows of the filter. */
  filters: ReactNode;
  onReset: () => void;
  onConfirm: () => void;
  /** The list. */
  children: ReactNode;
}

/** A list with its filters in a panel that comes down over it. */
export const FilterPanel = ({ controller, filters, onReset, onConfirm, children }: Props) => (
  <div className={css.area}>
    {children}
    <DropDownMenu controller={controller}>
      <h2 className={css.title}>筛选</h2>
      {filters}
      <div className={css.buttons}>
        <PrimaryButton outlined text="重置" onPressed={onReset} />
        <PrimaryButton text="确定" onPressed={onConfirm} />
      </div>
    </DropDownMenu>
  </div>
);
