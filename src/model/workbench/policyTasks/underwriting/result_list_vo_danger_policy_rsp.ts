/*
 * Wraps the danger units of a proposal or policy; an absent list defaults to empty.
 */
import { JsonRecord, listOf, strict } from '../../../json_record';
import { DangerPolicyRsp } from './danger_policy_rsp';

export class ResultListVoDangerPolicyRsp extends JsonRecord({
  data: strict(listOf(() => DangerPolicyRsp)).whenAbsent(() => []),
}) {}
