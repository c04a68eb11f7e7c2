import { JsonRecord, text } from '../../../json_record';

/** Asks for the households of a claim. */
export class HouseholdinfoReqDto extends JsonRecord({
  /** In loss adjustment the number of the policy. */
  claimNo: text,
  /** The number of the report, in loss adjustment that of the calculation sheet. */
  compensateNo: text,
  nodetype: text,
  nodestatus: text,
}) {}
