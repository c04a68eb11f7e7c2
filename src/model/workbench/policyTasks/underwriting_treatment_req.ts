// An underwriter's decision on a task.
import { anything, JsonRecord, listOf, strict, text } from '../../json_record';

/** What could be lost at once, with its kind of danger. */
export class RiskAssessInfoDtoList extends JsonRecord({
  dangerUnitAddress: strict(text),
  dangerUnitDes: strict(text),
  riskCategory: strict(text),
  riskCategoryName: strict(text),
}) {}

export class UnderwritingTreatmentReq extends JsonRecord({
  businessNo: strict(text),
  businessType: strict(text),
  dealType: strict(text),
  flowId: strict(text),
  flowStatus: strict(text),
  /** The opinion. */
  handleText: anything,
  logNo: anything,
  nodeNo: strict(text),
  reinsFlag: strict(text),
  riskAssessInfoDtoList: strict(listOf(() => RiskAssessInfoDtoList)).whenPresent(),
  /** The level that the task goes to. */
  selectNodeNo: strict(text),
  usercode: strict(text),
  loginComCode: strict(text),
}) {}

export class UnderwritingTreatmentResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
