/*
 * Describes one car in a danger unit of a proposal or policy, with the fields of DangerEndorseCar
 * except its four Chg fields.
 */
import { JsonRecord, number, strict, text } from '../../../json_record';

export class DangerPolicyCar extends JsonRecord({
  useNatureCode: text,
  amount: strict(number),
  modelCode: text,
  clauseCode: text,
  carKindDetailId: text,
  carBrand: text,
  noTaxPremium: strict(number),
  premium: strict(number),
  kindCode: text,
  purchasePrice: strict(number),
  taxFee: strict(number),
  carKindCode: text,
  carNatureCode: text,
  currency: text,
}) {}
