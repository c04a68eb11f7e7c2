// A small loss that is settled in one pass, as the steps of its wizard fill it in.
import {
  fixed,
  JsonRecord,
  Kind,
  listOf,
  number,
  recordOf,
  strict,
  text,
} from '../../../json_record';
import { AdjustmentBasicRespDto } from '../adjustment/adjustment_basic';
import { PrplclaimpaymentDto } from '../adjustment/prplclaimpayment_dto';
import { compensationOf, PrpllossDto } from '../adjustment/prplloss_dto';
import { PrplcheckGisDto } from '../prplcheck_gis_dto';
import { PrplvirturlitemDto } from '../prplvirturlitem_dto';

/** What the survey has found. */
export class PrplQuickCheckDto extends JsonRecord({
  administrationname2: text,
  damagedSubjectName: text,
  administration1: text,
  administrationname5: text,
  damageName: text,
  killUnit: text,
  administration3: text,
  catastropheName: text,
  currency: text,
  /** With the time, which is always midnight. */
  checkDate: text,
  damageCode: text,
  administration5: text,
  damageAddress: text,
  deathQuantity: strict(number),
  affectedArea: strict(number),
  deathUnitName: text,
  estimateLoss: strict(number),
  affectedUnitName: text,
  /** How much is paid for. */
  lossesNumber: strict(number),
  lossesUnitName: text,
  disasterUnit: text,
  administrationname3: text,
  noProductionUnitName: text,
  /** Where the survey was made. */
  prplcheckGisDtos: strict(listOf(() => PrplcheckGisDto)).whenAbsent(() => []),
  administration2: text,
  damageStartDate: text,
  damageStartHour: text,
  registno: text,
  administration4: text,
  administrationname1: text,
  affectedUnit: text,
  killUnitName: text,
  noProductionUnit: text,
  administrationname4: text,
  catastropheCode: text,
  lossesUnitCode: text,
  deathUnit: text,
  damagedSubject: text,
  /** What was hit at all; `affectedArea` was hit hard, `noProductionArea` bears nothing. */
  disasterArea: strict(number),
  /** How many households were hit. */
  damageInsured: strict(number),
  killQuantity: strict(number),
  disasterUnitName: text,
  noProductionArea: strict(number),
  /** Whether dead animals were disposed of without harm. */
  innocenttreatmentflag: text,
}) {}

/** What the claim costs. */
export class PrplQuickPaymentSummaryDto extends JsonRecord({
  sumFee: strict(number),
  sumPay: strict(number),
  prepayAmount: strict(number),
  /** The compensation. */
  thisTimeAmount: strict(number),
  updateTime: text,
  registno: text,
  sumAmount: strict(number),
  thisTimeFee: strict(number),
  prepaySumAmount: strict(number),
  thisTimeSumAmount: strict(number),
  prepayFee: strict(number),
}) {}

/** What the form of the adjustment report asks: codes, and under the same key with "Name" their names. */
export class PrplQuickReportParamDto extends JsonRecord({
  /** How much was declared for insurance; `actualCount` could be. */
  insuranceCount: text,
  /** What became of the insured thing. */
  insuranceStatus: text,
  insuranceUnitName: text,
  /** Whether it was insured at its full value. */
  fullInsurance: text,
  doubleInsuranceName: text,
  insuranceStatusName: text,
  accidentReason: text,
  updateTime: text,
  differentInsuranceName: text,
  animalAge: text,
  /** Whether it can be told from what isn’t insured. */
  differentInsurance: text,
  /** Whether it is insured twice. */
  doubleInsurance: text,
  growthPhase: text,
  registno: text,
  thridPartyRecoveryName: text,
  thridPartyFee: text,
  thridPartyDuty: text,
  insuranceUnit: text,
  /** Whether a third party may have to pay. */
  thridPartyRecovery: text,
  actualCount: text,
  fullInsuranceName: text,
  remark: text,
  thridParty: text,
  bodyWeight: text,
  damageDate: text,
}) {}

