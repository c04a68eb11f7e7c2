import { expect, test } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { ImageCacheManager } from '@/services/common/image_cache_manager';

test('photos of the older store are read in order and deleted', async () => {
  const key = 'T3208322026000118_32083200';
  const photos = ['一', '二'].map((fileName) => JSON.stringify({ fileName, base64Image: 'AAAA' }));
  await CacheManager.open('IMAGECACHEBOXNAME').save(key, photos);

  const store = ImageCacheManager.getInstance();
  const read = await store.getLocalImages(key);
  expect(read.map(({ fileName }) => fileName)).toEqual(['一', '二']);
  expect(read[0]).toMatchObject({ base64Image: 'AAAA', fileId: '' });

  await store.deleteImages(key);
  await store.deleteImages(key);
  expect(await store.getLocalImages(key)).toEqual([]);
});
