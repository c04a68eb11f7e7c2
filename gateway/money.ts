/** Rounded to the cent, as all money. */
export const cents = (amount: number) => Number(amount.toFixed(2));

export const sum = (amounts: number[]) =>
  cents(amounts.reduce((total, amount) => total + amount, 0));

/** A premium without its value-added tax of 6 %. */
export const withoutTax = (premium: number) => cents(premium / 1.06);
