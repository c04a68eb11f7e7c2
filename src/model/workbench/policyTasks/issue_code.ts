// The codes that policyholders get by text message, and their check.
import { JsonRecord, listOf, strict, text } from '../../json_record';

export class GetIssueCodeDtos extends JsonRecord({ proposalno: text }) {}

export class GetIssueCodeReq extends JsonRecord({
  /** "1" when the households of the proposal get a message, too. */
  checkflag: text,
  getIssueCodeDtos: listOf(() => GetIssueCodeDtos).whenPresent(),
}) {}

export class GetIssueCodeResultDtos extends JsonRecord({
  proposalno: strict(text),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}

export class GetIssueCodeResp extends JsonRecord({
  /** What became of each proposal. */
  getIssueCodeResultDtos: listOf(() => GetIssueCodeResultDtos).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}

export class SaveIssueCodeReq extends JsonRecord({
  appliidentifynumber: text,
  appliidentifytype: text,
  appliidentifytypename: text,
  appliinsuredname: text,
  applimobile: text,
  /** The code as the policyholder has read it out. */
  issuecode: text,
  proposalno: text,
}) {}

export class SaveIssueCodeResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
