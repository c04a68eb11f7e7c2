import { fixed, JsonRecord, listOf, strict, text } from '../../json_record';
import { ProductKindBaseDto } from './product_kind_base_dto';

/** Asks for the coverages of a risk. */
export class QueryProductKindByRiskCodeReq extends JsonRecord({
  kindflag: fixed(null),
  /** "1" for a proposal; claims have none. */
  proposalflag: strict(text),
  riskcode: strict(text),
}) {}

export class QueryProductKindByRiskCodeResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  productKindBaseDtos: listOf(() => ProductKindBaseDto).whenPresent(),
}) {}
