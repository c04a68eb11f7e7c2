// The work list of quick claims.
import { integer, JsonRecord, listOf, strict, text } from '../../../json_record';

/** A claim; it travels to the wizard as it is. */
export class QuickClaimQueryRespDto extends JsonRecord({
  status: text,
  /** When it came into the list. */
  flowintime: text,
  insuredname: text,
  registno: text,
  riskcode: text,
  /** The name of the risk. */
  riskcname: text,
  policyno: text,
  classcode: text,
}) {}

export class PageInfoQuickClaimQueryRespDto extends JsonRecord({
  startRow: strict(integer),
  pages: strict(integer),
  content: strict(listOf(() => QuickClaimQueryRespDto)).whenAbsent(() => []),
  pageSize: strict(integer),
  totalCount: strict(integer),
  pageNum: strict(integer),
}) {}
