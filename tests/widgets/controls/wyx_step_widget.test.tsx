import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { WYXStepWidget } from '@/widgets/controls/wyx_step_widget';

const steps = ['报案', '查勘', '支付', '报告'];

test.each([
  { currentStep: 1, maxStep: 0, pictures: ['enable', 'current', 'unable', 'unable'] },
  { currentStep: 0, maxStep: 2, pictures: ['current', 'enable', 'enable', 'unable'] },
])('steps up to the furthest one are reached: $currentStep, $maxStep', async (props) => {
  const onTap = vi.fn();
  await render(<WYXStepWidget steps={steps} onTap={onTap} {...props} />);
  const icons = page.getByText(/^\d$/).elements();
  expect(
    icons.map((icon) => getComputedStyle(icon).backgroundImage.match(/step_(\w+)/)?.[1]),
  ).toEqual(props.pictures);
  await page.getByText('报告').click();
  expect(onTap.mock.calls).toEqual([[3]]);
});
