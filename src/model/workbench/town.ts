// The map packages that the map-data service offers, one for each town.
import { integer, JsonRecord, listOf, text } from '../json_record';

/** A town's package; a row of the table `layer` reads as the same record. */
export class Town extends JsonRecord({
  /** The town's area code; its first six digits are the county's. */
  pac: text,
  pacName: text,
  /** "无" when there is no package. */
  fileid: text,
  filename: text,
  filesize: integer,
  latitude: text,
  longitude: text,
  id: text,
  name: text,
  /** Where the unpacked package lies in the folder "gis/". */
  path: text,
  /** 1 once the package is unpacked, until then 0. */
  download: integer,
  /** The bytes of the unpacked package. */
  decodesize: integer,
  minzoom: text,
  maxzoom: text,
}) {}

export class TownResp extends JsonRecord({
  /** 200 means success. */
  code: integer,
  message: text,
  data: listOf(() => Town).whenPresent(),
}) {}
