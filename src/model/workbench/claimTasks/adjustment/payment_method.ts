/** How the payments of an adjustment are entered. */
export enum PaymentMethod {
  byHand = '0',
  byHousehold = '1',
  byPayee = '2',
  otherwise = '3',
}
