import { JsonRecord, strict, text } from '../../json_record';

/** One uploaded file as it is registered with, or removed from, a proposal. */
export class FileList extends JsonRecord({
  /** "D" removes the file. */
  dealflag: strict(text),
  familyname: strict(text),
  familyno: strict(text),
  fileBase64: strict(text),
  fileId: strict(text),
  fileName: strict(text),
  /** The material type. */
  fileTypeCode: strict(text),
  fileUrl: strict(text),
  picName: strict(text),
  latitude: strict(text),
  longitude: strict(text),
  directionangle: strict(text),
  /** "APP" when the photo carries a position. */
  origin: strict(text),
}) {}
