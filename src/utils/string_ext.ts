type Text = string | null | undefined;

export class StringExt {
  /** The text without blanks and line breaks, and without other white space around words. */
  static stringTrim(text: Text): string {
    return (text ?? '')
      .trim()
      .replaceAll(' ', '')
      .replace(/\s+\b|\b\s/g, '')
      .replace(/[\r\n]/g, '');
  }

  /** A decimal number cut to 7 digits after the point. */
  static getDecimal(text: Text): string {
    return (text ?? '').replace(/^([^.]*\..{7}).+$/, '$1');
  }

  /** A person's name with its middle hidden, or its first character when it has only two. */
  static nameForDesensitization<T extends Text>(name: T): T | string {
    // By whole characters: rare ones take two places in a text.
    const characters = Array.from<string>(name ?? '');
    if (characters.length < 2) return name;
    const [first, last] = [characters[0], characters.at(-1)];
    return characters.length === 2 ? `*${last}` : first + '*'.repeat(characters.length - 2) + last;
  }

  /** An identity number of which only the first 3 and the last 4 characters show. */
  static certificateNumberForDesensitization<T extends Text>(number: T): T | string {
    return number && number.length > 6 ? `${number.slice(0, 3)}******${number.slice(-4)}` : number;
  }

  /** What is told of households, shortened where it is too much for a question. */
  static firstOfHouseholds(texts: Text[]): string {
    return texts.slice(0, 3).join('、') + (texts.length > 3 ? `等${texts.length}户` : '');
  }

  static repeat(text: string, count: number): string {
    return text.repeat(Math.max(count, 0));
  }
}
