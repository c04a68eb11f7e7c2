// What an approver reads about a compensation. Nothing depends on the replies, so any value is taken.
// Amounts are in yuan.
import { anything, integer, JsonRecord, number, recordOf, text } from '../../../json_record';
import { FindCatasInfoByRegistDto } from '../catastrophe';

const amount = number.whenAbsent(null);

export class QueryPolicyInfoReq extends JsonRecord({
  claimNo: text,
  flowId: text,
  logNo: integer,
}) {}

export class QueryPolicyInfoResp extends JsonRecord({
  claimNo: text,
  coinsflag: text,
  coinsflagname: text,
  coinsrate: anything,
  comName: text,
  comcode: text,
  compensateNo: text,
  enddate: text,
  insuredName: text,
  /** Who calculated the compensation. */
  opeteratorName: text,
  registNo: text,
  riskcode: text,
  riskcodename: text,
  rtnCode: text,
  rtnMsg: text,
  startdate: text,
  /** The sum insured of the main coverage. */
  sumAmount: amount,
  /** How many households are insured. */
  sumInsured: amount,
  /** How many households have been paid. */
  sumPaidFarmerCount: amount,
}) {}

/** The accident. */
export class QueryRiskResp extends JsonRecord({
  damageAddress: text,
  damageDate: text,
  damageName: text,
  rtnCode: text,
  rtnMsg: text,
  findCatasInfoByRegistDto: recordOf(() => FindCatasInfoByRegistDto).whenAbsent(() =>
    FindCatasInfoByRegistDto.fromJson({}),
  ),
}) {}

export class QueryApproveInfoReq extends JsonRecord({
  businessNo: text,
  flowId: text,
  logNo: integer,
  nodeStatus: text,
}) {}

/** What is to be paid. */
export class QueryApproveInfoResp extends JsonRecord({
  advanceAmount: amount,
  /** "1" when a part was paid in advance. */
  advanceFlag: text,
  currency: text,
  rtnCode: text,
  rtnMsg: text,
  /** The compensation alone. */
  sumLoss: amount,
  /** Everything together. */
  sumPaid: amount,
}) {}
