// How a claim went from node to node, as the approvers ask for it.
import { JsonRecord, text } from '../../json_record';

export {
  WorkProcessRespDto as WorkProcessResp,
  WorkProcessSwflogDto as WorkProcessSwflogDtoList,
} from './filingcase/work_process_resp_dto';

export class WorkProcessReq extends JsonRecord({
  registno: text,
}) {}
