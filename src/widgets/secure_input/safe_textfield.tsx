import { type SyntheticEvent, useReducer, useRef, useState } from 'react';
import { EnglishKeyboard } from '@/packages/shield_keyboard/english_keyboard';
import { keyboardProps } from '@/packages/shield_keyboard/shield_keyboard';
import { classNames } from '@/theme/class_names';
import type { WYXStyle } from '@/theme/wyx_styles';
import css from './safe_textfield.module.css';
import { SafePwdTextFieldState } from './safe_textfield_state';

interface Props {
  /** Hears the whole password as cipher text after every edit. */
  onChanged?: (cipherText: string) => void;
  hintText?: string;
  /** Margin, padding and decoration of the box around the field. */
  className?: string;
  textStyle: WYXStyle;
}

/** A password field with the secure keyboard, and an eye that shows what was typed. */
export function SafePwdTextField({ onChanged, hintText, className, textStyle }: Props) {
  const [password] = useState(() => new SafePwdTextFieldState());
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const field = useRef<HTMLInputElement>(null);

  /** Makes a change, then shows the password with the cursor before the same character again. */
  function update(change: (text: string, cursor: number) => void) {
    const input = field.current!;
    const cursor = input.selectionEnd!;
    const behind = input.value.length - cursor;
    try {
      change(input.value, cursor);
    } finally {
      input.value = password.text;
      const place = Math.max(0, input.value.length - behind);
      input.setSelectionRange(place, place);
    }
  }

  function onEdited({ nativeEvent }: SyntheticEvent) {
    const { isComposing, inputType } = nativeEvent as InputEvent;
    if (isComposing) return;
    update((text, cursor) => {
      // The browser would undo its own way from the masks back to single typed characters.
      if (inputType?.startsWith('history')) return;
      password.edit(text, cursor);
      onChanged?.(password.cipherText);
    });
  }

  function onEye() {
    update(() => {
      password.obscured = !password.obscured;
    });
    redraw();
  }

  const { obscured } = password;
  return (
    <div className={classNames(css.box, className)}>
      <input
        {...keyboardProps(EnglishKeyboard.inputType)}
        ref={field}
        className={classNames(css.field, obscured && css.obscured, textStyle)}
        placeholder={hintText}
        aria-label={hintText}
        onInput={onEdited}
        onCompositionEnd={onEdited}
        // Masks that were dragged away would take their characters with them.
        onDragStart={(event) => obscured && event.preventDefault()}
      />
      <button
        type="button"
        className={css.eye}
        aria-label={obscured ? '显示密码' : '隐藏密码'}
        // The field keeps the focus, and so its keyboard.
        onMouseDown={(event) => event.preventDefault()}
        onClick={onEye}
      >
        <img src={`/images/user/pwd_${obscured ? 'hidden' : 'show'}.svg`} alt="" />
      </button>
    </div>
  );
}
