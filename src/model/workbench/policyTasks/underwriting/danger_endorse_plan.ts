/*
 * Describes one payment of an endorsement's danger unit, with planFeeChg beside planFee.
 */
import { JsonRecord, number, strict, text } from '../../../json_record';

export class DangerEndorsePlan extends JsonRecord({
  receiptsFlag: text,
  planFee: strict(number),
  payNo: text,
  payEndDate: text,
  currency: text,
  payStartDate: text,
  planFeeChg: strict(number),
}) {}
