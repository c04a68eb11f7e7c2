// The address of a position.
import { JsonRecord, strict, text } from '../json_record';

export class GetLocationReq extends JsonRecord({
  /** Longitude and latitude in decimal degrees, with a comma between them. */
  location: strict(text),
}) {}

export class GetLocationResp extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  district: strict(text),
  formattedAddress: strict(text),
  country: strict(text),
  province: strict(text),
  city: strict(text),
  citycode: strict(text),
  location: strict(text),
  street: strict(text),
  number: strict(text),
  level: strict(text),
  adcode: strict(text),
}) {}
