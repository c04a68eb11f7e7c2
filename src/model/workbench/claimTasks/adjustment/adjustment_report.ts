// The report of a loss adjustment: what its form asks, and what was made of it.
import { JsonRecord, number, strict, text } from '../../../json_record';

export class SaveAdjustReportExtDto extends JsonRecord({
  /** What became of the insured thing. */
  insuranceStatus: text,
  insuranceUnitName: text,
  thridParty: text,
  /** Whether it was insured at its full value. */
  fullInsurance: text,
  doubleInsuranceName: text,
  insuranceStatusName: text,
  /** The cause of the accident in words. */
  accidentReason: text,
  differentInsuranceName: text,
  animalAge: text,
  /** Whether it can be told from what isn’t insured. */
  differentInsurance: text,
  /** Whether it is insured twice. */
  doubleInsurance: text,
  growthPhase: text,
  thridPartyRecoveryName: text,
  thridPartyFee: strict(number),
  thridPartyDuty: text,
  insuranceUnit: text,
  /** Whether a third party may have to pay. */
  thridPartyRecovery: text,
  actualCount: text,
  fullInsuranceName: text,
  accidentReasonName: text,
  bodyWeight: text,
  /** How much was declared for insurance, and how much could be. */
  insuranceCount: text,
}) {}

/** A saved report: the values of its form under the same keys, and its text. */
export class AdjustmentReportRespDto extends JsonRecord({
  insuranceStatus: text,
  insuranceUnitName: text,
  thridParty: text,
  prplltextContexts: text,
  fullInsurance: text,
  doubleInsuranceName: text,
  insuranceStatusName: text,
  rtnCode: text,
  accidentReason: text,
  differentInsuranceName: text,
  animalAge: text,
  claimno: text,
  differentInsurance: text,
  doubleInsurance: text,
  growthPhase: text,
  compensateno: text,
  thridPartyRecoveryName: text,
  rtnMsg: text,
  thridPartyDuty: text,
  insuranceUnit: text,
  thridPartyFee: strict(number),
  thridPartyRecovery: text,
  actualCount: text,
  fullInsuranceName: text,
  accidentReasonName: text,
  bodyWeight: text,
  insuranceCount: text,
}) {
  get form(): SaveAdjustReportExtDto {
    return SaveAdjustReportExtDto.fromJson(this.toJson());
  }
}
