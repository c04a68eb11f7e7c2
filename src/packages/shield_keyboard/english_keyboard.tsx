import { useState } from 'react';
import css from './keyboard.module.css';
import type { KeyboardController } from './keyboard_controller';
import { KeyboardFunctionButton } from './keyboard_function_button';
import { KeyboardHead } from './keyboard_head';
import { KeyboardKey } from './keyboard_key';
import { type CKTextInputType, ShieldKeyboard } from './shield_keyboard';

type FullKeyboardType = 'englishKeyboard' | 'numberSpecialCharKeyboard';

const rows: Record<FullKeyboardType, string[]> = {
  englishKeyboard: ['1234567890', 'qwertyuiop', 'asdfghjkl', 'zxcvbnm'],
  numberSpecialCharKeyboard: ['[]{}#%^*+=', '-/:;()$&@"', '_\\|~<>€£¥.', ".,?!'"],
};

/** Digits and letters on one page, symbols on the other. The keys never change places. */
export function EnglishKeyboard({ controller }: { controller: KeyboardController }) {
  const [page, setPage] = useState<FullKeyboardType>('englishKeyboard');
  const [shift, setShift] = useState(false);
  const letters = page === 'englishKeyboard';

  const characterKeys = (row: string) =>
    [...row].map((character) => {
      const caption = letters && shift ? character.toUpperCase() : character;
      return (
        <KeyboardKey key={character} onTap={() => controller.addText(caption)}>
          {caption}
        </KeyboardKey>
      );
    });

  const [first, second, third, last] = rows[page];
  return (
    <div className={`${css.keyboard} ${letters ? css.letters : css.symbols}`}>
      <KeyboardHead />
      <div className={css.row}>{characterKeys(first)}</div>
      <div className={css.row}>{characterKeys(second)}</div>
      <div className={`${css.row} ${letters ? css.indented : ''}`}>{characterKeys(third)}</div>
      <div className={css.row}>
        {letters && (
          <KeyboardFunctionButton
            picture="keyboard_switch"
            label="大写"
            on={shift}
            onTap={() => setShift(!shift)}
          />
        )}
        {characterKeys(last)}
        <KeyboardFunctionButton
          picture="keyboard_delete"
          label="删除"
          onTap={controller.deleteOne}
          onLongPress={controller.clear}
        />
      </div>
      <div className={css.row}>
        <KeyboardFunctionButton
          wide
          text={letters ? '#+=' : 'ABC/123'}
          onTap={() => setPage(letters ? 'numberSpecialCharKeyboard' : 'englishKeyboard')}
        />
        <KeyboardKey onTap={() => controller.addText(' ')}>空格</KeyboardKey>
        <KeyboardFunctionButton
          wide
          text="完成"
          onTap={() => ShieldKeyboard.sendPerformAction('done')}
        />
      </div>
    </div>
  );
}

EnglishKeyboard.inputType = { name: 'CKEnglishKeyboard' } satisfies CKTextInputType;

/** Three quarters of the screen's width; on a wide screen the page above keeps its room. */
EnglishKeyboard.getHeight = () => 'min(75vw, 60vh)';

/** From now on the fields of this type have their keyboard. */
EnglishKeyboard.register = () =>
  ShieldKeyboard.addKeyboard(EnglishKeyboard.inputType, {
    builder: (controller) => <EnglishKeyboard controller={controller} />,
    getHeight: EnglishKeyboard.getHeight,
  });
