import { JsonRecord, strict, text } from '../../json_record';

/** A place where a survey was made. */
export class PrplcheckGisDto extends JsonRecord({
  latitude: strict(text),
  registno: strict(text),
  longitude: strict(text),
  checkaddress: strict(text),
}) {}
