// The work list of loss adjustment.
import { fixed, integer, JsonRecord, strict, text } from '../../../json_record';
import { TaskPage } from '../task_page';

export class AdjustmentReqDto extends JsonRecord({
  statstartdate: fixed(null),
  /** The first page is 1. */
  pageNum: integer,
  riskcode: fixed(null),
  registno: text,
  pageable: fixed(null),
  claimno: text,
  insuredname: fixed(null),
  comcode: fixed(null),
  /** The status of the tasks wanted, from the dictionary "ClaimNodeStatus". */
  compeStatus: text,
  policyno: text,
  statenddate: fixed(null),
  pageSize: fixed(10),
}) {}

/** A task; it travels to the editor as it is. */
export class AdjustmentRespDto extends JsonRecord({
  /** With `logno`, the name of the task in the workflow. */
  flowid: text,
  riskcodename: text,
  nodestatusname: text,
  riskcode: text,
  nodetype: text,
  flowintime: text,
  logno: strict(integer),
  registno: text,
  handlername: text,
  claimno: text,
  modelno: strict(integer),
  /** The number of the calculation sheet, "6…"; that of the claim, "5…", until there is one. */
  businessno: text,
  insuredname: text,
  nodename: text,
  nodeno: strict(integer),
  nodestatus: text,
  policyno: text,
}) {}

export class PageInfoAdjustmentRespDto extends TaskPage(() => AdjustmentRespDto) {}

/** Asks whether a task may be edited. */
export class CheckAdjustmentReqDto extends JsonRecord({
  claimno: text,
  policyno: text,
  nodetype: text,
  swflogflowid: text,
  riskcode: text,
  swfloglogno: text,
  registno: text,
}) {
  static ofTask(task: AdjustmentRespDto): CheckAdjustmentReqDto {
    const { flowid, logno } = task;
    return CheckAdjustmentReqDto.pickFrom({
      ...task,
      swflogflowid: flowid,
      swfloglogno: String(logno ?? ''),
    });
  }
}
