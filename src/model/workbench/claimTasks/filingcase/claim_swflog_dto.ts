// The list of registration tasks.
import { fixed, integer, JsonRecord, recordOf, strict, text } from '../../../json_record';
import { TaskPage } from '../task_page';

export class ClaimSwflogReqDto extends JsonRecord({
  statstartdate: fixed(null),
  /** The first page is 1. */
  pageNum: integer,
  claimstatus: text,
  riskcode: fixed(null),
  querytype: fixed(null),
  /** A report number, or whatever else isn't a policy number. */
  businessno: text,
  comcode: fixed(null),
  insuredname: text,
  policyno: text,
  statenddate: fixed(null),
  pageSize: fixed(10),
  nodestatus: text,
}) {
  /** What the list of quick claims asks. */
  toQuickJson() {
    return this.toJsonOf(['pageNum', 'businessno', 'insuredname', 'pageSize', 'nodestatus']);
  }
}

export class ClaimSwflogResDto extends JsonRecord({
  pageInfo: strict(recordOf(() => PageInfoClaimSwflogDto)),
  rtnCode: text,
  rtnMsg: text,
}) {}

export class PageInfoClaimSwflogDto extends TaskPage(() => ClaimSwflogDto) {}

/** A registration task; it travels to the registration as it is. */
export class ClaimSwflogDto extends JsonRecord({
  riskcodecname: text,
  nodestatus: text,
  nodeno: strict(integer),
  handlername: text,
  nodename: text,
  insuredname: text,
  /** The number of the claim once it is filed, else that of the report. */
  businessno: text,
  nodestatusname: text,
  keyin: text,
  registno: text,
  flowid: text,
  nodetype: text,
  flowintime: text,
  flowstatus: text,
  logno: strict(integer),
  comcode: text,
  modelno: strict(integer),
  policyno: text,
  entrustflag: text,
  riskcode: text,
  claimno: text,
}) {}
