// The list of claims, whatever node they stand at.
import { fixed, integer, JsonRecord, recordOf, strict, text } from '../../json_record';
import { PageRecord } from '../../page_record';

export class CompensateListQueryReq extends JsonRecord({
  classcode: text,
  insuredname: text,
  /** "0" under way, "1" completed, "2" cancelled. */
  nodestatus: text,
  /** The first page is 0. */
  pageNum: integer,
  pageSize: fixed(10),
  policyno: text,
  registno: text,
  reportdateend: text,
  reportdatestart: text,
  riskcode: text,
}) {}

export class CompensateContent extends JsonRecord({
  claimno: text,
  compensateno: text,
  damageaddress: text,
  insuredname: text,
  nodename: text,
  nodetype: text,
  policyno: text,
  registno: text,
  reportdate: text,
  reporthour: text,
  riskcode: text,
  riskname: text,
  rtnCode: text,
  rtnMsg: text,
}) {}

export class PageInfo extends PageRecord(() => CompensateContent) {}

export class CompensateListQueryResp extends JsonRecord({
  countCancle: integer,
  countDeal: integer,
  countDone: integer,
  pageInfo: strict(recordOf(() => PageInfo)).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
}) {}
