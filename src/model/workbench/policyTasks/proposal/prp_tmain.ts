import { administrationFields } from '../../../common/administration_model';
import { integer, JsonRecord, number, strict, text } from '../../../json_record';

/** Whether a number is that of a draft, which gets another one when it is saved for good. */
export const isDraft = (proposalno: string | null | undefined): boolean =>
  !!proposalno?.startsWith('T');

/** The head of a proposal: area, risk, dates, who is in charge, and the totals. */
export class PrpTmain extends JsonRecord({
  forestmaintype: text,
  administration: text,
  /** Codes of province, city, county, town and village. */
  administration1: text,
  administration2: text,
  administration3: text,
  administration4: text,
  administration5: text,
  administrationname1: text.or('administrationName1'),
  administrationname2: text.or('administrationName2'),
  administrationname3: text.or('administrationName3'),
  administrationname4: text.or('administrationName4'),
  administrationname5: text.or('administrationName5'),
  agentcode: text,
  agentcodeName: text,
  agreementno: text,
  /** A code, unlike its name. */
  arbitboardname: text,
  arguesolution: text,
  autotransrenewflag: text,
  autotransrenewflagname: text,
  businessflag: strict(text),
  businessflagname: text,
  businessnature: text,
  businessnaturename: text,
  businesstype1: text,
  businesstype1name: text,
  classcode: text,
  classcodename: text.or('classCodeName'),
  /** Whether other insurers take a share. */
  coinsflag: text,
  coinsflagname: text,
  comName: text,
  comcode: text,
  currency: text,
  discalflag: text,
  /** "0" new, "1" renewal, "2" copy. */
  edittype: text,
  edittypename: text,
  enddate: text,
  endhour: number,
  handler1code: text,
  handlertype: text.or('handlerType'),
  handlertypename: text,
  inspectionflag: text,
  inputdate: text,
  /** The jurisdiction. */
  judicalscope: text,
  makecom: text,
  maxpayment: integer,
  notificationflag: text,
  /** The day of entry. */
  operatedate: text,
  operatesite: text,
  paymode: text,
  paymodename: text,
  policyno: text,
  policypoorfarmerflag: text,
  policypoorfarmerflagname: text,
  policysort: text,
  policysortname: text,
  policytype: text,
  policytypename: text,
  /** Empty until the first save; that of a temporary save begins with "T". */
  proposalno: text,
  proposaltype: text,
  proposaltypename: text,
  remark: text,
  repolicyflag: text,
  repolicyflagname: text,
  /** The policy that is renewed. */
  repolicyno: text,
  riskcode: text,
  riskCodeName: text.orIfEmpty('riskcodename'),
  shareholderflag: text,
  signdate: text,
  specialcontract: text,
  startdate: text,
  starthour: number,
  /** What all households insure together, in units of `statunitcode`. */
  statquantity: text,
  statunitcode: text,
  subjectnumber: text,
  subjectnumbername: text,
  sumamount: number,
  sumdiscount: number,
  /** How many households are insured. */
  suminsured: number,
  sumnotaxpremium: number,
  sumpremium: number,
  sumquantity: integer,
  sumtaxfee: number,
  sumvalue: number,
  tHandler1Name: text,
  underwritecode: text,
  underwriteenddate: text,
  underwritename: text,
  unitcode: text,
  unitname: text,
  appflag: text,
  /** "T01" planting, "T02" breeding, "T03" forest, "T04" greenhouses. */
  templatecode: strict(text),
  holsteinflag: text,
  awardfill: text,
  responsibilitytrigger: text,
  datacollectionbasis: text,
}) {
  // Names of codes, for the screens only.
  arbitboardcname: string | null = null;
  arguesolutionname: string | null = null;
  awardfillname: string | null = null;
  forestmaintypename: string | null = null;
  statunitname: string | null = null;

  /** What the quantities were last worked out from: what the households insure, and the unit. */
  counted: { insured: string; unit: string | null } | null = null;

  /** Whether it renews a policy, whose number is asked for then. */
  get isRenewal(): boolean {
    return this.repolicyflag === '1';
  }

  /** Whether an arbitration board settles disputes, which is asked for then. */
  get isArbitrated(): boolean {
    return this.arguesolution === '2';
  }

  static override fromJson<R>(this: new () => R, json: unknown): R {
    const main = super.fromJson(json) as PrpTmain;
    if (!main.handlertype) main.handlertypename = '';
    return main as R;
  }

  toJsonForAdministration(): Record<string, unknown> {
    return this.toJsonOf(administrationFields);
  }
}
