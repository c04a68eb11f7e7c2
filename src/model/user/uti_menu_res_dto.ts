// The menu tree of one of the insurer's systems; its ids are the user's rights.
import { integer, type JsonObject, JsonRecord, listOf, strict, text } from '../json_record';

export class UtiMenuReqDto extends JsonRecord({
  comCode: strict(text),
  queryType: strict(text),
  systemCode: strict(text),
}) {}

/** One node of the tree. */
export class Data extends JsonRecord({
  displayno: strict(text),
  image: strict(text),
  menuCName: strict(text),
  menuId: strict(text),
  menuLevel: strict(integer),
  systemCode: strict(text),
  upperMenuId: strict(text),
  url: strict(text),
  children: listOf((): (new () => JsonObject) => Data).whenPresent(),
}) {
  declare children: Data[] | null;
}

export class UtiMenuResDto extends JsonRecord({
  data: listOf(() => Data).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
