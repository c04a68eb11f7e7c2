import { beforeEach, expect, test } from 'vitest';
import { LocationDataModel } from '@/model/common/location_data_model';
import { UserInfo } from '@/model/user/user_info';
import {
  calculateAzimuth,
  orientationOf,
  quarterTurns,
} from '@/pages/workBench/commonTools/camera_orientation';
import { stampPhoto } from '@/pages/workBench/commonTools/watermark_image';
import { readQrCodes } from '@/platform/qr_codes';
import { settings } from '@/platform/settings';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { drawPicture } from '../../../support/pictures';

beforeEach(() => {
  settings.aesKey = '0123456789abcdef';
});

/** Stamps a picture whose left half is red and whose right half is green. */
async function stamp(
  [width, height]: [number, number],
  { latitude = '33.5', longitude = '119.1', turns = 0 } = {},
): Promise<Blob> {
  const halves = await createImageBitmap(await drawPicture(width, height));
  return stampPhoto(new VideoFrame(halves, { timestamp: 0 }), turns, {
    location: LocationDataModel.fromJson({ latitude, longitude }),
    address: '江苏省淮安市泽安县稻香镇新圩村',
    time: '2026-05-17 10:08',
    user: UserInfo.with({ usercode: 'lihua', username: '李华' }),
  });
}

async function pixels(picture: Blob) {
  const bitmap = await createImageBitmap(picture);
  const context = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d')!;
  context.drawImage(bitmap, 0, 0);
  return {
    size: [bitmap.width, bitmap.height],
    at(x: number, y: number) {
      const [red = 0, green = 0, blue = 0] = context.getImageData(x, y, 1, 1).data;
      if (red > 200 && green > 200 && blue > 200) return 'white';
      if (red > 200) return 'red';
      return green > 200 ? 'green' : 'other';
    },
  };
}

test('the photo stands above a white band as the user saw it, turned upright', async () => {
  const narrow = await pixels(await stamp([720, 1280]));
  expect(narrow.size).toEqual([1080, 2136]);
  expect([narrow.at(10, 10), narrow.at(1070, 1910), narrow.at(700, 2000)]).toEqual([
    'red',
    'green',
    'white',
  ]);

  // The left half of the picture lands below or above, by the way it is turned.
  for (const [turns, top, bottom] of [
    [3, 'green', 'red'],
    [1, 'red', 'green'],
  ] as const) {
    const turned = await pixels(await stamp([1080, 1920], { turns }));
    expect(turned.size).toEqual([1920, 1296]);
    expect([turned.at(1900, 20), turned.at(1900, 1060)]).toEqual([top, bottom]);
  }

  // A camera that lies on its side loses nothing either.
  const wide = await pixels(await stamp([640, 480]));
  expect(wide.size).toEqual([640, 576]);
  expect(wide.at(630, 470)).toBe('green');
});

test('the QR code says where the photo was taken, and proves it', async () => {
  const picture = await stamp([1080, 1920], {
    latitude: '30.123456789',
    longitude: '120.987654321',
  });
  const [code = ''] = await readQrCodes(picture);
  const { sc, ...facts } = JSON.parse(code);
  expect(JSON.stringify(facts)).toBe(
    '{"lat":"30.123456","lng":"120.987654","uc":"lihua","un":"李华"}',
  );
  expect(EncryptUtils.aesDecrypt(sc)).toBe('30.123456');
  const [short = ''] = await readQrCodes(await stamp([720, 1280], { latitude: '9.5' }));
  expect(JSON.parse(short)).toMatchObject({ lat: '9.5', lng: '119.1' });
});

test('without a cipher there is no picture', async () => {
  settings.aesKey = '';
  await expect(stamp([64, 64])).rejects.toThrow('cipher key');
});

test('a picture is turned by the way in which the phone was held', () => {
  for (const [x, y, orientation, back, front] of [
    [0, 9.8, 0, 0, 0],
    [6.9, 6.9, 0, 0, 0],
    [9.8, 0, 1, 3, 1],
    [0, -9.8, 2, 0, 0],
    [-9.8, 0, 3, 1, 3],
  ] as const) {
    const found = orientationOf([x, y, 1])!;
    expect(found).toBe(orientation);
    expect([quarterTurns(found, 'back'), quarterTurns(found, 'front')]).toEqual([back, front]);
  }
  expect(orientationOf([0.3, -0.2, 9.8])).toBeNull();
});

test('the direction is that of the view, or of the top edge of a phone that lies flat', () => {
  expect(calculateAzimuth([0, 9.8, 0], [0, -40, -20])).toBeCloseTo(358);
  expect(calculateAzimuth([0, 9.8, 0], [-20, -40, 0])).toBeCloseTo(88);
  expect(calculateAzimuth([0, 0, 9.8], [0, 20, -40])).toBeCloseTo(358);
  expect(calculateAzimuth([9.8, 0, 0], [-40, 0, -20])).toBeCloseTo(358);
});
