import { integer, JsonRecord, listOf, number, strict, text } from '../../../json_record';

export class QueryClaimLossListResDto extends JsonRecord({
  rtnCode: text,
  rtnMsg: text,
  prplclaimlossDtoList: strict(listOf(() => PrplclaimlossDto)).whenAbsent(() => []),
}) {}

/** What a coverage, or a fee, is estimated to cost. */
export class PrplclaimlossDto extends JsonRecord({
  itemnamedesc: text,
  familyname: text,
  serialno: strict(integer),
  sumclaim: strict(number),
  currency: text,
  kindloss: strict(number),
  claimno: text,
  exchrate: strict(number),
  flag: text,
  claimflag: text,
  itemcode: text,
  inputdate: text,
  accideductiblerate: strict(number),
  currencyname: text,
  feecategory: text,
  kindcode: text,
  deductible: strict(number),
  kindname: text,
  familyno: strict(integer),
  deductiblerate: strict(number),
  kindrest: strict(number),
  itemkindno: strict(integer),
  liabdetailcode: text,
  liabdetailname: text,
  lossfeetype: text,
  lossfeetypename: text,
  nexthandlercode: text,
  operatename: text,
  remarkflag: text,
  itemdetailname: text,
  remnantamount: strict(integer),
  riskcode: text,
}) {
  /** What the n-th line of a claim still lacks, for the user to read; empty when it is complete. */
  checkRequired(n: number): string {
    const choices = {
      险别: this.kindname,
      标的名称: this.itemdetailname,
      类别: this.lossfeetypename,
    };
    const missing = Object.entries(choices).find(([, name]) => !name);
    if (missing) return `请选择序列${n}的${missing[0]}`;
    return this.sumclaim === null ? `请输入序列${n}的预计给付金额` : '';
  }
}
