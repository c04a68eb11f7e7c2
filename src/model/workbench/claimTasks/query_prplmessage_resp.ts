// The contact records of a claim, as the approvers ask for them.
import { JsonRecord, text } from '../../json_record';

export {
  PrplmessageDto as PrplmessageDtoList,
  QueryPrplmessageResDto as QueryPrplmessageResp,
} from './filingcase/query_prplmessage_res_dto';

export class QueryPrplmessageReq extends JsonRecord({
  /** Empty for all nodes. */
  nodetype: text,
  registno: text,
}) {}
