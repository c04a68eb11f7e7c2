// What the insured of a claim were told, and by whom. Nothing depends on it, so any value is taken.
import { JsonRecord, listOf, number, text } from '../../../json_record';

const count = number.whenAbsent(null);

export class QueryPrplmessageResDto extends JsonRecord({
  rtnCode: text,
  rtnMsg: text,
  /** The message of the node that was asked for. */
  context: text,
  prplmessageDtoList: listOf(() => PrplmessageDto),
}) {}

export class PrplmessageDto extends JsonRecord({
  context: text,
  nodename: text,
  linkphone: text,
  certaaddress: text,
  callername: text,
  claimno: text,
  flag: text,
  operatorcode: text,
  inputdate: text,
  registno: text,
  serialno: count,
  linkman: text,
  operatortype: text,
  nodetype: text,
  lineno: count,
  certatype: text,
  operatorname: text,
  phonetime: text,
  policyno: text,
  callerphone: text,
  riskcode: text,
  cancelreason: text,
}) {}
