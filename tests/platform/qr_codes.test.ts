import { expect, test, vi } from 'vitest';
import { readQrCodes } from '@/platform/qr_codes';
import { drawPicture } from '../support/pictures';
import { drawCodes } from '../support/qr_codes';

const tag = '耳标 320832100004567';
const watermark = JSON.stringify({ lat: '33.024817', lng: '119.036254', un: '李华' });

test('finds all codes of a photo, from its top to its bottom', async () => {
  expect(await readQrCodes(await drawCodes(tag, watermark))).toEqual([tag, watermark]);
  expect(await readQrCodes(await drawCodes(watermark, tag))).toEqual([watermark, tag]);
  expect(await readQrCodes(await drawPicture(4000, 3000))).toEqual([]);
  await expect(readQrCodes(new Blob(['no picture']))).rejects.toThrow();
});

test.for([
  [
    ['ean_13', 'qr_code'],
    ['upper', 'lower'],
  ],
  // As on phones whose system comes without the part that reads codes.
  [[], [tag]],
])('asks the phone’s own detector when it reads %o', async ([formats, texts]) => {
  const found = [
    { rawValue: 'lower', boundingBox: { y: 900 } },
    { rawValue: 'upper', boundingBox: { y: 30 } },
  ];
  class BarcodeDetector {
    static getSupportedFormats = async () => formats;
    detect = async () => found;
  }
  vi.stubGlobal('BarcodeDetector', BarcodeDetector);
  expect(await readQrCodes(await drawCodes(tag))).toEqual(texts);
});
