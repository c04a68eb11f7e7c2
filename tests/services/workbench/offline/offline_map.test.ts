import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { documents } from '@/platform/folders';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { recordToasts } from '../../../support/toasts';

const installedVersion = () => CacheManager.openOffline().get('LOCAL_VERSION_GIS');
const read = async (name: string) => (await documents.read(`gis/${name}`))?.text();
const script = __MAP_FILES__.find((name) => name.endsWith('.js'))!;

test('the offline map is installed once per build, and counts as installed when it is', async () => {
  const toasts = recordToasts();
  const fetched = vi.spyOn(window, 'fetch');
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
  expect(await read('index.html')).toContain(script);
  expect(await read(script)).toContain('callHandler');

  fetched.mockClear();
  await OfflineService.copyDemoToSandBox();
  expect(fetched).not.toHaveBeenCalled();

  // An older build of the same version has a script of another name.
  await documents.write('gis/index.html', 'old');
  await documents.write('gis/assets/index-old.js', 'old');
  await documents.delete(`gis/${script}`);
  failOnce();
  await OfflineService.copyDemoToSandBox();
  expect([await read('index.html'), await read('assets/index-old.js')]).toEqual(['old', 'old']);
  await OfflineService.copyDemoToSandBox();
  expect(await read('index.html')).toContain(script);
  expect(await read('assets/index-old.js')).toBeUndefined();
});

test('where there is no service worker, the offline workbench opens all the same', async () => {
  await OfflineService.startLocalService();
  await OfflineService.closeLocalService();
  expect((await navigator.locks.query()).held).toEqual([]);
});
