import { integer, JsonRecord, listOf, strict, text } from '../../json_record';

/** Somebody whom a policy insures. */
export class QueryInsuredInfoDtos extends JsonRecord({
  identifynumber: strict(text),
  identifytype: strict(text),
  identifytypename: strict(text),
  insuredcode: strict(text),
  insuredname: strict(text),
  mobile: strict(text),
  phonenumber: strict(text),
  policyno: strict(text),
  riskcode: strict(text),
  serialno: strict(integer),
}) {}

export class QueryInsuredInfoResq extends JsonRecord({
  queryInsuredInfoDtos: strict(listOf(() => QueryInsuredInfoDtos)).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
