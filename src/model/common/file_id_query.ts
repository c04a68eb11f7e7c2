// The photos and documents that belong to a proposal.
import { JsonRecord, listOf, strict, text } from '../json_record';
import { ResponseMaterialDto } from './response_material_dto';

export class FileIdQueryReq extends JsonRecord({
  businessno: strict(text),
  description: strict(text),
  familyname: strict(text),
  familyno: strict(text),
  fileid: strict(text),
  filename: strict(text),
  filepath: strict(text),
  filetype: strict(text),
  flag: strict(text),
  operatetime: strict(text),
  operatorcode: strict(text),
  operatorname: strict(text),
  picname: strict(text),
  policyno: strict(text),
  serialno: strict(text),
  sysfilename: strict(text),
  typecode: strict(text),
  validstatus: strict(text),
}) {}

export class FileIdQueryResp extends JsonRecord({
  ResponseMaterialDto: listOf(() => ResponseMaterialDto).whenPresent(),
}) {
  /** The gateway sends the bare list. */
  static override fromJson<R>(this: new () => R, json: unknown): R {
    return super.fromJson({ ResponseMaterialDto: Array.isArray(json) ? json : null }) as R;
  }
}
