import { JsonRecord, listOf, strict, text } from '../../json_record';

/** What an approver has said to a claim's task, and where it went. */
export class QueryDtoList extends JsonRecord({
  deptCode: text,
  deptName: text,
  /** When the step was completed. */
  flowInTime: text,
  flowStatusName: text,
  handleText: text,
  nodeName: text,
  nodeStatus: text,
  nodeStatusName: text,
  operatorName: text,
  submitTime: text,
}) {}

export class PreviousApprovalQueryResp extends JsonRecord({
  queryDtoList: strict(listOf(() => QueryDtoList)).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
