import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { WebViewPage } from '@/pages/common/webview_page';
import { openScreen } from '../support/screens';

test('the browser shows its page and loads it anew', async () => {
  const url = 'https://gateway.invalid/app/agriculture/ovk-map/#/?APP=1';
  await openScreen(WebViewPage, { map: { url, title: '' } });
  const frame = page.getByTitle('青岚保险').element() as HTMLIFrameElement;
  expect(frame.src).toBe(url);
  await page.getByRole('button', { name: '刷新' }).click();
  await expect.poll(() => frame.isConnected).toBe(false);
  await expect.element(page.getByTitle('青岚保险')).toHaveAttribute('src', url);
});
