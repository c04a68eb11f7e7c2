// The facts of a case under adjustment.
import { assign } from '@/utils/assign';
import { integer, JsonRecord, number, recordOf, strict, text } from '../../../json_record';
import { FindCatasInfoByRegistDto } from '../catastrophe';

/** Read from a task, which has the first keys. */
export class AdjustmentBasicReqDto extends JsonRecord({
  claimno: text,
  policyno: text,
  swflogflowid: text,
  businessno: text,
  riskcode: text,
  swfloglogno: text,
  /** The number of the calculation sheet; the empty text when there is none yet. */
  compensateno: text,
}) {}

/** What a quick claim has of the facts. */
class QuickFacts extends JsonRecord({
  affectedunit: text,
  replevyflag: text.as('isreplevycase'),
  lossesnumber: strict(number).as('lossNumber'),
  lossesunitcode: text.as('lossUnitCode'),
  lossesunitname: strict(text).as('lossUnitName'),
  growthphase: text.as('growthPhase'),
  registno: text,
  lawsuitflag: text,
  sumclaimloss: strict(number).as('sumClaimLoss'),
  damageinsured: strict(number).as('damageInsured'),
  sumclaimlossfee: strict(number).as('sumClaimLossFee'),
  noproductionunit: text,
  noproductionarea: strict(number),
  noproductionunitname: strict(text).as('noproductionunitName'),
  disasterarea: strict(number),
  disasterunit: text,
  disasterunitname: text.as('disasterunitName'),
  affectedarea: strict(number),
  affectedunitname: strict(text).as('affectedunitName'),
  deathquantity: strict(number).as('deathQuantity'),
  deathunit: strict(text).as('deathUnit'),
  deathunitname: strict(text).as('deathUnitName'),
  killunit: strict(text).as('killUnit'),
  killunitname: strict(text).as('killUnitName'),
  killquantity: strict(number).as('killQuantity'),
}) {}

/** What the office may have entered and no phone shows: it goes back as it came. */
const hidden = {
  isreplevycase: text,
  handler1code: text,
  damagetypecode: text,
  damagetypename: text,
  drawbackflag: text,
  businesstype: text,
  nexthandlercode: text,
  exchrate: strict(number),
  makecom: text,
  underwritecode: text,
  underwritename: text,
  innocenttreatmentflag: text,
  indemnitydutyrate: strict(number),
  preservedate: text,
  handlercode: text,
  isassess: text,
  isappeal: text,
  remark: text,
  damagestarthour: text,
  damageaddress: text,
  advancepaymentflag: text,
  casetype: text,
  claimnotificationflag: text,
  comcode: text,
  compensatetype: text,
};

export class AdjustmentBasicRespDto extends JsonRecord({
  ...hidden,
  insurestartdatehour: strict(integer),
  /** How many households benefit. */
  damageinsured: strict(number),
  coinsrate: strict(number),
  /** How much the policy insures. */
  statquantity: strict(number),
  times: strict(integer),
  deathunit: text,
  claimno: text,
  insureenddate: text,
  coinscode: text,
  coinsflagname: text,
  /** Whether somebody else may have to pay. */
  replevyflag: text,
  killunitname: text,
  damagecode: text,
  damagename: text,
  registno: text,
  statunitname: text,
  deathquantity: strict(number),
  disasterarea: strict(number),
  disasterunit: text,
  policyno: text,
  publicityendtime: text,
  insuredname: text,
  /** How much is paid for. */
  lossesnumber: strict(number),
  insureenddatehour: strict(integer),
  growthphase: text,
  lossesunitcode: text,
  replevyflagname: text,
  sumclaimlossfee: strict(number),
  disasterunitname: text,
  lossesunitname: text,
  noproductionarea: strict(number),
  /** What the compensation was estimated at; `sumclaimlossfee` has the fees. */
  sumclaimloss: strict(number),
  lawsuitflagname: text,
  noproductionunit: text,
  riskcode: text,
  rtnMsg: text,
  affectedunitname: text,
  riskcodename: text,
  deathunitname: text,
  killunit: text,
  damagestartdate: text,
  compensateno: text,
  /** When the claim is up for public notice. */
  publicitystarttime: text,
  affectedarea: strict(number),
  affectedunit: text,
  statunitcode: text,
  noproductionunitname: text,
  /** The insurer. */
  coinsname: text,
  lawsuitflag: text,
  killquantity: strict(number),
  rtnCode: text,
  insurestartdate: text,
  coinsflag: text,
  findCatasInfoByRegistDto: strict(recordOf(() => FindCatasInfoByRegistDto)).whenAbsent(() =>
    FindCatasInfoByRegistDto.fromJson({}),
  ),
}) {
  /** An adjustment goes by "32" anywhere in the risk's code, unlike `isLivestock`. */
  get isOfAnimals(): boolean {
    return this.riskcode?.includes('32') ?? false;
  }

  static fromQuickJson(json: unknown): AdjustmentBasicRespDto {
    return AdjustmentBasicRespDto.with(QuickFacts.fromJson(json));
  }

  toQuickJson() {
    return QuickFacts.pickFrom(this).toJson();
  }
}

/** The facts as a save sends them. */
export class SaveAdjustBasicReqDto extends JsonRecord({
  coinsflag: text,
  damageinsured: strict(number),
  coinsrate: strict(number),
  isreplevycase: text,
  lflag: text,
  operatorcode: text,
  deathunit: text,
  times: strict(integer),
  claimno: text,
  sumprepaid: strict(number),
  handler1code: text,
  replevyflag: text,
  damagetypecode: text,
  drawbackflag: text,
  currency: text,
  registno: text,
  advanceamount: strict(number),
  damagetypename: text,
  deathquantity: strict(number),
  sumloss: strict(number),
  sumpaid: strict(number),
  businesstype: text,
  disasterarea: strict(number),
  disasterunit: text,
  nexthandlercode: text,
  exchrate: strict(number),
  insuredname: text,
  lossesnumber: strict(number),
  makecom: text,
  policyno: text,
  publicityendtime: text,
  underwritecode: text,
  innocenttreatmentflag: text,
  growthphase: text,
  lossesunitcode: text,
  indemnitydutyrate: strict(number),
  sumdutypaid: strict(number),
  preservedate: text,
  paysumdutypaid: strict(number),
  sumrest: strict(number),
  handlercode: text,
  isassess: text,
  paymententrymethod: text,
  noproductionarea: strict(number),
  sumnodutyfee: strict(number),
  underwritename: text,
  isappeal: text,
  remark: text,
  damagestarthour: text,
  noproductionunit: text,
  riskcode: text,
  damageaddress: text,
  killunit: text,
  publicitystarttime: text,
  damagestartdate: text,
  compensateno: text,
  affectedarea: strict(number),
  sumthispaid: strict(number),
  affectedunit: text,
  advancepaymentflag: text,
  casetype: text,
  claimnotificationflag: text,
  lawsuitflag: text,
  killquantity: strict(number),
  comcode: text,
  compensatetype: text,
  classcode: text,
  riskname: text.from('riskcodename').readOnly(),
}) {
  static ofFacts(facts: AdjustmentBasicRespDto): SaveAdjustBasicReqDto {
    return assign(SaveAdjustBasicReqDto.fromJson(facts.toJson()), {
      currency: 'CNY',
      lflag: 'L',
      classcode: facts.riskcode?.slice(0, 2) ?? null,
    });
  }
}
