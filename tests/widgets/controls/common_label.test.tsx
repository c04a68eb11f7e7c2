import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CommonLabel, type CommonLabelProps } from '@/widgets/controls/common_label';
import { recordToasts } from '../../support/toasts';

const title = '投保方式';
const choose = () => {};

test.each<[string, CommonLabelProps, string]>([
  ['asks for a choice', { labelType: 'select', selectCallback: choose }, '请选择'],
  ['says what to choose', { labelType: 'date', hintText: '起保日期' }, '请选择起保日期'],
  ['shows the choice', { labelType: 'select', value: '统一投保' }, '统一投保'],
  ['asks for no choice that is fixed', { labelType: 'select', enableEdit: false }, ''],
  ['shows a fixed input as text', { labelType: 'input', value: '12', enableEdit: false }, '12'],
  ['has no hint for a text', { hintText: '起保日期' }, ''],
])('a row %s', async (_, row, shown) => {
  const { container } = await render(<CommonLabel title={title} {...row} />);
  expect(container.textContent).toBe(title + shown);
});

test('the whole row opens the picker or the keyboard, and a control at its end is its own', async () => {
  const selectCallback = vi.fn();
  const onPressed = vi.fn();
  await render(
    <>
      <CommonLabel title="证件类型" labelType="select" selectCallback={selectCallback} />
      <CommonLabel
        title="验证码"
        labelType="input"
        keyboardType="numeric"
        suffixWidget={
          <button type="button" onClick={onPressed}>
            获取
          </button>
        }
      />
    </>,
  );
  const tapEdge = (name: string) => {
    const { bottom } = page.getByText(name).element().getBoundingClientRect();
    return userEvent.click(document.body, { position: { x: 2, y: bottom + 8 } });
  };
  await tapEdge('证件类型');
  expect(selectCallback.mock.calls).toEqual([[]]);

  await page.getByRole('button', { name: '获取' }).click();
  expect(onPressed).toHaveBeenCalledOnce();
  const field = page.getByRole('textbox', { name: '验证码' });
  await expect.element(field).not.toHaveFocus();
  await tapEdge('验证码');
  await expect.element(field).toHaveFocus();
  expect((field.element() as HTMLElement).inputMode).toBe('numeric');
});

test('a long text is seen whole where the browser lets no field grow by itself', async () => {
  vi.spyOn(CSS, 'supports').mockReturnValue(false);
  const name = '泽安县稻香镇新圩村农业生产资料供销专业合作社';
  const draw = (value: string) => (
    <div style={{ width: 300, height: 200, overflow: 'auto', overflowAnchor: 'none' }}>
      <style>{'textarea { field-sizing: fixed !important }'}</style>
      <p style={{ height: 200 }} />
      <CommonLabel title="投保人" labelType="input" value={value} />
    </div>
  );
  const { rerender } = await render(draw(name));
  const field = page.getByRole('textbox', { name: '投保人' });
  const hidden = () => field.element().scrollHeight - field.element().clientHeight;
  expect(hidden()).toBe(0);
  const form = field.element().closest<HTMLElement>('div[style]')!;
  form.style.display = 'none';
  await rerender(draw(name.repeat(2)));
  form.style.display = '';
  await expect.poll(hidden).toBe(0);
  expect(field.element().clientHeight).toBeGreaterThan(40);
  await field.fill(name.repeat(3));
  expect(hidden()).toBe(0);
  form.scrollTop = form.scrollHeight;
  const { scrollTop } = form;
  await userEvent.type(field, '社');
  expect(form.scrollTop).toBe(scrollTop);
  form.style.width = '200px';
  await expect.poll(hidden).toBe(0);
  const { clientHeight } = field.element();
  await field.fill('周德贵');
  expect(field.element().clientHeight).toBeLessThan(clientHeight / 3);
});

test('what is typed takes the place of a lone 0, wherever the field was tapped', async () => {
  await render(
    <>
      <CommonLabel title="残值" labelType="input" value="0" />
      <CommonLabel title="免赔额" labelType="input" value="20" />
    </>,
  );
  for (const [name, text] of [
    ['残值', '50'],
    ['免赔额', '5020'],
  ] as const) {
    const field = page.getByRole('textbox', { name });
    await field.click({ position: { x: 1, y: 8 } });
    await userEvent.keyboard('50');
    await expect.element(field).toHaveValue(text);
  }
});

test('a field is left by the done key or a tap elsewhere, each time once', async () => {
  const onEditingComplete = vi.fn();
  await render(
    <>
      <CommonLabel title="证件号" labelType="input" onEditingComplete={onEditingComplete} />
      <p>别处</p>
    </>,
  );
  const field = page.getByRole('textbox');
  await userEvent.type(field, '4401{Enter}');
  expect(onEditingComplete).toHaveBeenCalledTimes(1);
  await expect.element(field).toHaveValue('4401');
  await expect.element(field).not.toHaveFocus();
  await field.click();
  await page.getByText('别处').click();
  expect(onEditingComplete).toHaveBeenCalledTimes(2);
});

test('a long text stays one line of text, wraps, and keeps its beginning level with the title', async () => {
  const onChanged = vi.fn();
  await render(<CommonLabel title="详细地址" labelType="input" onChanged={onChanged} />);
  const field = page.getByRole('textbox');
  await field.fill('青岚省禾穗市丰收县稻香镇\n向阳村三组十八号村委会东侧二百米');
  expect(onChanged).toHaveBeenLastCalledWith(
    '青岚省禾穗市丰收县稻香镇 向阳村三组十八号村委会东侧二百米',
  );
  const { top, height } = field.element().getBoundingClientRect();
  expect(height).toBe(40);
  expect(page.getByText('详细地址').element().getBoundingClientRect().top).toBe(top);
});

test('copying says so once the text is on the clipboard, and not when it failed', async () => {
  const toasts = recordToasts();
  let finish = () => {};
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockReturnValueOnce(
    new Promise((resolve) => {
      finish = resolve;
    }),
  );
  await render(<CommonLabel title="报案号" value="4320260001" labelType="copy" />);
  await page.getByText('4320260001').click();
  expect(write).not.toHaveBeenCalled();
  const copy = page.getByRole('button', { name: '复制' });
  await copy.click();
  expect(write).toHaveBeenCalledWith('4320260001');
  expect(toasts).toEqual([]);
  finish();
  await expect.poll(() => toasts).toEqual(['复制成功']);

  write.mockRejectedValueOnce(new Error('not allowed'));
  await copy.click();
  await expect.poll(() => toasts).toEqual(['复制成功', '复制失败']);
});
