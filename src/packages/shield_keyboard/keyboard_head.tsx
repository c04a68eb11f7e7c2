import css from './keyboard.module.css';

/** The strip that tells the user whose keyboard this is. */
export function KeyboardHead() {
  return (
    <div className={css.head}>
      <img src="/images/keyboard/keyboard_wyx.svg" alt="" width={40} height={14} />
      青岚保险安全键盘
    </div>
  );
}
