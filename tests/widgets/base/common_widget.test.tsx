import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CommonWidget } from '@/widgets/base/common_widget';
import { recordToasts } from '../../support/toasts';

test('the copy icon of a list copies exactly its text, also none', async () => {
  const toasts = recordToasts();
  const write = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  const { rerender } = await render(CommonWidget.copyWidget('T1 '));
  await page.getByRole('button', { name: '复制' }).click();
  await rerender(CommonWidget.copyWidget(''));
  await page.getByRole('button', { name: '复制' }).click();
  expect(write.mock.calls).toEqual([['T1 '], ['']]);
  expect(toasts).toEqual(['内容已复制到您的粘贴板', '内容已复制到您的粘贴板']);
});
