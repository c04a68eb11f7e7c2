import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { EnglishKeyboard } from '@/packages/shield_keyboard/english_keyboard';
import { KeyboardRootWidget } from '@/packages/shield_keyboard/keyboard_root_widget';
import { settings } from '@/platform/settings';
import { WYXStyles } from '@/theme/wyx_styles';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { SafePwdTextField } from '@/widgets/secure_input/safe_textfield';
import { browser } from '../../support/fingers';

settings.aesKey = '0123456789abcdef';
EnglishKeyboard.register();

const locator = page.getByLabelText('请输入密码');
const field = () => locator.element() as HTMLInputElement;
const key = (name: string) => page.getByRole('button', { name, exact: true });
const onChanged = vi.fn<(cipherText: string) => void>();
const reported = () => EncryptUtils.aesDecrypt(onChanged.mock.lastCall?.[0] ?? 'nothing');

beforeEach(async () => {
  await render(
    <KeyboardRootWidget>
      <SafePwdTextField
        hintText="请输入密码"
        textStyle={WYXStyles.s16_cFF333333}
        onChanged={onChanged}
      />
    </KeyboardRootWidget>,
  );
  await locator.click();
});

test('the owner hears every change in cipher, and the page never shows a character', async () => {
  for (const name of ['q', '1', 'w']) await key(name).click();
  expect(onChanged.mock.calls.flat()).toEqual(['q', 'q1', 'q1w'].map(EncryptUtils.aesEncrypt));
  expect(field().value).toBe('•••');

  await key('显示密码').click();
  expect(field().value).toBe('q1w');
  await key('e').click();
  expect(reported()).toBe('q1we');

  await key('隐藏密码').click();
  expect(field().value).toBe('••••');
  expect(onChanged).toHaveBeenCalledTimes(4);
  await expect.element(locator).toHaveFocus();
});

test('an edit of the hidden password changes just that place', async () => {
  const paste = (text: string) => () => document.execCommand('insertText', false, text);
  const press = (keys: string) => () => userEvent.keyboard(keys);
  const tap = (name: string) => () => key(name).click();
  const compose = (text: string) => async () => {
    const selection = { selectionStart: text.length, selectionEnd: text.length };
    await browser.send('Input.imeSetComposition', { text, ...selection });
    await browser.send('Input.insertText', { text });
  };
  const drag = () =>
    userEvent.dragAndDrop(field(), field(), {
      sourcePosition: { x: 8, y: 20 },
      targetPosition: { x: 80, y: 20 },
    });
  const cases: [start: number, end: number, edit: () => unknown, result: string][] = [
    [5, 5, press('x'), 'abcdex|'],
    [2, 2, tap('x'), 'abx|cde'],
    [2, 2, press('x'), 'abx|cde'],
    [1, 4, tap('x'), 'ax|e'],
    [0, 5, press('x'), 'x|'],
    [3, 3, tap('删除'), 'ab|de'],
    [3, 3, press('{Backspace}'), 'ab|de'],
    [3, 3, press('{Delete}'), 'abc|e'],
    [1, 3, press('{ControlOrMeta>}x{/ControlOrMeta}'), 'a|de'],
    [0, 5, press('{Backspace}'), '|'],
    [2, 2, paste('x🌾y'), 'abx🌾y|cde'],
    [1, 3, paste('xyz'), 'axyz|de'],
    [5, 5, paste('•••'), 'abcde|'],
    [2, 2, paste('0123456789012345678901234'), 'ab0123456789012345678901234|cde'],
    [2, 2, compose('xy'), 'abxy|cde'],
    [0, 3, drag, 'abc|de'],
  ];
  for (const [start, end, edit, result] of cases) {
    field().select();
    paste('abcde')();
    field().setSelectionRange(start, end);
    await edit();
    const password = [...reported()];
    const cursor = field().selectionEnd!;
    password.splice(cursor, 0, '|');
    expect(password.join('')).toBe(result);
    expect(field().value).toBe('•'.repeat(password.length - 1));
  }
});

test("the browser's undo and redo leave the password alone", async () => {
  await userEvent.keyboard('ab{ControlOrMeta>}zz{Shift>}z{/Shift}{/ControlOrMeta}');
  expect(reported()).toBe('ab');
  expect(field().value).toBe('••');
});

test('a copy of the hidden password holds masks only', async () => {
  await userEvent.keyboard('abc{ControlOrMeta>}ac{/ControlOrMeta}');
  await key('显示密码').click();
  await userEvent.keyboard('{ControlOrMeta>}av{/ControlOrMeta}');
  expect(field().value).toBe('•••');
});
