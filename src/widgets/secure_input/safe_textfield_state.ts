// A password that its field knows only as cipher text. While it is hidden the field shows masks, and
// a mask that is still there after an edit stands for the character it stood for before.
import { EncryptUtils } from '@/utils/encrypt_utils';

const mask = '•';

export class SafePwdTextFieldState {
  cipherText = '';
  obscured = true;

  /** What the field shows. */
  get text(): string {
    const password = EncryptUtils.aesDecrypt(this.cipherText);
    return this.obscured ? mask.repeat([...password].length) : password;
  }

  /** Takes over what the user made of the shown text; the cursor stands behind the change. */
  edit(text: string, cursor: number): void {
    const password = this.obscured ? this.unmask(text, cursor) : text;
    this.cipherText = EncryptUtils.aesEncrypt(password);
  }

  private unmask(text: string, cursor: number) {
    const characters = [...EncryptUtils.aesDecrypt(this.cipherText)];
    const end = Math.max(0, characters.length - (text.length - cursor));
    const untouched = text.search(/[^•]|$/);
    const start = Math.min(untouched, cursor, end);
    // Masks can also come from the clipboard, where they stand for nothing.
    characters.splice(start, end - start, ...text.slice(start, cursor).replaceAll(mask, ''));
    return characters.join('');
  }
}
