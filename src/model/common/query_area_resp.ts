// Administrative areas, from the province down to the village.
import { type JsonObject, JsonRecord, listOf, strict, text } from '../json_record';

/** Asks for the areas one level below another. */
export class QueryAreaReq extends JsonRecord({
  /** The level wanted, such as "Administration4" for towns and "Administration5" for villages. */
  codeType: strict(text),
  upperCode: strict(text),
}) {}

export class AreaList extends JsonRecord({
  listQueryRespDtos: listOf((): (new () => JsonObject) => AreaList),
  newCodeCode: text,
  codeType: text,
  oldCodeType: text,
  oldCodeCode: text,
  /** "1" for a province to "5" for a village. */
  codeLevel: text,
  validstatus: text,
  flag: text,
  invaliddate: text,
  serialnum: text,
  codeCode: text,
  commonFlag: text,
  codeename: text,
  upperCode: text,
  systemCode: text,
  validdate: text,
  /** The Chinese name. */
  codecname: text,
}) {
  /** The areas below this one, if the reply brought them. */
  declare listQueryRespDtos: AreaList[] | null;
}

export class QueryAreaResp extends JsonRecord({
  areaList: listOf(() => AreaList).whenPresent(),
}) {
  /** The gateway sends the bare list. */
  static override fromJson<R>(this: new () => R, json: unknown): R {
    return super.fromJson({ areaList: json }) as R;
  }
}
