import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { RiskKinds } from '@/widgets/controls/risk_kinds';
import { recordToasts } from '../../support/toasts';

const heard = vi.fn();

function Kinds() {
  const [chosen, setChosen] = useState(['1', '2']);
  const change = (codes: string[]) => {
    heard(codes);
    setChosen(codes);
  };
  return <RiskKinds kinds={{ 1: '种植险', 2: '养殖险' }} chosen={chosen} onChanged={change} />;
}

test('any kinds can be on, but one always is', async () => {
  const toasts = recordToasts();
  await render(<Kinds />);
  await page.getByText('种植险').click();
  await page.getByText('养殖险').click();
  await vi.waitFor(() => expect(toasts).toEqual(['至少包含一个险种']));
  await page.getByText('种植险').click();
  expect(heard.mock.calls).toEqual([[['2']], [['2', '1']]]);
});
