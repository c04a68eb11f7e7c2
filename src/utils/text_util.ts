/** Where the digit stands that is odd for men, by the number's length. */
const sexPlaces: Record<number, number> = { 15: 14, 18: 16 };

/** What a resident's identity number tells: the 18 characters of today, or the older 15. */
export class TextUtil {
  /** The age in whole years; null unless the number has 18 characters. */
  static getAgeFromIdentifynumber(number: string | null | undefined): string | null {
    if (number?.length !== 18) return null;
    const part = (from: number, to: number, otherwise: number) => {
      const digits = number.slice(from, to);
      return /^\d+$/.test(digits) ? Number(digits) : otherwise;
    };
    const birth = new Date(part(6, 10, 1970), part(10, 12, 1) - 1, part(12, 14, 1));
    const now = new Date();
    const birthday = new Date(now.getFullYear(), birth.getMonth(), birth.getDate());
    const age = now.getFullYear() - birth.getFullYear();
    return String(now < birthday ? age - 1 : age);
  }

  static getSexFromIdentifynumber(number: string | null | undefined): '男' | '女' | null {
    const digit = number?.[sexPlaces[number.length]] ?? '';
    if (!/\d/.test(digit)) return null;
    return Number(digit) % 2 ? '男' : '女';
  }
}
