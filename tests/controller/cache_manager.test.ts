import { expect, test, vi } from 'vitest';
import { cdp } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { restarted } from '../support/restart';

test('a value is read in the same step and after a restart', async () => {
  const saving = CacheManager.openOffline().save('ADMINISTRATION', { name: '淮安' });
  expect(await CacheManager.openOffline().get('ADMINISTRATION')).toEqual({ name: '淮安' });
  await saving;

  const { Box } = await restarted<typeof import('@/platform/boxes')>('platform/boxes.ts');
  expect((await Box.open('harvo_offline_box')).get('ADMINISTRATION')).toEqual({ name: '淮安' });
  expect(await CacheManager.openOffline().get('absent', '')).toBe('');
});

test('what is saved after the browser has closed the storage is stored, too', async () => {
  const box = CacheManager.openOffline();
  await box.save('before', 1);
  const browser = cdp() as unknown as { send(method: string, parameters: object): Promise<void> };
  await browser.send('Storage.clearDataForOrigin', {
    origin: location.origin,
    storageTypes: 'indexeddb',
  });
  await vi.waitFor(() => box.save('after', 2));

  const { Box } = await restarted<typeof import('@/platform/boxes')>('platform/boxes.ts');
  const { keys } = await Box.open('harvo_offline_box');
  expect(keys).toEqual(['after']);
});

test('clearing empties the box in use, or the named one', async () => {
  await CacheManager.init();
  const cases = [
    { manager: CacheManager.openData(), name: undefined, emptied: 'harvo_cache_box' },
    { manager: CacheManager.open(), name: 'harvo_data_box', emptied: 'harvo_data_box' },
    {
      manager: CacheManager.openCache(),
      name: 'harvo_data_box',
      emptied: 'harvo_cache_box',
      used: true,
    },
  ];
  const names = ['harvo_user_box', 'harvo_data_box', 'harvo_cache_box'];
  for (const { manager, name, emptied, used } of cases) {
    for (const box of names) await CacheManager.open(box).save('key', box);
    if (used) await manager.get('key');
    await manager.clear(name);
    for (const box of names) {
      expect(await CacheManager.open(box).get('key')).toBe(box === emptied ? null : box);
    }
  }
});

test('a timed value is given while it is young enough', async () => {
  const cache = CacheManager.openCache();
  vi.setSystemTime(new Date(2026, 4, 17, 10, 0, 0, 900));
  await cache.saveWithTime('answer', '[]');
  vi.setSystemTime(new Date(2026, 4, 17, 10, 4, 59));
  expect(await cache.getWithTime('answer', 300_000)).toBe('[]');
  // The stored time has no fractions of a second.
  vi.setSystemTime(new Date(2026, 4, 17, 10, 5, 0, 100));
  expect(await cache.getWithTime('answer', 300_000)).toBeNull();
  expect(await cache.get('answer')).toEqual({ time: '2026-05-17 10:00:00', data: '[]' });

  // The clock ran three days ahead, and was put right.
  vi.setSystemTime(new Date(2026, 4, 14, 10));
  expect(await cache.getWithTime('answer', 300_000)).toBeNull();
  expect(await cache.getWithTime('answer', 10_000 * 86_400_000)).toBe('[]');

  await cache.save('plain', '[]');
  expect(await cache.getWithTime('plain', 300_000)).toBeNull();
});
