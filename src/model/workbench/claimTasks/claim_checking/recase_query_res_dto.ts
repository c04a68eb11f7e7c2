import { JsonRecord, text } from '../../../json_record';

/** Why a closed claim was opened again. */
export class RecaseQueryResDto extends JsonRecord({
  riskCode: text,
  damageStartDate: text,
  makeCom: text,
  openCaseUserCode: text,
  classCode: text,
  registNo: text,
  rtnMsg: text,
  caseNo: text,
  /** When it was last closed. */
  closeCaseDate: text,
  policyNo: text,
  reCaseReason: text,
  insuredName: text,
  /** How often it was opened again. */
  recaseNumber: text,
  claimNo: text,
  openCaseDate: text,
  rtnCode: text,
}) {}
