import { assign } from '@/utils/assign';
import { parseNumber } from '@/utils/json_analytic';
import { integer, JsonRecord, listOf, strict, text } from '../../../json_record';
import { householdLoss } from '../prplvirturlitem_dto';
import { isLivestock } from '../risk_class';
import type { QueryToClaimDto } from './query_to_claim_res_dto';

/** What a registration doesn't show of a plot, and another plot hasn't. */
const hiddenOfPlot = {
  remark: '',
  areacode: '',
  areaname: '',
  forestpropertyno: '',
  forestlocation: '',
  compartmentnumber: '',
  itemno: '',
};

export class HouseholdinfoRespDto extends JsonRecord({
  householdinfoDtoList: strict(listOf(() => HouseholdinfoDto)).whenAbsent(() => []),
  rtnCode: text,
  rtnMsg: text,
  countExcel: strict(integer),
}) {}

/**
 * What a household has lost, a line for each plot or herd, as a registration shows and edits it. The rest is
 * the office's and goes back as it came.
 */
export class HouseholdinfoDto extends JsonRecord({ ...householdLoss, unitCName: text }) {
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
      ...hiddenOfPlot,
      ...person.ofLoss,
      insuredobjectnumber: (areaplotacreage ? parseNumber(areaplotacreage) : quantity) ?? 0,
      lossdegree: 0,
    });
  }
}
