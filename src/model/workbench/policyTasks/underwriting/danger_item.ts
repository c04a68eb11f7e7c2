/*
 * Describes one item of a danger unit in DangerPolicyRsp; its sums are not flat fields as on a car
 * but two nested DangerPremium records, premiumInfo and ourPremiumInfo.
 */
import { integer, JsonRecord, number, recordOf, strict, text } from '../../../json_record';
import { DangerPremium } from './danger_premium';

export class DangerItem extends JsonRecord({
  itemDetailName: text,
  ourPremiumInfo: strict(recordOf(() => DangerPremium)),
  vatTaxRate: strict(number),
  postcode: text,
  kindName: text,
  oldKindName: text,
  addressName: text,
  oldKindCode: text,
  serialNo: strict(integer),
  kindCode: text,
  premiumInfo: strict(recordOf(() => DangerPremium)),
  itemCode: text,
  calculateFlag: text,
  kindFlag: text,
  coinsRate: strict(number),
}) {}
