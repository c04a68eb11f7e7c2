// The insurer's institutions below one of them.
import {
  integer,
  type JsonObject,
  JsonRecord,
  listOf,
  recordOf,
  strict,
  text,
} from '../json_record';

/** An institution and what belongs to it. */
export class Data extends JsonRecord({
  id: strict(text),
  comCode: strict(text),
  comName: strict(text),
  comLevel: strict(integer),
  comType: strict(integer),
  subComType: strict(integer),
  upperComCode: strict(text),
  state: strict(text),
  agriculturalTeamTreeList: listOf((): (new () => JsonObject) => Data).whenPresent(),
}) {
  declare agriculturalTeamTreeList: Data[] | null;
}

export class AgriculturalTreeRsp extends JsonRecord({
  /** "0000" on success. */
  code: strict(text),
  message: strict(text),
  data: recordOf(() => Data).whenPresent(),
}) {}
