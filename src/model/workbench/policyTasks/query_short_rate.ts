// What part of a year's premium is due for a shorter insurance period.
import { JsonRecord, number, strict, text } from '../../json_record';

export class QueryShortRateReq extends JsonRecord({
  calculateRateFlag: strict(text),
  classCode: strict(text),
  endDate: strict(text),
  endHour: strict(text),
  riskCode: strict(text),
  startDate: strict(text),
  startHour: strict(text),
}) {}

export class QueryShortRateResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  /** In percent. */
  shortRate: strict(number),
}) {}
