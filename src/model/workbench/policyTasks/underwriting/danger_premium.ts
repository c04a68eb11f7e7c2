import { JsonRecord, number, strict, text } from '../../../json_record';

/** Sums and premiums of a danger unit or of an item in it. */
export class DangerPremium extends JsonRecord({
  amount: strict(number),
  amountRmb: strict(number),
  premium: strict(number),
  premiumRmb: strict(number),
  noTaxPremium: strict(number),
  taxFee: strict(number),
  exchangeRateRmb: strict(number),
  taxFeeRmb: strict(number),
  currency: text,
  noTaxPremiumRmb: strict(number),
}) {}
