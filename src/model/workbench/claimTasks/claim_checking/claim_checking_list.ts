// The tasks of the claim approvers, page by page.
import { fixed, integer, JsonRecord, listOf, recordOf, strict, text } from '../../../json_record';
import { PageRecord } from '../../../page_record';

export class ClaimCheckingReq extends JsonRecord({
  businessNo: text,
  /** What is to be approved, from the dictionary "claimType". */
  businessType: text,
  claimNo: fixed(''),
  comCode: fixed(null),
  /** "11" waiting, "0" under way, "12" sent down, "13" sent up, "14" passed. */
  nodeStatus: listOf(text),
  /** The approvers' level; "-1" for the user's own tasks. */
  nodeLevel: text,
  /** The institution that a claim belongs to. */
  handleDept: text,
  /** The first page is 1. */
  pageNum: integer,
  pageSize: fixed(10),
  policyNo: text,
  registNo: fixed(''),
  /** "I" breeding, "H" every other class of insurance. */
  riskCategory: text,
  riskCode: text,
  startDate: text,
  endDate: text,
  /** By the time of submission: "1" the oldest first, "0" the newest. */
  orderType: text,
}) {}

/** A task of the approvers. The screens of the task get it as a map. */
export class Content extends JsonRecord({
  autoundwrtpasslevel: strict(text),
  businessno: strict(text),
  /** "C" compensation, "Y" prepayment, "G" estimate, "L" filing, "A" or "Z" cancellation, "R" reopening. */
  businesstype: strict(text),
  claimNo: strict(text),
  contractno: strict(text),
  flowStatus: strict(text),
  flowid: strict(text),
  insuredname: strict(text),
  /** "1" for a claim that was reopened. */
  isreopen: strict(text),
  licenseno: strict(text),
  logno: strict(integer),
  makecom: strict(text),
  modelNo: strict(integer),
  nodeName: strict(text),
  nodeNo: strict(integer),
  nodestatus: strict(text),
  nodestatusname: strict(text),
  operatorname: strict(text),
  policyno: strict(text),
  proposalNo: strict(text),
  relateFlowId: strict(text),
  relateLogNo: strict(integer),
  riskcode: strict(text),
  riskcodename: strict(text),
  submittime: strict(text),
  /** How long ago the loss was reported, in words. */
  timetoreport: strict(text),
}) {}

export class PageInfo extends PageRecord(() => Content) {}

export class ClaimCheckingResp extends JsonRecord({
  pageInfo: strict(recordOf(() => PageInfo)).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
