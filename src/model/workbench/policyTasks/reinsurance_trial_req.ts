import { anything, integer, JsonRecord, strict, text } from '../../json_record';

/** Asks for the danger units of an endorsement, a policy or a proposal. */
export class ReinsuranceTrialReq extends JsonRecord({
  endorseno: strict(text),
  policyno: strict(text),
  proposalno: strict(text),
  /** "T" a proposal, "E" an endorsement, "C" a policy. */
  type: strict(text),
  dangerno: strict(integer),
  /** On the older endpoint: "1" for a proposal, "2" for anything else. */
  queryType: strict(text),
  requestType: anything,
}) {}
