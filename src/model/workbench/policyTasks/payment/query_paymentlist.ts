// The orders by which the insured pay their part of a premium.
import { integer, JsonRecord, number, recordOf, text } from '../../../json_record';
import { PageRecord } from '../../../page_record';

export class SelfOrderControlForAppReq extends JsonRecord({
  /** The first page is 0. */
  pageNum: integer,
  pageSize: integer,
  proposalno: text,
  /** "01" planting, "02" breeding, "03" forest insurance; all when empty. */
  riskcategory: text,
  /** "0" unpaid, "2" paid; both when empty. */
  status: text,
}) {}

export class PayPolicyInfoForApp extends JsonRecord({
  proposalno: text,
  riskcname: text,
  riskcode: text,
  /** How much is insured; the gateway spells it so. */
  statquatity: number,
  status: text,
  sumamount: number,
  /** How many households are insured. */
  suminsured: integer,
  sumpremium: text,
  unitcname: text,
}) {}

export class PayPolicyInfoForAppPageInfo extends PageRecord(() => PayPolicyInfoForApp) {}

export class SelfOrderControlForAppResp extends JsonRecord({
  payPolicyInfoForAppPageInfo: recordOf(() => PayPolicyInfoForAppPageInfo).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
}) {}
