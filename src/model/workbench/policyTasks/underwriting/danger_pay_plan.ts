/*
 * Describes one payment of a DangerPolicyRsp: DangerEndorsePlan without planFeeChg.
 */
import { JsonRecord, number, strict, text } from '../../../json_record';

export class DangerPayPlan extends JsonRecord({
  payEndDate: text,
  currency: text,
  payStartDate: text,
  payNo: text,
  planFee: strict(number),
  receiptsFlag: text,
}) {}
