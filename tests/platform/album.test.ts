import { afterEach, expect, test, vi } from 'vitest';
import { saveToAlbum } from '@/platform/album';

afterEach(() => {
  for (const name of ['standalone', 'share']) Reflect.deleteProperty(navigator, name);
});

test.for([
  ['is saved once it is shared', '照片', '照片.jpg', async () => {}, true],
  [
    'isn’t when the user changes their mind',
    '1.png',
    '1.png',
    () => Promise.reject(new Error()),
    false,
  ],
] as const)('on an iPhone a picture %s', async ([, name, shared, answer, isSaved]) => {
  const share = vi.fn(answer);
  Object.assign(navigator, { standalone: true, share });
  const download = vi.spyOn(HTMLAnchorElement.prototype, 'click');
  const picture = await new OffscreenCanvas(1, 1).getContext('2d')!.canvas.convertToBlob();
  expect(await saveToAlbum(picture, name)).toBe(isSaved);
  expect(share).toHaveBeenCalledWith({ files: [expect.objectContaining({ name: shared })] });
  expect(download).not.toHaveBeenCalled();
});
