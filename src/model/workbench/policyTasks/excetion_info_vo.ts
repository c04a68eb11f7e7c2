// Warnings about business between parties that belong together.
import { JsonRecord, listOf, strict, text, truth } from '../../json_record';

export class ExcetionInfo extends JsonRecord({
  exceptionDetail: strict(text),
  businessNo: strict(text),
  /** "1" and "2" warn. */
  exceptionLevel: strict(text),
  exceptionType: strict(text),
  exceptionName: strict(text),
}) {}

export class ExcetionInfoVo extends JsonRecord({
  code: strict(text),
  message: strict(text),
  data: strict(listOf(() => ExcetionInfo)),
  success: strict(truth),
}) {}
