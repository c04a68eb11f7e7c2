// What all claim screens ask about a report, a claim or the losses of a policy.
import { fixed, JsonRecord, listOf, number, strict, text } from '../../json_record';

export class RegistDetailInfoReq extends JsonRecord({
  policyno: text,
  registno: text,
  rtnCode: fixed(null),
  rtnMsg: fixed(null),
}) {}

/** What a claim was estimated to cost when it was filed. */
export class CompensateAmountResp extends JsonRecord({
  sumClaimLoss: strict(number),
  sumClaimLossFee: strict(number),
  sumClaimLossFeeOld: strict(number),
  sumKindLoss: strict(number),
  sumKindLossOld: strict(number),
}) {}

/** An earlier loss under the same policy. */
export class DamageHistoryRespBaseDto extends JsonRecord({
  linkername: text,
  brandname: text,
  /** What was paid. */
  sumdutypaid: text,
  operatorcode: text,
  phonenumber: text,
  damageareaname: text,
  registno: text,
  validstatus: text,
  damagestartdate: text,
  claimno: text,
  /** What was estimated. */
  sumclaim: text,
  damagename: text,
  policyno: text,
  damageaddress: text,
}) {}

export class DamageHistoryRespDto extends JsonRecord({
  damageHistoryRespBaseDtos: strict(listOf(() => DamageHistoryRespBaseDto)).whenAbsent(() => []),
  rtnCode: text,
  rtnMsg: text,
}) {}
