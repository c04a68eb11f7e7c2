import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import WebViewPlumePage from '@/pages/common/webview_plume_page';

test('a web page opened without a network comes with the network', async () => {
  const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  await render(<WebViewPlumePage />);
  await expect.element(page.getByText('网络连接中断')).toBeVisible();
  connection.mockReturnValue(true);
  dispatchEvent(new Event('online'));
  await expect.element(page.getByTitle('青岚保险')).toBeVisible();
});
