// Claims an underwriting task, so that nobody else decides it.
import { anything, JsonRecord, strict, text } from '../../json_record';

export class ReceiveOrAbandonTaskReq extends JsonRecord({
  businessNo: strict(text),
  businessType: strict(text),
  flowId: strict(text),
  logNo: anything,
  /** "1" claims the task. */
  receiveFlag: strict(text),
}) {}

export class ReceiveOrAbandonTaskResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
