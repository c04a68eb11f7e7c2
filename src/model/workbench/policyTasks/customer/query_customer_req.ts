import { settings } from '@/platform/settings';
import { fixed, integer, JsonRecord, strict, text } from '../../../json_record';

/** A search in the insurer's customer master. */
export class QueryCustomerReq extends JsonRecord({
  comCode: fixed(null),
  customerName: strict(text),
  identifyNumber: strict(text),
  identityType: strict(text),
  /** Both 0 and 1 give the first page. */
  pageNo: strict(integer),
  pageSize: strict(integer),
  secretCode: fixed(() => settings.businessLine),
  systemCode: fixed(() => settings.businessLine),
  /** When the insurance starts; the empty text without a proposal. */
  inceptionDate: strict(text),
}) {}
