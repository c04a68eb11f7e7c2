export class RegexUtil {
  /** Whether the pattern occurs in the text; never in an empty one. */
  static matches(pattern: string | RegExp, text: string): boolean {
    return text !== '' && new RegExp(pattern).test(text);
  }

  /** Whether the text contains a Chinese character. */
  static isZh(text: string): boolean {
    return text === '〇' || RegexUtil.matches(/[\u4e00-\u9fa5]/, text);
  }

  static isMobileSimple(text: string): boolean {
    return RegexUtil.matches(/^1\d{10}$/, text);
  }

  /** 8 to 26 characters of at least three kinds: capitals, small letters, digits and all others. */
  static isLegalPassword(text: string): boolean {
    const kinds = [/[A-Z]/, /[a-z]/, /\d/, /[^A-Za-z\d]/].filter((kind) => kind.test(text));
    return text.length >= 8 && text.length <= 26 && kinds.length >= 3;
  }
}
