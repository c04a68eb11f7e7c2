import { JsonRecord, number, strict, text } from '../../json_record';

/** An agreement with an agency. */
export class PrpdAgreementDto extends JsonRecord({
  agentCode: text,
  validStatus: text,
  chanRelMax: strict(number),
  comCode: text,
  exhibitAgencyAgreementNo: text,
  agreementNo: text,
  url: text,
  endDate: text,
  chanRel: strict(number),
  flag: text,
  signDate: text,
  lowerviewFlag: text,
  startDate: text,
  settleCycle: strict(number),
  settleDay: strict(number),
}) {}
