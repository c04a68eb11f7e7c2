/*
 * Describes one entry of policyDangerCoinsList: the fields of DangerEndorseCoins without the three
 * Chg fields, but with mainPolicyNo added.
 */
import { integer, JsonRecord, number, strict, text } from '../../../json_record';

export class DangerPolicyCoins extends JsonRecord({
  middleCostFee: strict(number),
  chiefFlag: text,
  coinsAmount: strict(number),
  coinsPremium: strict(number),
  mainPolicyNo: text,
  coinsCode: text,
  coinsName: text,
  proportionFlag: text,
  serialNo: strict(integer),
  currency: text,
  coinsType: text,
  coinsRate: strict(number),
}) {}
