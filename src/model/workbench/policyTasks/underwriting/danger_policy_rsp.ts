import { integer, JsonRecord, listOf, recordOf, strict, text } from '../../../json_record';
import { DangerBaseInfo } from './danger_base_info';
import { DangerItem } from './danger_item';
import { DangerPayPlan } from './danger_pay_plan';
import { DangerPolicyCar } from './danger_policy_car';
import { DangerPolicyCoins } from './danger_policy_coins';
import { DangerPremium } from './danger_premium';

/** What a proposal or a policy could lose at once: a danger unit. */
export class DangerPolicyRsp extends JsonRecord({
  dangerNo: strict(integer),
  policyDangerCarList: strict(listOf(() => DangerPolicyCar)).whenAbsent(() => []),
  policyDangerPlanList: strict(listOf(() => DangerPayPlan)).whenAbsent(() => []),
  policyNo: text,
  premiumInfo: strict(recordOf(() => DangerPremium)),
  proposalNo: text,
  dangerBaseInfo: strict(recordOf(() => DangerBaseInfo)),
  ourPremiumInfo: strict(recordOf(() => DangerPremium)),
  policyDangerCoinsList: strict(listOf(() => DangerPolicyCoins)).whenAbsent(() => []),
  policyDangerItemList: strict(listOf(() => DangerItem)).whenAbsent(() => []),
}) {}
