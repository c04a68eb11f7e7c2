import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import AreaConvertPage from '@/pages/workBench/commonTools/area_convert_page';
import { recordToasts } from '../../../support/toasts';

test('converts what is typed, in both directions, and keeps the result while no number stands there', async () => {
  const toasts = recordToasts();
  await render(<AreaConvertPage />);
  const input = page.getByRole('textbox');
  const result = page.getByRole('status');
  const check = async (typed: string, expected: string) => {
    await input.fill(typed);
    await expect.element(result).toHaveTextContent(expected);
  };

  await check('0', '0.0000');
  await check('1000', '1.5000');
  await page.getByRole('button', { name: '交换单位' }).click();
  await expect.element(result).toHaveTextContent('666666.6000');
  await check('1', '666.6666');
  await expect.element(result).toHaveAccessibleName('平方米');
  expect(toasts).toEqual([]);

  for (const text of ['-5', 'abc', '1.2.3']) await check(text, '666.6666');
  expect(toasts).toEqual(Array(3).fill('只能输入数字'));
  await input.fill('');
  await expect.element(result).toBeEmptyDOMElement();
});
