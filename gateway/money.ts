/** Rounded to the cent, as all money. Half a cent counts as one, though its binary form may be a little less. */
export const cents = (amount: number) => Math.round(Number((amount * 100).toPrecision(14))) / 100;

export const sum = (amounts: number[]) =>
  cents(amounts.reduce((total, amount) => total + amount, 0));

/** A little less than a cent, for what is binary. */
const cent = 0.01 - 1e-6;

/** Whether whole cents are what is left of an amount that wasn't rounded. */
export const areEqual = (paid: number, due: number) => Math.abs(paid - due) <= cent;

/** A premium without its value-added tax of 6 %. */
export const withoutTax = (premium: number) => cents(premium / 1.06);
