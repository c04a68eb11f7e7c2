import { JsonRecord, text } from '../json_record';

/** A place where the phone was, as screens show and store it. */
export class LocationDataModel extends JsonRecord({
  adCode: text,
  province: text,
  city: text,
  district: text,
  /** In decimal degrees. */
  latitude: text,
  longitude: text,
  address: text,
  street: text,
}) {}
