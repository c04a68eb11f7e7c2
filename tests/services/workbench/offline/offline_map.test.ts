import { expect, onTestFinished, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { documents } from '@/platform/folders';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { recordToasts } from '../../../support/toasts';

const installedVersion = () => CacheManager.openOffline().get('LOCAL_VERSION_GIS');
const page = async () => (await documents.read('gis/index.html'))?.text();

test('the offline map is installed once per version, and counts as installed when it is', async () => {
  const toasts = recordToasts();
  const fetched = vi.spyOn(window, 'fetch');
  onTestFinished(() => fetched.mockRestore());
  /** One file is missing, which turns out when the others have come. */
  const failOnce = () =>
    fetched.mockImplementationOnce(async () => {
      await new Promise((resolve) => setTimeout(resolve, 100));
      return new Response(null, { status: 404 });
    });
  failOnce();
  await OfflineService.copyDemoToSandBox();
  expect(await installedVersion()).toBeNull();
  await vi.waitFor(() => expect(toasts).toEqual(['离线地图安装失败，请重新打开离线工作台']));

  await OfflineService.copyDemoToSandBox();
  expect(await installedVersion()).toBe(__APP_VERSION__);
  expect(await page()).toContain('离线地图');
  expect(await documents.size('gis/css/map.css')).toBeGreaterThan(0);

  await documents.write('gis/index.html', 'old');
  await OfflineService.copyDemoToSandBox();
  expect(await page()).toBe('old');
  await CacheManager.openOffline().save('LOCAL_VERSION_GIS', '0.9.0');
  await documents.write('gis/css/map.css', 'old');
  failOnce();
  await OfflineService.copyDemoToSandBox();
  expect([await page(), await documents.size('gis/css/map.css')]).toEqual(['old', 3]);
  await OfflineService.copyDemoToSandBox();
  expect(await page()).toContain('离线地图');
});

test('where there is no service worker, the offline workbench opens all the same', async () => {
  await OfflineService.startLocalService();
  await OfflineService.closeLocalService();
  expect((await navigator.locks.query()).held).toEqual([]);
});
