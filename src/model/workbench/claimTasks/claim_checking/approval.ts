// What is sent to decide an approver's task, and what comes back. The requests also read the task itself,
// which has some of their values under keys of its own.
import { fixed, integer, JsonRecord, listOf, strict, text } from '../../../json_record';
import { WflogDto } from '../filingcase/work_process_resp_dto';

const businessNo = strict(text).or('businessno');
const businessType = strict(text).or('businesstype');
const claimNo = strict(text);
const flowId = strict(text).or('flowid');
const insuredName = strict(text).or('insuredname');
const logNo = strict(integer).or('logno');
const nodeStatus = strict(text).or('nodestatus');
const policyNo = strict(text).or('policyno');
const riskCode = strict(text).or('riskcode');
const envelope = { rtnCode: strict(text), rtnMsg: strict(text) };

/** Names a task to take it, and to ask whether it may be passed. */
export class ClaimCheckReq extends JsonRecord({
  businessNo,
  flowId,
  logNo: text.or('logno'),
  modelNo: text,
  nodeNo: text,
  isReopenHigh: fixed(null),
}) {}

const approval = {
  businessNo,
  flowId,
  flowStatus: strict(text),
  /** The approver's opinion. */
  handleText: strict(text),
  insuredName,
  logNo,
  modelNo: strict(integer),
  nodeNo: strict(integer),
  nodeStatus,
  nodeType: strict(text),
  policyNo,
  registNo: strict(text),
  relateFlowId: strict(text),
  relateLogNo: strict(integer),
  riskCode,
};

/** Passes a filed claim. */
export class SaveApprovalInfoReq extends JsonRecord(approval) {}
export class SaveApprovalInfoResp extends JsonRecord(envelope) {}

/** Passes anything else. */
export class SaveClaimHandleInfoReq extends JsonRecord({
  ...approval,
  businessType,
  claimNo,
  /** The opinion on opening a claim again. */
  recaseApprovalInfo: strict(text),
}) {}
export class SaveClaimHandleInfoResp extends JsonRecord(envelope) {}

/** Asks for the levels above that of a task. */
export class ClaimQueryLevelInfoReq extends JsonRecord({
  businessNo,
  flowId,
  logNo,
  queryFlag: fixed('2'),
}) {}

export class LevelInfoQueryList extends JsonRecord({
  modelNo: strict(text),
  nodeName: strict(text),
  nodeNo: strict(text),
}) {}

export class ClaimQueryLevelInfoResp extends JsonRecord({
  levelInfoQueryList: strict(listOf(() => LevelInfoQueryList)).whenPresent(),
  ...envelope,
}) {}

export class SaveSubmitReq extends JsonRecord({
  businessNo,
  businessType,
  claimNo,
  flowId,
  handleText: strict(text),
  insuredName,
  logNo,
  nodeNo: strict(integer),
  /** The level that the task goes up to. */
  nodeNoNew: strict(integer),
  nodeStatus,
  nodeType: strict(text),
  policyNo,
  registNo: strict(text),
  relateFlowId: strict(text),
  relateLogNo: strict(integer),
  riskCode,
}) {}
export class SaveSubmitResp extends JsonRecord(envelope) {}

/** Asks whom a task can be sent down to. */
export class QueryPersonListReq extends JsonRecord({
  businessNo,
  businessType,
  flowId,
  handleText: strict(text),
  logNo,
  modelNo: strict(integer),
  nodeNo: strict(integer),
  riskCode,
}) {}

/** An earlier node of the claim, with who handled it. */
export class Elist extends WflogDto {}

export class QueryPersonListResp extends JsonRecord({
  list: strict(listOf(() => Elist)).whenPresent(),
  ...envelope,
}) {}

export class SaveModificationReq extends JsonRecord({
  businessNo,
  businessType,
  claimNo,
  flowId,
  handleText: strict(text),
  insuredName,
  logNo,
  /** The node that the task goes down to, and whom to. */
  nodeNo: strict(integer),
  nodeStatus,
  nodeType: strict(text),
  operateCode: strict(text),
  operateName: strict(text),
  policyNo,
  relateFlowId: strict(text),
  relateLogNo: strict(integer),
  riskCode,
}) {}
export class SaveModificationResp extends JsonRecord(envelope) {}

export class AbandonMissionReq extends JsonRecord({ flowId, logNo }) {}
export class AbandonMissionResp extends JsonRecord(envelope) {}
