// Submits proposals for underwriting.
import { JsonRecord, listOf, text } from '../../../json_record';

export class SubmitUnderwrittenBaseReq extends JsonRecord({
  proposalno: text,
  usercode: text,
  /** How the premium is paid: "1" as usual, "2" collected for others, which needs a reason. */
  spcflag: text,
  reason: text,
}) {}

export class SubmitUnderwrittenReq extends JsonRecord({
  submitUnderwrittenBaseReqDtos: listOf(() => SubmitUnderwrittenBaseReq).whenPresent(),
}) {}

export class SubmitUnderwrittenResp extends JsonRecord({ code: text, msg: text }) {}
