// How an approver asks for somebody else to take a task.
import { fixed, integer, JsonRecord, strict, text } from '../../../json_record';

export class QueryApplicationInfoReq extends JsonRecord({
  flowId: text,
  registNo: text,
}) {}

/** The case that the application is about. */
export class QueryApplicationInfoResp extends JsonRecord({
  comcode: text,
  comname: text,
  handlername: text,
  insuredname: text,
  policyNo: text,
  /** When the application was made. */
  reassignmenttime: text,
  registno: text,
  riskcode: text,
  riskcodename: text,
  rtnCode: text,
  rtnMsg: text,
}) {}

export class SaveApplicationInfoReq extends JsonRecord({
  appliNode: text,
  appliReason: text,
  businessNo: text,
  businessType: text,
  claimNo: text,
  flowId: text,
  handleDept: text,
  insuredName: text,
  logNo: integer,
  nodeNo: fixed(0),
  nodeStatus: text,
  nodeType: text,
  policyNo: text,
  registNo: text,
  relateFlowId: text,
  relateLogNo: integer,
  riskCode: text,
}) {}

export class SaveApplicationInfoResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
