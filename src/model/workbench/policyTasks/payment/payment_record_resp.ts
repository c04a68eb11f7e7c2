import { JsonRecord, text } from '../../../json_record';

/** How an order was paid. */
export class PaymentRecordQueryResp extends JsonRecord({
  proposalno: text,
  payDate: text,
  payNo: text,
  payStatus: text,
  paymode: text,
  premium: text,
  rtnCode: text,
  rtnMsg: text,
}) {}
