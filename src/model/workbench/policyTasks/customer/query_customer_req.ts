import { settings } from '@/platform/settings';
import { fixed, integer, JsonRecord, strict, text } from '../../../json_record';

/** A search in the insurer's customer master. */
export class QueryCustomerReq extends JsonRecord({
  comCode: fixed(null),
  customerName: strict(text),
  identifyNumber: strict(text),
  identityType: strict(text),
  /** The first page is 1. */
  pageNo: strict(integer),
  pageSize: strict(integer),
  secretCode: fixed(() => settings.businessLine),
  systemCode: fixed(() => settings.businessLine),
  /** When the insurance starts; the empty text without a proposal. */
  inceptionDate: strict(text),
}) {}
