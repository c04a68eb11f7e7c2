import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { DeleteButton } from '@/widgets/controls/delete_button';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { StepEditor } from '@/widgets/controls/step_editor';
import { doubleTap } from '../../support/fingers';

async function tapTwice(name: string) {
  const { x, y } = page.getByRole('button', { name }).first().element().getBoundingClientRect();
  await doubleTap(x + 10, y + 10);
}

test('a double tap deletes one line, not the next one, too', async () => {
  const lines = ['小麦', '水稻', '玉米'];
  const draw = () =>
    lines.map((line) => (
      <div key={line}>
        <DeleteButton
          onPressed={() => {
            lines.splice(lines.indexOf(line), 1);
            screen.rerender(draw());
          }}
        />
      </div>
    ));
  const screen = await render(draw());
  await tapTwice('删除');
  expect(lines).toEqual(['水稻', '玉米']);
});

test('a double tap leads one step on, and does not save a step that was never seen', async () => {
  const pressed: string[] = [];
  const draw = (step: number) => (
    <StepEditor
      steps={['缴费计划', '特约信息']}
      current={step}
      onStep={() => {}}
      actions={
        <PrimaryButton
          text={step ? '保存' : '下一步'}
          onPressed={() => {
            pressed.push(step ? '保存' : '下一步');
            screen.rerender(draw(1));
          }}
        />
      }
    >
      {null}
    </StepEditor>
  );
  const screen = await render(draw(0));
  await tapTwice('下一步');
  expect(pressed).toEqual(['下一步']);
  await page.getByRole('button', { name: '保存' }).click();
  expect(pressed).toEqual(['下一步', '保存']);
});
