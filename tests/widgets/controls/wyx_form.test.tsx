import type { ComponentProps } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { OVKForm } from '@/widgets/controls/ovk_form';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { WYXForm } from '@/widgets/controls/wyx_form';

type Row = ComponentProps<typeof WYXForm>;

test.each<[string, Row, string | null]>([
  ['an empty input', { labelType: 'input', required: true }, '请输入申请理由'],
  ['an input of spaces', { labelType: 'input', required: true, value: ' ' }, null],
  ['an empty choice', { labelType: 'select', required: true }, '请选择申请理由'],
  ['a choice of spaces', { labelType: 'select', required: true, value: ' ' }, '请选择申请理由'],
  ['a row that may be empty', { labelType: 'input' }, null],
  ['its own check', { value: '1', required: true, formvalidator: (text) => `${text}？` }, '1？'],
  ['its own check without a message', { formvalidator: () => '' }, ''],
])('the form checks %s', async (_, row, error) => {
  const form = new OVKFormState();
  await render(
    <OVKForm state={form}>
      <WYXForm title="申请理由" {...row} />
    </OVKForm>,
  );
  expect(form.validate()).toBe(error === null);
  expect(form.firstError).toBe(error ?? '');
});

test('a check goes down the screen to the first message, which is read out', async () => {
  const form = new OVKFormState();
  const last = vi.fn();
  const draw = (isUnit: boolean, type = '') => (
    <OVKForm state={form}>
      <WYXForm formvalidator={() => (isUnit ? null : '')} />
      {isUnit && <WYXForm title="单位性质" labelType="select" required />}
      <WYXForm title="证件类型" value={type} labelType="select" required />
      <WYXForm formvalidator={last} />
    </OVKForm>
  );
  const { rerender } = await render(draw(false));
  expect(form.validate()).toBe(false);
  expect(form.firstError).toBe('请选择证件类型');
  expect(last).not.toHaveBeenCalled();
  await expect.element(page.getByText(form.firstError)).toBeInTheDocument();

  // A row that appears later is checked in its place.
  await rerender(draw(true));
  form.validate();
  expect(form.firstError).toBe('请选择单位性质');

  await rerender(draw(false, '居民身份证'));
  expect(form.validate()).toBe(false);
  expect(form.firstError).toBe('');
  expect(last).toHaveBeenCalledOnce();
});

test('what was typed counts, whether or not the screen keeps it', async () => {
  const form = new OVKFormState();
  const draw = () => (
    <OVKForm state={form}>
      <WYXForm title="邮箱" labelType="input" required />
    </OVKForm>
  );
  const { rerender } = await render(draw());
  expect(form.validate()).toBe(false);
  await userEvent.type(page.getByRole('textbox', { name: '邮箱' }), 'li@sui.example');
  await rerender(draw());
  expect(form.validate()).toBe(true);
  expect(form.firstError).toBe('');
});
