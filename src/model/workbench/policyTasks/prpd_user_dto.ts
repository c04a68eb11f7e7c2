import { JsonRecord, listOf, strict, text } from '../../json_record';

/** A salesman of an institution. */
export class PrpdUserDto extends JsonRecord({
  code: text,
  comCName: text,
  comCode: strict(text),
  level: text,
  name: text,
  teamType: text,
  type: text,
  upCode: text,
}) {}

export class FindPrpDUserResDto extends JsonRecord({
  data: listOf(() => PrpdUserDto),
  rtnCode: text,
  rtnMsg: text,
}) {}
