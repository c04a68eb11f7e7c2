import { JsonRecord, recordOf, strict } from '../../../json_record';
import { ResultListVoDangerEndorseRsp } from './result_list_vo_danger_endorse_rsp';
import { ResultListVoDangerPolicyRsp } from './result_list_vo_danger_policy_rsp';

/** What could be lost at once by a proposal or a policy, and by an endorsement. */
export class ReinsQueryDangerResDto extends JsonRecord({
  policyRspResultListVo: strict(recordOf(() => ResultListVoDangerPolicyRsp)),
  endorseRspResultListVo: strict(recordOf(() => ResultListVoDangerEndorseRsp)),
}) {}
