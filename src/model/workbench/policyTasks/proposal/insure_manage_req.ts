// The list of proposals.
import { integer, JsonRecord, number, recordOf, text } from '../../../json_record';
import { PageRecord } from '../../../page_record';
import { countsByClass } from '../policy_rows';

export class InsureManageReq extends JsonRecord({
  /** The first page is 0. */
  pageNum: integer,
  pageSize: integer,
  /** Part of a proposal's number or of the name of an insured. */
  participation: text,
  /** "0" what still has to be dealt with, "1" what has been. */
  querystatus: text,
  /** "1" planting, "2" breeding, "3" other insurance; all when empty. */
  querytype: text,
  status: text,
  appliName: text,
  riskcode: text,
  comCode: text,
  /** When the proposal was entered. */
  inputEndDate: text,
  inputStartDate: text,
}) {}

export class Content extends JsonRecord({
  appliname: text,
  coinsflag: text,
  coinsflagname: text,
  comcode: text,
  comname: text,
  enddate: text,
  endhour: integer,
  insuredname: text,
  policyno: text,
  /** That of a temporary save begins with "T". */
  proposalno: text,
  riskcode: text,
  riskname: text,
  /** What the insured pay themselves. */
  selfinsurancepremium: number,
  /** "9" while it is being underwritten, "4" when the underwriters have refused it. */
  underwriteflag: text,
  startdate: text,
  starthour: integer,
  statquantity: text,
  statunitcode: text,
  statunitname: text,
  sumamount: number,
  /** How many households are insured. */
  suminsured: number,
  sumpremium: number,
  templatecode: text,
  templatename: text,
  invokesystem: text,
  invokesystemname: text,
}) {}

export class AppQueryProposalBaseInfolist extends PageRecord(() => Content) {}

export class InsureManageResp extends JsonRecord({
  appQueryProposalBaseInfolist: recordOf(() => AppQueryProposalBaseInfolist).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
  ...countsByClass,
}) {}
