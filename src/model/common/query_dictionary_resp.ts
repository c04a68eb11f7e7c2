// The gateway's code lists: identity types, currencies, material types and some fifty more.
import { JsonRecord, listOf, strict, text } from '../json_record';

/** Asks for one list, or for the part of it below a parent code or at a level. */
export class QueryDictionaryReq extends JsonRecord({
  codeCode: strict(text),
  codeLevel: strict(text),
  codeType: strict(text),
  upperCode: strict(text),
}) {}

/** One entry of a list. */
export class Result extends JsonRecord({
  resultCode: strict(text),
  resultMsg: strict(text),
  transactionID: strict(text),
  resultObj: strict(text),
  id: strict(text),
  codeType: strict(text),
  codeCode: strict(text),
  /** The Chinese name. */
  codecname: strict(text),
  codeename: strict(text),
  upperCode: strict(text),
  oldCodeType: strict(text),
  oldCodeCode: strict(text),
  newCodeCode: strict(text),
  commonFlag: strict(text),
  validdate: strict(text),
  invaliddate: strict(text),
  validstatus: strict(text),
  flag: strict(text),
  codeLevel: strict(text),
  serialnum: strict(text),
}) {}

export class QueryDictionaryResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  result: listOf(() => Result).whenPresent(),
}) {}
