// What a survey has found out about a reported loss.
import { assign } from '@/utils/assign';
import { integer, JsonRecord, Kind, listOf, number, strict, text } from '../../json_record';
import { PrplcheckGisDto } from './prplcheck_gis_dto';

/** What a survey corrects of the report, and what was reported; its task brings both. */
const corrections = {
  /** How often surveys have corrected the report. */
  version: strict(integer),
  newCatastropheCode: text,
  newCatastropheName: text,
  newCauseCode: text,
  newCauseName: text,
  newCauseDateTime: text,
  newDamagedSubject: text,
  newDamagedSubjectName: text,
  newAdministration1: text,
  newAdministration2: text,
  newAdministration3: text,
  newAdministration4: text,
  newAdministration5: text,
  newAdministrationname1: text,
  newAdministrationname2: text,
  newAdministrationname3: text,
  newAdministrationname4: text,
  newAdministrationname5: text,
  oldCatastropheCode: text,
  oldCatastropheName: text,
  oldCauseName: text,
  oldCauseDateTime: text,
  oldDamagedSubjectName: text,
};

class Corrections extends JsonRecord(corrections) {}

/** The record's own JSON has none of these, neither way. */
const foreign: typeof corrections = Object.assign(
  {},
  ...Object.keys(corrections).map((key) => ({ [key]: new Kind(() => null).readOnly() })),
);

export class CheckResp extends JsonRecord({
  /** What has lost a good part of its crop. */
  affectedarea: number,
  affectedunit: text,
  affectedunitCName: text,
  /** "2026-08-14". */
  checkdate: text,
  checker1: text,
  checker2: text,
  checknature: text,
  checknatureName: text,
  checksite: text,
  checktype: text,
  checktypeName: text,
  claimnotificationflag: text,
  currency: text,
  currencyname: text,
  /** How many households are affected. */
  damageinsured: text,
  damagestartdate: text,
  /** "16:20:00". */
  damagestarthour: text,
  deathquantity: number,
  deathunit: text,
  deathunitCName: text,
  /** All that was hit. */
  disasterarea: number,
  disasterunit: text,
  disasterunitCName: text,
  estimatefee: number,
  estimateloss: number,
  /** "1" when the animals were disposed of without harm. */
  innocenttreatmentflag: text,
  killquantity: number,
  killunit: text,
  killunitCName: text,
  /** What is to be paid for. */
  lossesnumber: number,
  lossesunitcode: text,
  lossesunitcodeCName: text,
  /** What will bear nothing. */
  noproductionarea: number,
  noproductionunit: text,
  noproductionunitCName: text,
  remark: text,
  /** Of the reply that brought the record. */
  rtnCode: text,
  rtnMsg: text,
  damagecode: text,
  damagename: text,
  /** Where the survey was made. */
  gisinfolist: listOf(() => PrplcheckGisDto).whenPresent(),
  ...foreign,
}) {
  /** Counts as the surveyor has typed them: a 0 may also be one that nobody has entered yet. */
  typedCounts: Record<string, string> = {};

  /** Takes over what the task knows, as its JSON. */
  fromSurveyList(task: unknown): void {
    assign(this as CheckResp, Corrections.fromJson(task));
  }
}

/** A survey as it is compared with the gateway's: with what it corrects of the report, whoever saved it. */
export class SurveyEntries extends CheckResp {
  override toJson(): Record<string, unknown> {
    const { newAdministration4, newAdministration5, newDamagedSubject, newCatastropheCode } = this;
    const corrected = [newAdministration5 || newAdministration4, newDamagedSubject];
    // These follow from who saves it, from where the loss was, and from the save itself.
    const follows = { checker1: null, checksite: null, claimnotificationflag: null };
    const found = { ...super.toJson(), ...follows };
    return { ...found, corrected: [...corrected, newCatastropheCode] };
  }
}
