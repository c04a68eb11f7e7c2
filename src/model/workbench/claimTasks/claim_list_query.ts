// The list of survey tasks.
import { fixed, integer, JsonRecord, listOf, recordOf, strict, text } from '../../json_record';

export class ClaimListQueryReq extends JsonRecord({
  comcode: text,
  /** The institution's name, for the filter alone. */
  comname: text.readOnly(),
  /** "0" waiting, "2" under way, "4" done. */
  nodestatus: text,
  nodetype: fixed('check'),
  /** The first page is 0. */
  pageNum: integer,
  pageSize: fixed(10),
  /** Part of the reporter's name, of the report number or of the policy number. */
  participation: text,
  /** "1" planting, "2" breeding, "3" forest. */
  querytype: listOf(text),
  reportDateEnd: text,
  reportDateStart: text,
  /** An assistant sees their own tasks only. */
  coinsurercode: text,
  /** "1" for an assistant, else "0". */
  coinsurerflag: text,
  /** How far the assistant is. */
  completionstatus: text,
}) {
  override nodestatus: string | null = '0';
  override querytype: string[] | null = ['1', '2', '3'];
}

/** A survey task; it travels to the survey as it is. What begins with "new" is what a survey has found. */
export class ClaimQueryListContent extends JsonRecord({
  businessno: text,
  comcode: text,
  damageaddress: text,
  damagecode: text,
  damagename: text,
  damagestartdate: text,
  damagestarthour: text,
  deptname: text,
  flowid: text,
  handledept: text,
  handlercode: text,
  handlername: text,
  insuredname: text,
  logno: integer,
  policyno: text,
  registno: text,
  riskcode: text,
  riskname: text,
  rtnCode: text,
  rtnMsg: text,
  templatecode: text,
  templatename: text,
  comname: text,
  damageinsured: text,
  landcount: text,
  lossquntity: text,
  reportdate: text,
  reporthour: text,
  reportorname: text,
  reportphonenumber: text,
  lossname: text,
  materialcount: text,
  nodestatus: text,
  appliname: text,
  administration: text,
  /** How often surveys have corrected the report. */
  version: integer,
  newCatastropheCode: text,
  newCatastropheName: text,
  newCauseAreaColde: text,
  newCauseAreaName: text,
  newCauseName: text,
  newCauseCode: text,
  newDamagedSubject: text,
  newDamagedSubjectName: text,
  newCauseDateTime: text,
  oldCatastropheCode: text,
  oldCatastropheName: text,
  oldCauseAreaCode: text,
  oldCauseAreaName: text,
  oldCauseCode: text,
  oldCauseName: text,
  oldCauseDateTime: text,
  oldDamagedSubjectName: text,
  oldAdministration1: text,
  oldAdministration2: text,
  oldAdministration3: text,
  oldAdministrationname1: text,
  oldAdministrationname2: text,
  oldAdministrationname3: text,
  newAdministration1: text,
  newAdministration2: text,
  newAdministration3: text,
  newAdministration4: text,
  newAdministration5: text,
  newAdministrationname1: text,
  newAdministrationname2: text,
  newAdministrationname3: text,
  newAdministrationname4: text,
  newAdministrationname5: text,
  modifyflag: text,
  /** How far the assistant is, if one helps. */
  cocheckstatus: text,
  /** How long ago the loss was reported. */
  timeToReport: text,
}) {}

export class AppClaimShowBaseDtoPageInfo extends JsonRecord({
  content: strict(listOf(() => ClaimQueryListContent)).whenPresent(),
  pageNum: integer,
  pageSize: integer,
  pages: integer,
  startRow: integer,
  totalCount: integer,
}) {}

export class ClaimListQueryResp extends JsonRecord({
  appClaimShowBaseDtoPageInfo: strict(recordOf(() => AppClaimShowBaseDtoPageInfo)).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
  sumcount: integer,
  t01count: integer,
  t02count: integer,
  t03count: integer,
  /** How many tasks the other of the tabs "waiting" and "under way" has. */
  quertTypeCount: integer,
}) {}
