import { DateUtil } from '@/utils/date_util';
import { integer, JsonRecord, strict, text, truth } from '../json_record';

/** One file on its way to the file store, its content as Base64. */
export class FileUploadReq extends JsonRecord({
  /** "prpall" for the policy side, "claim" for the claim side. */
  busType: strict(text),
  compress: strict(text),
  fileAbsolutePath: strict(text),
  fileName: strict(text),
  filePath: strict(text),
  systemId: strict(text),
  fileBase64: strict(text),
  /** Whether the store also keeps a reduced copy, and of what size. */
  doZip: strict(truth),
  zipSize: strict(integer),
}) {
  /** The folder in the store: that of the day, such as "/2026/03/01", unless the caller has its own. */
  override filePath: string | null = `/${DateUtil.getNowDateStr().replaceAll('-', '/')}`;
  override systemId: string | null = 'system01';
}
