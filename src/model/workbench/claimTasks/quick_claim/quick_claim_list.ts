// The work list of quick claims.
import { JsonRecord, text } from '../../../json_record';
import { TaskPage } from '../task_page';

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

export class PageInfoQuickClaimQueryRespDto extends TaskPage(() => QuickClaimQueryRespDto) {}
