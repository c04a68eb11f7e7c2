import { afterEach, beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { EnglishKeyboard } from '@/packages/shield_keyboard/english_keyboard';
import { KeyboardRootWidget } from '@/packages/shield_keyboard/keyboard_root_widget';
import { keyboardProps, ShieldKeyboard } from '@/packages/shield_keyboard/shield_keyboard';
import { sendTouch } from '../../support/fingers';

const secure = keyboardProps(EnglishKeyboard.inputType);
const account = page.getByLabelText('账户');
const password = page.getByLabelText('密码', { exact: true });
const again = page.getByLabelText('确认');
const keyboard = page.getByRole('region', { name: '安全键盘' });
const key = (name: string) => keyboard.getByRole('button', { name, exact: true });

async function tap(...names: string[]) {
  for (const name of names) await key(name).click();
}

let pressed = 0;

/** A page whose password fields and wide button lie where the keyboard will be. */
beforeEach(async () => {
  pressed = 0;
  EnglishKeyboard.register();
  await render(
    <KeyboardRootWidget>
      <form style={{ height: '100%', overflow: 'auto', paddingTop: 300 }}>
        <input aria-label="账户" />
        <div style={{ height: 200 }} />
        <input aria-label="密码" maxLength={8} {...secure} />
        <input aria-label="确认" {...secure} />
        <button type="button" style={{ width: '100%', height: 150 }} onClick={() => pressed++}>
          登录
        </button>
      </form>
    </KeyboardRootWidget>,
  );
});

afterEach(() => ShieldKeyboard.hideKeyboard());

test('a field whose layout is not registered has no keyboard', async () => {
  (password.element() as HTMLElement).dataset.keyboard = 'CKNumberKeyboard';
  await password.click();
  await expect.element(password).toHaveFocus();
  await expect.element(keyboard).not.toBeInTheDocument();
});

test('keys change the field where its cursor is', async () => {
  const cases: [text: string, start: number, end: number, keys: string[], result: string][] = [
    ['abcd', 2, 2, ['x', '空格'], 'abx |cd'],
    ['abcd', 1, 3, ['x'], 'ax|d'],
    ['abcd', 2, 2, ['删除'], 'a|cd'],
    ['abcd', 0, 3, ['删除'], '|d'],
    ['abcd', 0, 0, ['删除'], '|abcd'],
    ['a🌾b', 3, 3, ['删除'], 'a|b'],
    ['abcdefg', 0, 0, ['x', 'y'], 'x|abcdefg'],
    ['abcdefgh', 2, 4, ['x', 'y', 'z'], 'abxy|efgh'],
  ];
  await password.click();
  const field = password.element() as HTMLInputElement;
  for (const [text, start, end, keys, result] of cases) {
    field.value = text;
    field.setSelectionRange(start, end);
    await tap(...keys);
    const { value, selectionEnd } = field;
    expect(`${value.slice(0, selectionEnd!)}|${value.slice(selectionEnd!)}`).toBe(result);
  }
});

test('both pages show their keys; upper case stays on, also beyond the symbols', async () => {
  const rows = () =>
    [...keyboard.element().querySelectorAll('div > div')].map((row) => row.textContent);
  await password.click();
  expect(rows()).toEqual([
    '青岚保险安全键盘',
    '1234567890',
    'qwertyuiop',
    'asdfghjkl',
    'zxcvbnm',
    '#+=空格完成',
  ]);
  await tap('大写', 'Q', '1', '#+=');
  expect(rows()).toEqual([
    '青岚保险安全键盘',
    '[]{}#%^*+=',
    '-/:;()$&@"',
    '_\\|~<>€£¥.',
    ".,?!'",
    'ABC/123空格完成',
  ]);
  await tap('@', 'ABC/123', 'W');
  await expect.element(password).toHaveValue('Q1@W');
});

test('holding delete empties the field', async () => {
  await password.click();
  await tap('a', 'b', 'c');
  await key('删除').click({ delay: 600 });
  await expect.element(password).toHaveValue('');
});

/** The browser's own click for a screen reader: at once, and with the focus first. */
function clickUntouched(name: string) {
  const button = key(name).element() as HTMLElement;
  button.focus();
  for (const type of ['pointerdown', 'pointerup', 'click']) {
    const pointer = { pointerId: 1, pointerType: 'mouse' };
    button.dispatchEvent(new PointerEvent(type, { bubbles: true, ...pointer }));
  }
}

test('a screen reader types and deletes by clicking', async () => {
  await password.click();
  (key('k').element() as HTMLElement).click();
  await expect.element(password).toHaveValue('k');

  for (const name of ['e', 'y', '删除']) {
    clickUntouched(name);
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
  // Long enough for a held key.
  await new Promise((resolve) => setTimeout(resolve, 600));
  await expect.element(password).toHaveValue('ke');
  await expect.element(password).toHaveFocus();
});

test('a touch types once where the click after it names no pointer', async () => {
  await password.click();
  const button = key('k').element();
  const touch = { bubbles: true, pointerId: 1, pointerType: 'touch' };
  for (const type of ['pointerdown', 'pointerup']) {
    button.dispatchEvent(new PointerEvent(type, touch));
  }
  button.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  await expect.element(password).toHaveValue('k');
});

test('a screen reader types with a key that a finger has touched before', async () => {
  await password.click();
  const { x, y } = key('k').element().getBoundingClientRect();
  await sendTouch('touchStart', [[x + 5, y + 5]]);
  await sendTouch('touchEnd', []);
  await expect.element(password).toHaveValue('k');
  await new Promise((resolve) => setTimeout(resolve, 600));
  (key('k').element() as HTMLElement).click();
  await expect.element(password).toHaveValue('kk');
});

test('two thumbs type in the order in which they touch', async () => {
  await password.click();
  const points = [...'thequick'].map((name): [number, number] => {
    const { x, y, width, height } = key(name).element().getBoundingClientRect();
    return [x + width / 2, y + height / 2];
  });
  for (let i = 0; i < points.length; i += 2) {
    await sendTouch('touchStart', points.slice(i, i + 1));
    await sendTouch('touchStart', points.slice(i, i + 2));
    await sendTouch('touchEnd', []);
  }
  await expect.element(password).toHaveValue('thequick');
  await expect.element(password).toHaveFocus();
});

test('the keyboard stays for the next secure field and goes for any other', async () => {
  await password.click();
  await tap('大写', 'A');
  const shown = keyboard.element();
  await again.click();
  await tap('B');
  await expect.element(again).toHaveValue('B');
  expect(keyboard.element()).toBe(shown);

  await account.click();
  await expect.element(keyboard).not.toBeInTheDocument();
  await expect.element(account).toHaveFocus();

  // Opened anew it starts anew.
  await again.click();
  await expect.element(key('a')).toBeVisible();
});

test('the keyboard stays when the whole page loses the focus for a while', async () => {
  await password.click();
  // The browser reports it like this, and leaves the field active.
  password.element().dispatchEvent(new FocusEvent('focusout', { bubbles: true }));
  await new Promise((resolve) => setTimeout(resolve, 50));
  await expect.element(keyboard).toBeVisible();
});

test('done and the back button end the editing and stay on the page', async () => {
  for (const end of [() => key('完成').click(), async () => history.back()]) {
    await password.click();
    await end();
    await expect.element(keyboard).not.toBeInTheDocument();
    await expect.element(password).not.toHaveFocus();
  }
  expect(pressed, 'nothing beneath the key was hit').toBe(0);
});

test('the application ends above the keyboard, with the field in view', async () => {
  const form = document.querySelector('form')!;
  expect(form.getBoundingClientRect().bottom).toBe(innerHeight);
  await again.click();
  await expect.element(keyboard).toBeVisible();
  const { top, height } = keyboard.element().getBoundingClientRect();
  expect(height).toBeCloseTo(innerWidth * 0.75, 1);
  expect(form.getBoundingClientRect().bottom).toBeCloseTo(top, 1);
  expect(again.element().getBoundingClientRect().bottom).toBeLessThan(top);

  await userEvent.keyboard('{Tab}');
  await expect.poll(() => form.getBoundingClientRect().bottom).toBe(innerHeight);
});

test('a button of the lifted page is hit, however slowly it is pressed', async () => {
  await password.click();
  await expect.element(keyboard).toBeVisible();
  await page.getByRole('button', { name: '登录' }).click({ delay: 100 });
  expect(pressed).toBe(1);
  await expect.element(keyboard).not.toBeInTheDocument();
});
