import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { HomeShortcutState } from './home_shortcut_state';
import css from './home_shortcut_widget.module.css';

/** Up to three ways into business screens, as the user's rights allow. */
export function HomeShortcutWidget() {
  const state = useScreenState(HomeShortcutState);
  return (
    <div className={classNames(css.row, !state.isReady && css.awaited)}>
      {state.shortcuts.map(({ label, icon, open }) => (
        <button key={label} type="button" className={WYXStyles.s14_cFF333333} onClick={open}>
          <img src={`/images/home/${icon}.svg`} alt="" />
          {label}
        </button>
      ))}
    </div>
  );
}
