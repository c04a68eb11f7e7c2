import { JsonRecord, listOf, text } from '../../../json_record';

/** A household of a stored proposal. */
export class HouseHoldListResp extends JsonRecord({
  /** What the household insures. */
  itemCodeName: text,
  /** "71" and "73" are certificates of units. */
  identifyType: text,
  identifyTypecName: text,
  identifyNumber: text,
  name: text,
  itemCode: text,
  accountNum: text,
  openBank: text,
  contactWay: text,
  poorHouseHoldFlag: text,
}) {}

export class QueryHouseHoldListRespDto extends JsonRecord({
  houseHoldListRespList: listOf(() => HouseHoldListResp),
  rtnCode: text,
  rtnMsg: text,
}) {}
