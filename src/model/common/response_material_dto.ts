// One photo or document as every photo screen holds it.
import { safeStr } from '@/utils/json_analytic';
import { integer, JsonRecord, text } from '../json_record';

export class ResponseMaterialDto extends JsonRecord({
  /** Empty until the photo is uploaded. */
  fileId: text,
  fileTypeCode: text,
  fileName: text,
  typecode: text,
  serialno: text,
  base64Image: text,
  lossitemcode: text,
  blockno: text,
  directionangle: text,
  latitude: text,
  longitude: text,
  /** Where the photo lies on this phone. */
  filePath: text,
  /** "APP" when the application took the photo and knew the position. */
  origin: text,
  fileUrl: text,
  /** In bytes; read, but never written. */
  fileSize: integer,
}) {
  /** Policy records call the id "fileId", the images of a claim "fileid". */
  static override fromJson<R>(this: new () => R, json: unknown): R {
    const source = Object(json);
    return super.fromJson({ ...source, fileId: safeStr(source.fileId) || source.fileid }) as R;
  }

  override toJson() {
    const { fileSize, ...json } = super.toJson();
    return json;
  }
}
