import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CacheManager } from '@/controller/cache/cache_manager';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { prepare } from '@/pages/welcome_page/prepare';
import { WelcomePage } from '@/pages/welcome_page/welcome_page';
import { Box } from '@/platform/boxes';
import { ScreenStack } from '@/widgets/base/screen_stack';
import { useSampleGateway } from '../support/gateway';
import { recordToasts } from '../support/toasts';

test('on a phone that is full, the user is told and goes on', async () => {
  useSampleGateway();
  const toasts = recordToasts();
  const opened = vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue(undefined);
  vi.spyOn(Box.prototype, 'put').mockRejectedValue(new DOMException('', 'QuotaExceededError'));
  const welcome = new ScreenRoute('', WelcomePage);
  welcome.arguments.start = CacheManager.init().then(() => false);
  navigator.push(welcome, () => {});
  await render(<ScreenStack />);
  await page.getByRole('button', { name: '同意', exact: true }).click();
  await vi.waitFor(() => expect(opened).toHaveBeenCalledWith('/', { clearStack: true }));
  expect(toasts).toEqual(['手机存储空间不足，请清理后重试']);
});

test('a browser that may store nothing is told of in the language of the user', async () => {
  const refusal = new DOMException('The request was denied.', 'SecurityError');
  vi.spyOn(window.navigator.locks, 'request').mockRejectedValue(refusal);
  await expect(prepare()).rejects.toThrow('手机存储无法打开');
});
