// What was read off the photograph of a resident identity card, and where the photograph is kept.
import { JsonRecord, strict, text } from '../json_record';

/** The front side. */
export class IdentificationCards extends JsonRecord({
  dateOfBirth: strict(text),
  fileId: strict(text),
  idCardNumber: strict(text),
  name: strict(text),
  /** The ethnic group. */
  nationality: strict(text),
  residentialAddress: strict(text),
  rtnCode: strict(text),
  rtnMsg: strict(text),
  sex: strict(text),
  sexCode: strict(text),
}) {}

/** The back side. */
export class IdentificationCardsReverse extends JsonRecord({
  endDate: strict(text),
  fileId: strict(text),
  /** The issuing office. */
  handleAdress: strict(text),
  rtnCode: strict(text),
  rtnMsg: strict(text),
  startDate: strict(text),
}) {}
