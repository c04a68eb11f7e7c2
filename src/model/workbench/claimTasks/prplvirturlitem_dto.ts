import { assign } from '@/utils/assign';
import { parseNumber } from '@/utils/json_analytic';
import { integer, JsonRecord, number, strict, text } from '../../json_record';
import type { QueryToClaimDto } from './filingcase/query_to_claim_res_dto';
import { isLivestock } from './risk_class';

/** What claims keep of a household's loss. */
export const householdLoss = {
  familyname: text,
  remark: text,
  affectedunit: text,
  areacode: text,
  currency: text,
  forestpropertyno: text,
  /** How much the household insured. */
  insuredobjectnumber: strict(number),
  itemcode: text,
  /** The ear tags of the animals lost. */
  earlabe: text,
  kindname: text,
  identifynumber: text,
  /** How much is paid for. */
  lossquantity: strict(number),
  residualinsurance: strict(number),
  noproductionarea: strict(number),
  flag: text,
  disasterarea: strict(number),
  unit: text,
  lossamount: strict(number),
  contactway: text,
  killquantity: strict(number),
  forestlocation: text,
  policyno: text,
  landparcelnumber: text,
  compensateno: text,
  deathunit: text,
  familyno: strict(number),
  itemdetailname: text,
  deathquantity: strict(number),
  /** The ear tags of the animals insured. */
  earlabrange: text,
  areaname: text,
  identifytype: text,
  registno: text,
  affectedarea: strict(number),
  kindcode: text,
  itemno: text,
  /** In percent. */
  lossdegree: strict(number),
  disasterunit: text,
  cardnumber: text,
  killunit: text,
  excelflag: text,
  /** The number of the coverage, which households share. */
  itemkindno: strict(number),
  claimno: text,
  serialno: strict(integer),
  riskcode: text,
  compartmentnumber: text,
  noproductionunit: text,
};

/** What a household has lost, a line for each plot or herd, as claims are saved with it. */
export class PrplvirturlitemDto extends JsonRecord(householdLoss) {
  static fromQuickJson(json: unknown): PrplvirturlitemDto {
    return PrplvirturlitemDto.fromJson(json);
  }

  /** A quick claim has no calculation sheet. */
  toQuickJson() {
    const { compensateno, ...json } = this.toJson();
    return json;
  }

  /** Takes over whom the line is about, and what they insured. What they lost stays. */
  updateHouseinfo(person: QueryToClaimDto): void {
    const { areaplotacreage, quantity, policyno } = person;
    const insured = isLivestock(this.riskcode) ? quantity : parseNumber(areaplotacreage ?? '');
    assign(this as PrplvirturlitemDto, {
      ...person.ofLoss,
      insuredobjectnumber: insured ?? 0,
      policyno,
    });
  }
}
