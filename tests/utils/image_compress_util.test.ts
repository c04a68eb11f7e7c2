import { expect, test } from 'vitest';
import { temporary } from '@/platform/folders';
import { ImageCompressUtil } from '@/utils/image_compress_util';
import { drawPicture, paintNoise } from '../support/pictures';

const enoughBytes = 2_097_152;

/** A photo of exactly that many bytes: what follows a JPEG's end is no part of the picture. */
const photoOf = (jpeg: BlobPart[], bytes: number, name = 'IMG.jpg') => {
  const padding = new Uint8Array(bytes - new Blob(jpeg).size);
  return new File([...jpeg, padding], name, { type: 'image/jpeg' });
};

/** The camera's note that the picture must be turned by a quarter to stand upright. */
const lyingOnItsSide = new Uint8Array([
  ...[0xff, 0xe1, 0, 34, ...new TextEncoder().encode('Exif\0\0MM\0*'), 0, 0, 0, 8],
  ...[0, 1, 0x01, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0],
]);

test('a photo of 2 MB stays as it is, a larger one becomes a temporary file', async () => {
  const jpeg = [await drawPicture(300, 200)];
  const small = photoOf(jpeg, enoughBytes);
  expect(await ImageCompressUtil.quickCompress(small)).toBe(small);

  const names = ['a.b.jpeg', 'photo'];
  const photos = await Promise.all(
    names.map((name) => ImageCompressUtil.quickCompress(photoOf(jpeg, enoughBytes + 1, name))),
  );
  expect(photos.map(({ name }) => name.replace(/\d{13}/, 'now'))).toEqual([
    'compressed_now.jpeg',
    'compressed_now.jpg',
  ]);
  for (const photo of photos) {
    expect(photo.size).toBeLessThan(10_000);
    expect((await temporary.read(photo.name))?.size).toBe(photo.size);
    expect(await createImageBitmap(photo)).toMatchObject({ width: 300, height: 200 });
  }
});

test('smaller photos of earlier days are deleted', async () => {
  const hour = 60 * 60 * 1000;
  const [earlier, yesterday] = [Date.now() - hour, Date.now() - 25 * hour];
  for (const time of [earlier, yesterday]) await temporary.write(`compressed_${time}.jpg`, 'photo');
  const photo = photoOf([await drawPicture(300, 200)], enoughBytes + 1);
  const { name } = await ImageCompressUtil.compressImage(photo);

  const names = [];
  for await (const left of (await temporary.directory()).keys()) names.push(left);
  expect(names.sort()).toEqual([`compressed_${earlier}.jpg`, name]);
});

test('a large photo shrinks to 1920 pixels, upright and without the notes of the camera', async () => {
  const jpeg = await drawPicture(4000, 3000);
  const photo = photoOf([jpeg.slice(0, 2), lyingOnItsSide, jpeg.slice(2)], enoughBytes + 1);
  const smaller = await ImageCompressUtil.compressImage(photo);
  expect(await smaller.text()).not.toContain('Exif');

  const bitmap = await createImageBitmap(smaller);
  expect(bitmap).toMatchObject({ width: 1920, height: 2560 });
  const context = new OffscreenCanvas(1920, 2560).getContext('2d')!;
  context.drawImage(bitmap, 0, 0);
  const [top, bottom] = [100, 2400].map((y) => context.getImageData(900, y, 1, 1).data);
  expect(top![0]).toBeGreaterThan(240);
  expect(bottom![1]).toBeGreaterThan(240);
});

test('a photo that never gets small enough comes back as small as it gets', async () => {
  const photo = new File([await drawPicture(1000, 6000, paintNoise)], 'IMG.jpg');
  const smaller = await ImageCompressUtil.compressImage(photo);
  expect(smaller.size).toBeGreaterThan(enoughBytes);
  expect(smaller.size).toBeLessThan(photo.size / 2);
  expect(await createImageBitmap(smaller)).toMatchObject({ width: 1000, height: 6000 });
});

test('what cannot be read as a picture, or no longer at all, is given back', async () => {
  const document = new File([new Uint8Array(enoughBytes + 1)], 'a.heic');
  expect(await ImageCompressUtil.compressImage(document)).toBe(document);

  await temporary.write('a.jpg', document);
  const gone = (await temporary.read('a.jpg'))!;
  await temporary.clear();
  expect(await ImageCompressUtil.compressImage(gone)).toBe(gone);
});
