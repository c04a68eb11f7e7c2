// What is known of one claim, from its policy to its payments. Amounts are in yuan.
import { anything, integer, JsonRecord, listOf, number, strict, text } from '../../json_record';

const envelope = { rtnCode: strict(text), rtnMsg: strict(text) };

export class ClaimAppQueryPolicyDetailResp extends JsonRecord({
  comcode: text,
  comname: text,
  enddate: text,
  endhour: integer,
  insuredname: text,
  policyno: text,
  /** What is left of the sum insured. */
  residualinsurance: strict(number),
  riskcode: text,
  riskname: text,
  rtnCode: text,
  rtnMsg: text,
  startdate: text,
  starthour: integer,
  /** The sum insured of the main coverages. */
  sumamount: number,
}) {}

/** The accident. */
export class QueryDangerInfoResp extends JsonRecord({
  coinsflag: integer,
  coinsflagname: text,
  damageaddress: text,
  damagestartdate: text,
  damagestarthour: text,
  insuredname: text,
  registno: text,
  riskcode: text,
  riskcodename: text,
  rtnCode: text,
  rtnMsg: text,
  sumamount: number,
  catastropheCode: text,
  catastropheName: text,
  causeAreaCode: text,
  causeCode: text,
  causeName: text,
  causeDateTime: text,
  damagedSuject: text,
  damagedSubjectName: text,
  version: integer,
}) {}

/** A special agreement of the policy. */
export class PrpCengageDtoList extends JsonRecord({
  policyno: strict(text),
  riskcode: strict(text),
  serialno: strict(integer),
  lineno: strict(integer),
  clausecode: strict(text),
  clausecodename: strict(text),
  clauses: strict(text),
  titleflag: strict(text),
  flag: strict(text),
}) {}

export class ClaimAppQueryCengageResp extends JsonRecord({
  ...envelope,
  prpCengageDtoList: strict(listOf(() => PrpCengageDtoList)).whenPresent(),
}) {}

/** What one insured thing is compensated with. */
export class PrpcinsuredSummaryDtoList extends JsonRecord({
  itemcodename: strict(text),
  kindcodename: strict(text),
  sumrealpay: anything,
}) {}

/** What the insured have lost together, and get for it. */
export class QueryClaimSummaryResp extends JsonRecord({
  account: text,
  affectedarea: number,
  affectedunit: text,
  affectedunitCName: text,
  /** How many households are affected. */
  damageinsured: integer,
  deathquantity: integer,
  deathunit: text,
  deathunitCName: text,
  disasterarea: number,
  disasterunit: text,
  disasterunitCName: text,
  identifynumber: text,
  insuredname: text,
  killquantity: integer,
  killunit: text,
  killunitCName: text,
  lossname: text,
  mobile: text,
  noproductionarea: number,
  noproductionunit: text,
  noproductionunitCName: text,
  prpcinsuredSummaryDtoList: strict(listOf(() => PrpcinsuredSummaryDtoList)).whenPresent(),
  ...envelope,
  sumthispaid: number,
}) {}

export class PaidFeeToAppDtoList extends JsonRecord({
  accountcode: text,
  chargeamount: number,
  chargecode: text,
  chargename: text,
  currency: text,
  currencyCName: text,
  /** Who gets the fee. */
  payobjectname: text,
}) {}

export class PaidFeeToAppResp extends JsonRecord({
  paidFeeToAppDtoList: strict(listOf(() => PaidFeeToAppDtoList)).whenPresent(),
  ...envelope,
  sumchargeamount: number,
}) {}

/** What the claim costs in all. */
export class QuerySumpayResp extends JsonRecord({
  currency: text,
  currencyCName: text,
  ...envelope,
  sumdutypaid: number,
  sumnodutyfee: number,
  sumprepaid: number,
  sumthispaid: number,
}) {}

export class AdjustmentReportResp extends JsonRecord({
  claimno: strict(text),
  prplltextContexts: text,
  ...envelope,
}) {}

export class PrplclaimpaymentToAppDtoList extends JsonRecord({
  accountcode: text,
  nodetype: text,
  payfeename: text,
  payreffee: number,
  remark: text,
}) {}

export class QueryPaymentListToAppResp extends JsonRecord({
  prplclaimpaymentToAppDtoList: strict(listOf(() => PrplclaimpaymentToAppDtoList)).whenPresent(),
  ...envelope,
}) {}
