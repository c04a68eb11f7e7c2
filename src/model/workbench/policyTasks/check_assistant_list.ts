// The proposals whose insured objects wait for their inspection.
import { integer, JsonRecord, listOf, number, recordOf, strict, text } from '../../json_record';

export class CheckAssistantListReq extends JsonRecord({
  pageNum: integer,
  pageSize: integer,
  comcode: text,
  /** "1" with the institutions below. */
  lowerComcode: text,
  /** How the proposal is made: "01" by a person, "02" by a group, "39" by a legal person. */
  policyType: text,
  /** "0" for new business, "2" for what underwriting has returned. */
  underwriteflag: text,
  updateTimeStart: text,
  updateTimeEnd: text,
  templatecodeList: listOf(text),
  proposalno: text,
  appliName: text,
  identifyno: text,
}) {}

class SubjectMatterLists extends JsonRecord({
  itemcode: strict(text),
  itmdetailname: strict(text),
}) {}

export class CheckAssistantListContent extends JsonRecord({
  addressname: text,
  appliname: text,
  comcode: text,
  comname: text,
  identifyno: text,
  /** How many plots are drawn. */
  landCount: integer,
  proposalno: text,
  riskcode: text,
  riskname: text,
  statquantity: text,
  statunitcode: text,
  statunitname: text,
  /** How many photos are filed. */
  materialCount: integer,
  /** How many households are insured. */
  suminsured: number,
  othflag: text,
  templatecode: text,
  templatename: text,
  updatetime: text,
  underwriteflagname: text,
  underwriteflag: text,
  adminstration: text,
  adminstrationname: text,
  businesstype1: text,
  cityName: text,
  itemList: listOf(() => SubjectMatterLists).whenPresent(),
}) {}

class AppQueryStandardBaseInfolist extends JsonRecord({
  content: listOf(() => CheckAssistantListContent).whenPresent(),
  pageNum: integer,
  pageSize: integer,
  pages: integer,
  startRow: integer,
  totalCount: integer,
}) {}

export class CheckAssistantListResp extends JsonRecord({
  appQueryStandradBaseDtoPageInfo: recordOf(() => AppQueryStandardBaseInfolist).whenPresent(),
  rtnCode: text,
  rtnMsg: text,
}) {}
