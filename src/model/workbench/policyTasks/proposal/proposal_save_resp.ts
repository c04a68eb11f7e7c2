import { JsonRecord, text } from '../../../json_record';

export class ProposalSaveResp extends JsonRecord({
  proposalno: text,
  rtnCode: text,
  rtnMsg: text,
}) {}
