import { expect, test } from 'vitest';
import { decodeBase64, encodeBase64, fileToBase64 } from '@/utils/base64';

test('bytes become Base64 and come back, however many there are', async () => {
  const photograph = new Uint8Array(4_000_001).map((_, index) => index * 7);
  for (const bytes of [new Uint8Array(), new Uint8Array([0, 255, 62]), photograph]) {
    const text = encodeBase64(bytes);
    expect((await fileToBase64(new Blob([bytes]))) === text).toBe(true);
    const back = decodeBase64(text);
    expect(back.length).toBe(bytes.length);
    expect(back.every((byte, index) => byte === bytes[index])).toBe(true);
  }
  expect(encodeBase64(new TextEncoder().encode('农'))).toBe('5Yac');
});
