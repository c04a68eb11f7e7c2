import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { WYXStyles } from '@/theme/wyx_styles';
import { ImageButton } from '@/widgets/controls/image_button';
import { RoundCheckBox } from '@/widgets/controls/round_check_box';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { WYXSearchBarWidget } from '@/widgets/controls/wyx_search_bar_widget';
import { WYXTextButton } from '@/widgets/controls/wyx_text_button';
import { WYXTextView } from '@/widgets/controls/wyx_text_view';

test("the back arrow of a title bar closes the screen and has the title's colour", async () => {
  const onBack = vi.fn();
  const titleStyle = WYXStyles.s18_cFFFFFFFF_bold;
  await render(<WYXAppBarWidget title="短信验证" titleStyle={titleStyle} onBack={onBack} />);
  const back = page.getByRole('button', { name: '返回' });
  await back.click();
  expect(onBack.mock.calls).toEqual([[]]);
  expect(getComputedStyle(back.element()).color).toBe('rgb(255, 255, 255)');
});

test('a search starts from the keyboard and from the button, also without a text', async () => {
  const onSearch = vi.fn();
  await render(<WYXSearchBarWidget onSearch={onSearch} showSuffixSearch />);
  await page.getByRole('button', { name: '搜索' }).click();
  await userEvent.type(page.getByPlaceholder('请输入投保单号'), '132{Enter}');
  expect(onSearch.mock.calls).toEqual([[''], ['132']]);
  expect(document.activeElement).toBe(document.body);
});

test('a remark outlives redraws until its owner gives another text', async () => {
  const { rerender } = await render(<WYXTextView text="原因" />);
  const box = page.getByRole('textbox');
  await userEvent.type(box, '一');
  await rerender(<WYXTextView text="原因" />);
  await expect.element(box).toHaveValue('原因一');
  await rerender(<WYXTextView text={null} />);
  await userEvent.tab();
  await expect.element(box).toHaveValue('');
});

test('an owner that keeps the text can take it back without having drawn it', async () => {
  let text = '';
  const draw = () => <WYXTextView text={text} onChanged={(typed) => (text = typed)} />;
  const { rerender } = await render(draw());
  const box = page.getByRole('textbox');
  await userEvent.type(box, '同意');
  await rerender(draw());
  await expect.element(box).toHaveValue('同意');
  await userEvent.type(box, '承保');
  expect(text).toBe('同意承保');
  text = '同意';
  await rerender(draw());
  // Not under the user's finger.
  await expect.element(box).toHaveValue('同意承保');
  await userEvent.tab();
  await expect.element(box).toHaveValue('同意');
});

test('a text button reacts only while enabled, and looks as its class name says', async () => {
  const style = document.head.appendChild(document.createElement('style'));
  style.textContent = '.confirm { border-color: red }';
  const onPressed = vi.fn();
  const draw = (enable: boolean) => (
    <WYXTextButton text="确定" className="confirm" enable={enable} onPressed={onPressed} />
  );
  const { rerender } = await render(draw(false));
  const button = page.getByRole('button');
  await button.click({ force: true });
  expect(onPressed).not.toHaveBeenCalled();
  await rerender(draw(true));
  await button.click();
  expect(onPressed.mock.calls).toEqual([[]]);
  expect(getComputedStyle(button.element()).borderColor).toBe('rgb(255, 0, 0)');
});

test('a check box shows what its owner gives it, and two taps before a redraw cancel out', async () => {
  const onChanged = vi.fn();
  await render(<RoundCheckBox value={false} size={17} onChanged={onChanged} label="同意" />);
  const box = page.getByRole('checkbox', { name: '同意' });
  await box.click();
  await userEvent.keyboard(' ');
  expect(onChanged.mock.calls).toEqual([[true], [false]]);
  await expect.element(box).not.toBeChecked();
});

test('a small control is 40 pixels large to the finger', async () => {
  await render(
    <div style={{ padding: 50 }}>
      <ImageButton image="/icon.svg" size={16} text="" />
    </div>,
  );
  const button = page.getByRole('button').element();
  const { left, top } = button.getBoundingClientRect();
  for (const [x, y] of [
    [-11, 8],
    [8, 27],
  ]) {
    expect(document.elementFromPoint(left + x, top + y)).toBe(button);
  }
});
