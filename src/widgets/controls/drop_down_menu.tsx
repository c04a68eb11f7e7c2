import { type ReactNode, useEffect } from 'react';
import { interceptBack } from '@/platform/back_button';
import { useNotifier } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import css from './drop_down_menu.module.css';
import type { DropdownMenuController } from './dropdown_menu_controller';

interface Props {
  controller: DropdownMenuController;
  children: ReactNode;
}

/** A panel that comes down over the box that it stands in, and dims it. */
export function DropDownMenu({ controller, children }: Props) {
  const { isShow } = useNotifier(controller);
  useEffect(() => {
    if (isShow) return interceptBack(() => controller.hide());
  }, [controller, isShow]);
  return (
    <div className={classNames(css.menu, isShow && css.open)} inert={!isShow}>
      <button
        type="button"
        className={css.mask}
        aria-label="关闭"
        tabIndex={-1}
        onClick={() => controller.hide()}
      />
      <div className={css.panel}>{children}</div>
    </div>
  );
}
