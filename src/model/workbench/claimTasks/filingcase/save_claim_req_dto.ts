import { integer, JsonRecord, listOf, recordOf, strict, text } from '../../../json_record';
import { PrplvirturlitemDto } from '../prplvirturlitem_dto';
import { PrplclaimDto } from './query_claim_detail_res_dto';
import { PrplclaimlossDto } from './query_claim_loss_list_res_dto';

/** Saves or submits a registration. */
export class SaveClaimReqDto extends JsonRecord({
  flowid: text,
  /** What the insured was told. */
  claimremark: text,
  prplclaimlossDtoList: strict(listOf(() => PrplclaimlossDto)).whenAbsent(() => []),
  prplvirturlitemDtoList: strict(listOf(() => PrplvirturlitemDto)).whenAbsent(() => []),
  logno: strict(integer),
  /** "2" saves, "4" submits. */
  operateType: text,
  usercode: text,
  prplclaimDto: strict(recordOf(() => PrplclaimDto)),
  /** The accident in the reporter's words. */
  summaryContext: text,
}) {}
