// Exact decimal arithmetic, for sums of money and areas: 0.3 − 0.1 is 0.2.
import Decimal from 'decimal.js';

// More digits than any two numbers differ by, so that nothing is ever rounded.
const Exact = Decimal.clone({ precision: 1000 });

export class NumUtil {
  static sumDec(values: number[]): Decimal {
    return values.reduce((sum, value) => sum.plus(value), new Exact(0));
  }

  /** The same as a number, where some may be missing. */
  static sum(values: (number | null)[]): number {
    return NumUtil.sumDec(values.map((value) => value ?? 0)).toNumber();
  }

  /** The same as it is paid, in whole cents. */
  static sumCents(values: (number | null)[]): number {
    return NumUtil.sumDec(values.map((value) => value ?? 0))
      .toDecimalPlaces(2)
      .toNumber();
  }

  static subtractDec(a: number, b: number): Decimal {
    return new Exact(a).minus(b);
  }

  /** Fails when a text is no decimal number. */
  static subtractDecStr(a: string, b: string): Decimal {
    return new Exact(a).minus(b);
  }

  /** The text of a number that always has a decimal, such as "5000.0". */
  static decimalText(value: number): string {
    return Number.isInteger(value) ? value.toFixed(1) : String(value);
  }
}
