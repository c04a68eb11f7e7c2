// The tasks of the underwriters, page by page.
import { anything, integer, JsonRecord, listOf, strict, text } from '../../json_record';

export class UnderwritingListReq extends JsonRecord({
  businessNo: strict(text),
  /** "T" proposals, "E" endorsements, "T,E" both. */
  businessType: anything,
  comCode: anything,
  insuredName: strict(text),
  /** The first page is 0. */
  pageNo: strict(integer),
  pageSize: strict(integer),
  /** "I" breeding, "H" every other class of insurance. */
  riskCategory: strict(text),
  riskCode: anything,
  sortSign: strict(text),
  /** One status, or several with commas between them. */
  status: anything,
  /** How many of the levels below the user's own are looked through. */
  subFlag: anything,
  submitBeginDate: strict(text),
  submitEndDate: strict(text),
  startDateBegin: strict(text),
  startDateEnd: strict(text),
  endDateBegin: strict(text),
  endDateEnd: strict(text),
}) {}

export class Content extends JsonRecord({
  businessNo: strict(text),
  businessType: strict(text),
  comCode: strict(text),
  comName: strict(text),
  emergencyFlag: strict(text),
  flowId: strict(text),
  insured: strict(text),
  licenseNo: strict(text),
  logNo: strict(integer),
  operatorCode: strict(text),
  operatorName: strict(text),
  operatorSource: strict(text),
  ownerName: strict(text),
  policyHolder: strict(text),
  riskClassCode: strict(text),
  riskClassName: strict(text),
  riskCode: strict(text),
  riskName: strict(text),
  /** "0" approved, "1" waiting, "2" being decided, "3" returned, "4" refused, "5" sent up. */
  status: strict(text),
  submitTime: strict(text),
  underwritingLevel: strict(text),
  underwritingLevelCode: strict(text),
  /** "1" lets the underwriter go on with a task that is being decided. */
  underwritingTaskSign: strict(text),
  sumpremium: strict(text),
  startdate: strict(text),
}) {}

/** The reply is the page itself. */
export class UnderwritingListResp extends JsonRecord({
  content: strict(listOf(() => Content)).whenPresent(),
  pageNum: strict(integer),
  pageSize: strict(integer),
  pages: strict(integer),
  startRow: strict(integer),
  totalCount: strict(integer),
}) {}
