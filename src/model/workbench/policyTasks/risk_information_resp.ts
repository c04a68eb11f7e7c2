// What could be lost at once, as the older endpoint tells it: one danger unit.
import { integer, JsonRecord, listOf, number, strict, text } from '../../json_record';

/** One of its items. */
export class PrpTdangerItemResDtoList extends JsonRecord({
  addressName: strict(text),
  amount: strict(number),
  calculateFlag: strict(text),
  currency: strict(text),
  itemDetailName: strict(text),
  kindName: strict(text),
  premium: strict(number),
  serialNo: strict(integer),
}) {}

/**
 * The result code and message lie in the same record as the unit's own sums. The item list is
 * declared with whenPresent, not with an empty list as its default as in DangerPolicyRsp, so
 * whoever reads it has to allow for a unit that comes without items.
 */
export class RiskInformationResp extends JsonRecord({
  addressName: strict(text),
  amount: strict(number),
  cleanRetentionValue: strict(number),
  currency: strict(text),
  dangerDesc: strict(text),
  dangerShare: strict(number),
  itemKind: strict(text),
  itemKindDesc: strict(text),
  premium: strict(number),
  prpTdangerItemResDtoList: strict(listOf(() => PrpTdangerItemResDtoList)).whenPresent(),
  retCurrency: strict(text),
  retentionValue: strict(number),
  riskClass: strict(text),
  riskClassDesc: strict(text),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
