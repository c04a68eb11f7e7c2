import { beforeEach, expect, test } from 'vitest';
import { settings } from '@/platform/settings';
import { checkKey, EncryptUtils } from '@/utils/encrypt_utils';

beforeEach(() => {
  settings.aesKey = '0123456789abcdef';
});

test('the cipher text is the one that the gateway makes of the same text', () => {
  // Made with `openssl enc -aes-128-ecb -base64 -A`.
  const cipherTexts = {
    abc: 'HSWCHD4xHuotTdhjOiXBtQ==',
    '密码 P@ss1234567890': '25pdO33GOaVEDfdUmqNswklN+8IweLeu39PrzMG4xi8=',
    '': '',
  };
  for (const [text, cipherText] of Object.entries(cipherTexts)) {
    expect(EncryptUtils.aesEncrypt(text)).toBe(cipherText);
    expect(EncryptUtils.aesDecrypt(cipherText)).toBe(text);
  }
});

test('a long text comes back whole', () => {
  const text = '青岚🌾'.repeat(100_000);
  expect(EncryptUtils.aesDecrypt(EncryptUtils.aesEncrypt(text))).toBe(text);
});

test('what was not encrypted with the key comes back as it is', () => {
  settings.aesKey = 'fedcba9876543210';
  for (const text of ['31.230416', '纬度', 'YWJj', 'HSWCHD4xHuotTdhjOiXBtQ==']) {
    expect(EncryptUtils.aesDecrypt(text)).toBe(text);
  }
});

test('a key of another length is refused, and nothing is given back in clear', () => {
  for (const key of ['', '0123456789abcde', '农0123456789abcde']) {
    settings.aesKey = key;
    expect(checkKey).toThrow('The cipher key');
    expect(() => EncryptUtils.aesEncrypt('secret')).toThrow('The cipher key');
  }
});
