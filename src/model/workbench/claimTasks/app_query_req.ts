// Questions about one report, one policy or one calculation sheet.
import { JsonRecord, strict, text } from '../../json_record';

/** Each endpoint reads one of the two keys. */
export class AppQueryByRegistnoReq extends JsonRecord({
  registno: text,
  registNo: text,
}) {}

export class AppQueryByPolicynoReq extends JsonRecord({
  policyno: text,
}) {}

export class AppQueryByCompensatenoReq extends JsonRecord({
  compensateno: strict(text),
}) {}

export class AppQueryByClaimnoReq extends JsonRecord({
  claimno: text,
  compensateno: text,
}) {}

export class AppQueryByBusinessnoReq extends JsonRecord({
  businessNo: text,
  businessno: text,
}) {}
