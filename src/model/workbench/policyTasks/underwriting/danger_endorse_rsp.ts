import { integer, JsonRecord, listOf, recordOf, strict, text } from '../../../json_record';
import { DangerEndorseCar } from './danger_endorse_car';
import { DangerEndorseCoins } from './danger_endorse_coins';
import { DangerEndorseItem } from './danger_endorse_item';
import { DangerEndorsePlan } from './danger_endorse_plan';
import { DangerPremium } from './danger_premium';
import { EndorseBaseInfo } from './endorse_base_info';

/** A danger unit of an endorsement, with what it changes. */
export class DangerEndorseRsp extends JsonRecord({
  endorseDangerCoinsList: strict(listOf(() => DangerEndorseCoins)).whenAbsent(() => []),
  ourPremiumInfo: strict(recordOf(() => DangerPremium)),
  ourPremiumInfoChg: strict(recordOf(() => DangerPremium)),
  endorseDangerCarList: strict(listOf(() => DangerEndorseCar)).whenAbsent(() => []),
  endorseDangerItemList: strict(listOf(() => DangerEndorseItem)).whenAbsent(() => []),
  policyNo: text,
  dangerNo: strict(integer),
  premiumInfo: strict(recordOf(() => DangerPremium)),
  dangerBaseInfo: strict(recordOf(() => EndorseBaseInfo)),
  premiumInfoChg: strict(recordOf(() => DangerPremium)),
  endorseDangerPlanList: strict(listOf(() => DangerEndorsePlan)).whenAbsent(() => []),
  endorseNo: text,
}) {}
