// The menu tree of one of the insurer's systems; its ids are the user's rights.
import { integer, JsonRecord, listOf, strict, text } from '../json_record';

export class UtiMenuReqDto extends JsonRecord({
  comCode: strict(text),
  queryType: strict(text),
  systemCode: strict(text),
}) {}

const node = {
  displayno: strict(text),
  image: strict(text),
  menuCName: strict(text),
  menuId: strict(text),
  menuLevel: strict(integer),
  systemCode: strict(text),
  upperMenuId: strict(text),
  url: strict(text),
};

/** One node of the tree. */
export class Data extends JsonRecord({
  ...node,
  children: listOf((): (new () => DataNode) => Data).whenPresent(),
}) {}

/** Written out, since a node contains nodes. */
export interface DataNode {
  menuCName: string | null;
  menuId: string | null;
  children: DataNode[] | null;
  toJson(): Record<string, unknown>;
}

export class UtiMenuResDto extends JsonRecord({
  data: listOf(() => Data).whenPresent(),
  rtnCode: strict(text),
  rtnMsg: strict(text),
}) {}
