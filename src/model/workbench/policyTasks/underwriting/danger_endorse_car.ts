/*
 * Describes one car in a danger unit of an endorsement; amount, premium, taxFee and noTaxPremium
 * each have a Chg field beside them for the change.
 */
import { JsonRecord, number, strict, text } from '../../../json_record';

export class DangerEndorseCar extends JsonRecord({
  noTaxPremiumChg: strict(number),
  useNatureCode: text,
  amount: strict(number),
  modelCode: text,
  clauseCode: text,
  carKindDetailId: text,
  amountChg: strict(number),
  carBrand: text,
  noTaxPremium: strict(number),
  kindCode: text,
  premium: strict(number),
  purchasePrice: strict(number),
  taxFee: strict(number),
  carKindCode: text,
  taxFeeChg: strict(number),
  carNatureCode: text,
  currency: text,
  premiumChg: strict(number),
}) {}
