import { JsonRecord, strict, text } from '../json_record';

/** A photo of the watermark camera, as its album keeps it. */
export class ImageModel extends JsonRecord({
  latitude: strict(text),
  longitude: strict(text),
  /** In the documents folder. */
  fileAbsolutePath: strict(text),
  fileName: strict(text),
  filePath: strict(text),
  directionangle: strict(text),
  fileId: strict(text),
  loginComCode: strict(text),
  userCode: strict(text),
  userName: strict(text),
  /** The day on which it was taken. */
  creatTime: strict(text),
  aspectRatio: strict(text),
}) {
  selected = false;

  /** What isn't known is written as an empty text. */
  override toJson() {
    const entries = Object.entries(super.toJson());
    return Object.fromEntries(entries.map(([key, value]) => [key, value ?? '']));
  }
}
