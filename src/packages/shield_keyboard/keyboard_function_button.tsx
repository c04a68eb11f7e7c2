import css from './keyboard.module.css';
import { KeyboardKey } from './keyboard_key';

interface Props {
  /** The caption; without one the key shows its picture. */
  text?: string;
  picture?: string;
  label?: string;
  on?: boolean;
  wide?: boolean;
  onTap: () => void;
  onLongPress?: () => void;
}

/** A grey key that does something other than type its caption. */
export function KeyboardFunctionButton({ text, picture, wide, ...key }: Props) {
  return (
    <KeyboardKey {...key} className={`${css.function} ${wide ? css.wide : ''}`}>
      {text || <img src={`/images/keyboard/${picture}.svg`} alt="" width={22} height={17} />}
    </KeyboardKey>
  );
}
