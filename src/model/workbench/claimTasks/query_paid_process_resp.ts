import { JsonRecord, strict, text } from '../../json_record';

/** How a compensation was calculated, in words. */
export class QueryPaidProcessResp extends JsonRecord({
  compensateno: strict(text),
  prplctextContext: text,
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
