import { fixed, JsonRecord, listOf, strict, text } from '../../json_record';
import { FileList } from './file_list';

/** Registers uploaded photos with a proposal, or removes them from it. */
export class FileSaveReq extends JsonRecord({
  fileList: listOf(() => FileList).whenPresent(),
  loginComCode: strict(text),
  proposalno: strict(text),
  riskCode: fixed(null),
  userCode: strict(text),
  userName: strict(text),
  standardflag: strict(text),
}) {}
