import { assign } from '@/utils/assign';
import { parseNumber } from '@/utils/json_analytic';
import { integer, JsonRecord, listOf, number, strict, text } from '../../../json_record';
import { isLivestock } from '../risk_class';
import type { QueryToClaimDto } from './query_to_claim_res_dto';

export class HouseholdinfoRespDto extends JsonRecord({
  householdinfoDtoList: strict(listOf(() => HouseholdinfoDto)).whenAbsent(() => []),
  rtnCode: text,
  rtnMsg: text,
  countExcel: strict(integer),
}) {}

/** What a household has lost, a line for each plot or herd, as a registration shows and edits it. */
export class HouseholdinfoDto extends JsonRecord({
  familyname: text,
  lossamount: strict(number),
  deathquantity: strict(number),
  /** In percent. */
  lossdegree: strict(number),
  killquantity: strict(number),
  residualinsurance: strict(number),
  /** The ear tags of the animals lost. */
  earlabe: text,
  noproductionarea: strict(number),
  unitCName: text,
  /** The ear tags of the animals insured. */
  earlabrange: text,
  identifytype: text,
  kindcode: text,
  itemcode: text,
  disasterarea: strict(number),
  identifynumber: text,
  landparcelnumber: text,
  kindname: text,
  contactway: text,
  serialno: strict(integer),
  familyno: strict(number),
  /** The number of the coverage, which households share. */
  itemkindno: strict(number),
  /** How much is paid for. */
  lossquantity: strict(number),
  unit: text,
  affectedarea: strict(number),
  itemdetailname: text,
  cardnumber: text,
  /** How much the household insured. */
  insuredobjectnumber: strict(number),
}) {
  /** What the n-th line of a claim still lacks, for the user to read; empty when it is complete. */
  checkRequired(riskcode: string | null, n: number): string {
    if (!this.familyname) return `请选择序列${n}的被保人`;
    const areas = {
      受灾面积: this.disasterarea,
      成灾面积: this.affectedarea,
      绝产面积: this.noproductionarea,
    };
    const numbers = {
      ...(isLivestock(riskcode) ? {} : areas),
      赔付数量: this.lossquantity,
      赔付金额: this.lossamount,
    };
    const missing = Object.entries(numbers).find(([, value]) => value === null);
    return missing ? `请输入序列${n}的${missing[0]}` : '';
  }

  /** Takes over whom the line is about, and what they insured. What they lost stays. */
  updateHouseinfo(person: QueryToClaimDto): void {
    const { areaplotacreage, quantity } = person;
    assign(this as HouseholdinfoDto, {
      ...person.ofLoss,
      insuredobjectnumber: (areaplotacreage ? parseNumber(areaplotacreage) : quantity) ?? 0,
      lossdegree: 0,
    });
  }
}
