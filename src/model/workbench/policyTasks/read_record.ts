// Which documents a policyholder has read.
import { JsonRecord, listOf, strict, text } from '../../json_record';

/**
 * The proposal number is the one thing sent.
 */
export class GetReadrecordReq extends JsonRecord({ proposalno: text }) {}

export class CielereadrecordDto extends JsonRecord({
  createdate: strict(text),
  /** "1" subsidies, "2" clauses, "3" exclusions, "4" subsidy policy. */
  eletype: strict(text),
  proposalno: strict(text),
  remark1: strict(text),
  remark2: strict(text),
  remark3: strict(text),
  validstatus: strict(text),
}) {}

/**
 * Unlike most replies here it has no rtnCode or rtnMsg, and its one key starts with a capital,
 * which has to match the JSON exactly.
 */
export class GetReadrecordResp extends JsonRecord({
  ResponseMaterialDto: listOf(() => CielereadrecordDto),
}) {}
