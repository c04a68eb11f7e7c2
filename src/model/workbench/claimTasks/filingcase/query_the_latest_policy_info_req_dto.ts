import { fixed, JsonRecord, text } from '../../../json_record';

/** Asks for a policy as it stands now. */
export class QueryTheLatestPolicyInfoReqDto extends JsonRecord({
  validdate: fixed(null),
  validhour: fixed(null),
  identifyNumber: fixed(null),
  policyno: text,
  type: fixed(null),
}) {}
