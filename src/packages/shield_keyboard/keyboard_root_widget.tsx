import {
  type ReactNode,
  type SyntheticEvent,
  useEffect,
  useLayoutEffect,
  useSyncExternalStore,
} from 'react';
import css from './keyboard_root_widget.module.css';
import { ShieldKeyboard } from './shield_keyboard';

// A touch that scrolls the page can no longer be held back.
const prevent = (event: SyntheticEvent) => event.cancelable && event.preventDefault();

/**
 * The whole application, with the open keyboard below it. The application's area ends where the
 * keyboard begins, as with the phone's own keyboard.
 */
export function KeyboardRootWidget({ children }: { children: ReactNode }) {
  const keyboard = useSyncExternalStore(ShieldKeyboard.subscribe, ShieldKeyboard.current);

  useEffect(() => ShieldKeyboard.interceptorInput(), []);
  useLayoutEffect(() => {
    const height = keyboard
      ? `calc(${keyboard.config.getHeight()} + env(safe-area-inset-bottom, 0px))`
      : '0px';
    document.documentElement.style.setProperty('--keyboard-height', height);
    keyboard?.controller.field.scrollIntoView({ block: 'nearest' });
  }, [keyboard]);

  return (
    <>
      <div className={css.application}>{children}</div>
      {keyboard && (
        // A touch on the keyboard neither takes the focus nor reaches what lies beneath.
        <section
          aria-label="安全键盘"
          className={css.keyboard}
          onMouseDown={prevent}
          onTouchEnd={prevent}
          onContextMenu={prevent}
          // A screen reader gives it to the key that it clicks; the field goes on having it.
          onFocus={() => keyboard.controller.field.focus({ preventScroll: true })}
        >
          {keyboard.config.builder(keyboard.controller, keyboard.params)}
        </section>
      )}
    </>
  );
}
