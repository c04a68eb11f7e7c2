/*
 * Describes one entry of endorseDangerCoinsList in DangerEndorseRsp; coinsAmount, coinsPremium and
 * middleCostFee each come with a Chg field, coinsRate does not.
 */
import { integer, JsonRecord, number, strict, text } from '../../../json_record';

export class DangerEndorseCoins extends JsonRecord({
  coinsRate: strict(number),
  coinsType: text,
  middleCostFee: strict(number),
  chiefFlag: text,
  coinsAmount: strict(number),
  coinsPremium: strict(number),
  serialNo: strict(integer),
  coinsCode: text,
  coinsName: text,
  proportionFlag: text,
  middleCostFeeChg: strict(number),
  currency: text,
  coinsAmountChg: strict(number),
  coinsPremiumChg: strict(number),
}) {}
