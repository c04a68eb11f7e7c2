import { JsonRecord, listOf, text } from '../../json_record';

/** An agent or broker. */
export class CodeNameResDto extends JsonRecord({ name: text, code: text }) {}

export class ResultDtoListCodeNameResDto extends JsonRecord({
  rtnCode: text,
  data: listOf(() => CodeNameResDto),
  rtnMsg: text,
}) {}