/** A record under the keys of quick claims, which have only some of its fields. */
function quick<R extends { toJson(): object; toQuickJson(): object }>(
  type: (new () => R) & { fromQuickJson(json: unknown): R },
): Kind<R> {
  const kind = new Kind<R>(
    (json) => type.fromQuickJson(json),
    (record) => record.toQuickJson(),
    (json) => typeof json === 'object',
  );
  kind.revive = recordOf(() => type).revive;
  return kind;
}

/** A quick claim in progress: all steps work on one of these, and every save sends it whole. */
export class SaveQuickClaimReqDto extends JsonRecord({
  prplQuickCheckDto: strict(recordOf(() => PrplQuickCheckDto)),
  /** Who receives how much. */
  prplQuickClaimPaymentDtos: listOf(quick(PrplclaimpaymentDto)),
  /** Whom the loss has hit. */
  prplQuickHouseHoldDtos: listOf(quick(PrplvirturlitemDto)),
  prplQuickLossDtos: listOf(quick(PrpllossDto)),
  prplQuickPaymentSummaryDto: strict(recordOf(() => PrplQuickPaymentSummaryDto)),
  /** The adjustment report. */
  prplltextContexts: text,
  /** How the compensation was calculated, in words. */
  prplltextProcess: text,
  prplQuickReportParamDto: strict(recordOf(() => PrplQuickReportParamDto)),
  prplQuickClaimDto: strict(quick(AdjustmentBasicRespDto)),
  registno: text,
  /** "0" for a temporary save, "1" for one that submits the claim. */
  submitType: text,
  operatorCode: text,
  operatorName: text,
}) {
  /** In what the policy counts or measures; only known on this phone. */
  policyUnitName: string | null = null;
  /** What the households had insured when this phone last had their losses calculated. */
  lossesOf: string | null = null;

  get calculation(): string | null {
    return this.prplltextProcess;
  }

  set calculation(text: string | null) {
    this.prplltextProcess = text;
  }

  get payments(): PrplclaimpaymentDto[] | null {
    return this.prplQuickClaimPaymentDtos;
  }

  get households(): PrplvirturlitemDto[] | null {
    return this.prplQuickHouseHoldDtos;
  }

  get losses(): PrpllossDto[] | null {
    return this.prplQuickLossDtos;
  }

  /** What is paid; null until it was worked out. */
  get compensation(): number | null {
    return compensationOf(this.prplQuickLossDtos);
  }

  /** A reply has the texts and the number apart from the rest. */
  static override fromJson<R>(this: new () => R, json: unknown): R {
    const { queryPrplQuickReportResDto: texts, ...parts } = Object(json);
    const { prplltextContexts, prplltextProcess, registno } = Object(texts);
    return super.fromJson({ ...parts, prplltextContexts, prplltextProcess, registno }) as R;
  }
}

/**
 * A quick claim as it is compared with the gateway's: whoever saved it, and for which purpose. Nobody enters the
 * day of its survey, which is today's until it is saved.
 */
export class QuickClaimEntries extends SaveQuickClaimReqDto {
  override toJson(): Record<string, unknown> {
    const { prplQuickCheckDto: survey, ...claim } = super.toJson();
    const saver = { submitType: null, operatorCode: null, operatorName: null };
    return { ...claim, ...saver, prplQuickCheckDto: { ...Object(survey), checkDate: null } };
  }
}

/** Asks the gateway to verify a claim by itself. */
export class AutoVerifyReqDto extends JsonRecord({
  /** The report number. */
  businessno: text,
  casetype: text,
  classcode: text,
  comcode: text,
  operatorcode: text,
  operatorname: text,
  policytype: text,
  riskcode: text,
  /** The compensation, and the same as text. */
  singlepaid: number,
  sumpaid: text,
  templatecode: fixed(null),
}) {}
