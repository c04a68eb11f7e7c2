// The levels of underwriters above or below a task.
import { anything, JsonRecord, listOf, strict, text } from '../../json_record';

export class QueryUnderwriterLevelReq extends JsonRecord({
  businessNo: strict(text),
  flowId: strict(text),
  logNo: anything,
  /** Which way to look from the task; "0" for the levels that a filter offers, without a task. */
  queryFlag: strict(text),
}) {}

export class UnderwriterLevelList extends JsonRecord({
  comCode: strict(text),
  modelNo: strict(text),
  nodeName: strict(text),
  nodeNo: strict(text),
  riskCode: strict(text),
  uwType: strict(text),
}) {}

export class QueryUnderwriterLevelResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  underwriterLevelList: strict(listOf(() => UnderwriterLevelList)).whenPresent(),
}) {}
