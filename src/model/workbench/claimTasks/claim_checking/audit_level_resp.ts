import { JsonRecord, listOf, strict, text } from '../../../json_record';

/** A level of the approvers; its number narrows the list of their tasks. */
export class AuditLevelList extends JsonRecord({
  comCode: strict(text),
  modelNo: strict(text),
  nodeName: strict(text),
  nodeNo: strict(text),
  riskCode: strict(text),
  uwType: strict(text),
}) {}

export class AuditLevelResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  underwriterLevelList: strict(listOf(() => AuditLevelList)).whenPresent(),
}) {}
