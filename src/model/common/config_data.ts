// The server's switches and the versions of the newest packages.
import { JsonRecord, listOf, strict, text } from '../json_record';

export class ConfigList extends JsonRecord({
  configCode: strict(text),
  configCname: strict(text),
  configType: strict(text),
  valueType: strict(text),
  configValue: strict(text),
}) {}

export class ConfigData extends JsonRecord({
  rtnCode: strict(text),
  rtnMsg: strict(text),
  configList: listOf(() => ConfigList).whenPresent(),
}) {}
