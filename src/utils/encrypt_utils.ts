// The cipher for short texts: AES-128-ECB with PKCS#7 padding, as Base64. The gateway and the QR codes
// of stored photographs use the same, so neither cipher nor key can change here alone.
import { ecb } from '@noble/ciphers/aes.js';
import { settings } from '@/platform/settings';
import { decodeBase64, encodeBase64 } from './base64';
import { LogUtil } from './log_util';

function cipher() {
  const key = new TextEncoder().encode(settings.aesKey);
  if (key.length !== 16) throw new Error(`The cipher key has ${key.length} bytes instead of 16`);
  return ecb(key);
}

/** Throws unless the key in the settings can be used; start-up asks before anything is typed. */
export function checkKey(): void {
  cipher();
}

export class EncryptUtils {
  /** The text in cipher; an empty one stays empty. Throws rather than give back the clear text. */
  static aesEncrypt(text: string): string {
    if (!text) return text;
    return encodeBase64(cipher().encrypt(new TextEncoder().encode(text)));
  }

  /** The clear text; a text that was never encrypted comes back as it is. */
  static aesDecrypt(text: string): string {
    if (!text) return text;
    try {
      const bytes = cipher().decrypt(decodeBase64(text));
      return new TextDecoder('utf-8', { ignoreBOM: true }).decode(bytes);
    } catch (error) {
      LogUtil.get().debug(`AES decryption failed: ${error}`);
      return text;
    }
  }
}
