import { JsonRecord, listOf, number, strict, text } from '../../../json_record';

export class QueryToClaimResDto extends JsonRecord({
  rtnCode: text,
  rtnMsg: text,
  queryToClaimList: strict(listOf(() => QueryToClaimDto)).whenAbsent(() => []),
}) {}

/** Whom a policy insures, a line for each plot or herd. */
export class QueryToClaimDto extends JsonRecord({
  policyno: text,
  familyno: strict(number),
  quantity: strict(number),
  residualinsurance: strict(number),
  areaplotno: text,
  areaplotacreage: text,
  cardnumber: text,
  contactway: text,
  /** The ear tags. */
  batchnumber: text,
  familyname: text,
  forestnumber: text,
  identifytype: text,
  identifynumber: text,
  itemdetailname: text,
  itemcode: text,
  /** The number of the coverage, which households share. */
  itemkindno: strict(number),
  kindcode: text,
  kindname: text,
}) {
  /** What every line about a loss of theirs takes over. */
  get ofLoss() {
    return {
      familyname: this.familyname,
      familyno: this.familyno,
      identifytype: this.identifytype,
      identifynumber: this.identifynumber,
      kindcode: this.kindcode,
      kindname: this.kindname,
      itemcode: this.itemcode,
      itemdetailname: this.itemdetailname,
      itemkindno: this.itemkindno,
      landparcelnumber: this.areaplotno,
      earlabrange: this.batchnumber,
      residualinsurance: this.residualinsurance,
      contactway: this.contactway,
      cardnumber: this.cardnumber,
    };
  }
}
