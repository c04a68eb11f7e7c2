import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { WelcomePage } from '@/pages/welcome_page/welcome_page';
import { Box } from '@/platform/boxes';
import { useSampleGateway } from '../../support/gateway';
import { openScreen } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

test('on a phone that is full, the user is told and goes on', async () => {
  useSampleGateway();
  const toasts = recordToasts();
  const opened = vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue(undefined);
  vi.spyOn(Box.prototype, 'put').mockRejectedValue(new DOMException('', 'QuotaExceededError'));
  const start = CacheManager.init().then(() => false);
  await openScreen(WelcomePage, { arguments: { start } });
  await page.getByRole('button', { name: '同意', exact: true }).click();
  await vi.waitFor(() => expect(opened).toHaveBeenCalledWith('/', { clearStack: true }));
  expect(toasts).toEqual(['手机存储空间不足，请清理后重试']);
});
