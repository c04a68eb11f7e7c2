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

  /** Metres over the ground between two places, given in degrees. */
  static getDistance(
    latitude1: number,
    longitude1: number,
    latitude2: number,
    longitude2: number,
  ): number {
    const h =
      halfAngle(latitude1, latitude2) +
      Math.cos(latitude1 * radian) *
        Math.cos(latitude2 * radian) *
        halfAngle(longitude1, longitude2);
    return 2 * earthRadius * Math.asin(Math.sqrt(h));
  }

  static isEmptyString(text: string | null | undefined): text is null | undefined | '' {
    return !text;
  }
}

const earthRadius = 6_371_009;
const radian = Math.PI / 180;

/** The squared sine of half the angle between two degrees. */
const halfAngle = (from: number, to: number) => Math.sin(((from - to) * radian) / 2) ** 2;

const isMap = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype;
