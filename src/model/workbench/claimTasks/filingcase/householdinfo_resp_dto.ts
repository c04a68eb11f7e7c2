import { integer, JsonRecord, listOf, number, strict, text } from '../../../json_record';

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
}) {}
