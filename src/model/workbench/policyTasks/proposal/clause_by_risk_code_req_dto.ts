// The special agreements that an institution offers with a risk.
import { JsonRecord, listOf, text } from '../../../json_record';

export class ClauseByRiskCodeReqDto extends JsonRecord({
  riskcode: text,
  validstatus: text,
  comcode: text,
}) {}

export class ClauseBaseDto extends JsonRecord({
  validstatus: text,
  clausename: text,
  clausecode: text,
  /** The text of the clause. */
  context: text,
  /** "1" when the product prescribes it. */
  fixedflag: text,
}) {}

export class ClauseByRiskCodeRespDto extends JsonRecord({
  rtnCode: text,
  clauseBaseDtos: listOf(() => ClauseBaseDto).whenPresent(),
  rtnMsg: text,
}) {}
