import { JsonRecord, text } from '../../json_record';

/** How risky a customer is, and what that is based on. */
export class RiskLevelRespDto extends JsonRecord({
  evaluationbase: text,
  risklevel: text,
  rtnCode: text,
  rtnMsg: text,
}) {}
