/** Tells whether a value is filled: blanks, numbers, truth values and records always are. */
export class ObjectUtil {
  /** True for null, an empty text, an empty list and an empty map. */
  static isEmpty(value: unknown): value is null | undefined | '' {
    if (value === null || value === undefined || value === '') return true;
    if (Array.isArray(value)) return value.length === 0;
    return isMap(value) && Object.keys(value).length === 0;
  }

  static isNotEmpty<T>(value: T): value is NonNullable<T> {
    return !ObjectUtil.isEmpty(value);
  }

  static isEmptyList(list: readonly unknown[] | null | undefined): list is null | undefined {
    return !list?.length;
  }

  static isNotEmptyList<T extends readonly unknown[]>(list: T | null | undefined): list is T {
    return !ObjectUtil.isEmptyList(list);
  }

  static isEmptyString(text: string | null | undefined): text is null | undefined | '' {
    return !text;
  }
}

const isMap = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
