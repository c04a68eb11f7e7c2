// What an underwriter reads about a proposal or an endorsement before deciding on it.
import {
  anything,
  integer,
  JsonRecord,
  listOf,
  number,
  recordOf,
  strict,
  text,
} from '../../json_record';

/**
 * A row of the task list has fields of the same names for businessNo, businessType, flowId and
 * logNo, but none called nodeNo.
 */
export class UnderwritingInfoReq extends JsonRecord({
  businessNo: strict(text),
  businessType: strict(text),
  flowId: strict(text),
  logNo: anything,
  nodeNo: strict(text),
}) {}

/**
 * The sum insured, the premium and the rate are text here, while ItemkindDtos has numbers, so they
 * need converting before any arithmetic. The two fields typed as anything need a check of their
 * type first. Each of the four sums has a currency of its own, so they can't be added up without
 * comparing those.
 */
export class AbstractInfoDto extends JsonRecord({
  riskcocde: strict(text),
  riskcname: strict(text),
  businessno: strict(text),
  insured: strict(text),
  totalSumInsured: strict(text),
  amountcurrency: strict(text),
  amountcurrencyname: strict(text),
  totalPremi: strict(text),
  premicurrency: strict(text),
  premicurrencyname: strict(text),
  comcode: strict(text),
  comcname: strict(text),
  startdate: strict(text),
  enddate: strict(text),
  purerate: strict(text),
  operatefee: anything,
  operatefeecurrency: strict(text),
  operatefeecurrencyname: strict(text),
  agentpremium: anything,
  agentpremiumcurrency: strict(text),
  agentpremiumcurrencyname: strict(text),
  coinsflag: strict(text),
  comments: strict(text),
  policyno: strict(text),
}) {}

/** What is insured; an endorsement tells by how much it changes the sum and the premium. */
export class ItemkindDtos extends JsonRecord({
  itemkindno: strict(integer),
  kindcode: strict(text),
  kindname: strict(text),
  itemcode: strict(text),
  itemdetailname: strict(text),
  addressname: strict(text),
  currency: strict(text),
  amount: strict(number),
  chgamount: strict(number),
  premium: strict(number),
  chgpremium: strict(number),
  addressno: strict(integer),
  rate: strict(number),
}) {}

/** An earlier opinion. */
export class UwCommentBaseDtos extends JsonRecord({
  submittime: strict(text),
  operatorname: strict(text),
  flowstatus: strict(text),
  flowstatusname: strict(text),
  handletext: strict(text),
}) {}

/**
 * One changed entry, with its value before and after. All three values are text, so changevalue
 * can't be used as a number without converting it.
 */
export class EndorseChangeMessageDtos extends JsonRecord({
  changevalue: strict(text),
  endorseitem: strict(text),
  newvalue: strict(text),
  oldvalue: strict(text),
}) {}

/**
 * The summary, the items, the opinions and the changes are each declared with whenPresent and have
 * no default, so a screen has to cope with any of them missing on its own.
 */
export class UnderwritingInfoResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  handlerdeptname: strict(text),
  submitdate: strict(text),
  approval: strict(text),
  abstractInfoDto: strict(recordOf(() => AbstractInfoDto)).whenPresent(),
  itemkindDtos: strict(listOf(() => ItemkindDtos)).whenPresent(),
  uwCommentBaseDtos: strict(listOf(() => UwCommentBaseDtos)).whenPresent(),
  endorseChangeMessageDtos: strict(listOf(() => EndorseChangeMessageDtos)).whenPresent(),
  autEndorseText: strict(text),
  handEndorseText: strict(text),
}) {}
