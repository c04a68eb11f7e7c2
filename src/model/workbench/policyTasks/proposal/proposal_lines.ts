// The small lines of a proposal: subsidies, instalments, expenses, addresses, agreements, materials.
import {
  fixed,
  integer,
  JsonRecord,
  number,
  strict,
  text,
  typedNumber,
} from '../../../json_record';

export class PrpTsubsidy extends JsonRecord({
  /** The institution of the user who added the line. */
  comcode: text,
  comcodeName: text,
  subsidycode: text,
  /** Who pays. */
  subsidydepartment: text,
  subsidyname: text,
  subsidypremium: typedNumber(0),
  /** In percent. */
  subsidyrate: typedNumber(0),
  /** "01" a share of the premium, others a fixed amount. */
  subsidytype: text,
  subsidytypename: text,
}) {}

/** An instalment. */
export class PrpTplan extends JsonRecord({
  currency: text,
  currencyname: text,
  delinquentfee: number,
  paidfee: number,
  payno: integer,
  /** Who pays: the insured or one of the subsidies. */
  payreason: text,
  payreasonname: text,
  /** When it is due. */
  plandate: text,
  planfee: number,
  planstartdate: text,
  serialno: integer,
}) {}

export class PrpTexpense extends JsonRecord({
  fee: typedNumber(null),
  /** In percent. */
  feerate: typedNumber(null),
  feetype: text,
  feetypename: text,
}) {}

/** An insured address. */
export class PrpTaddress extends JsonRecord({
  addresscode: text,
  addressname: text,
  addressno: integer,
  flag: text,
  proposalno: text,
  riskcode: text,
}) {}

/** A special agreement. */
export class TengageSaveReqDto extends JsonRecord({
  lineno: strict(integer),
  clausecode: text,
  clausecodename: text,
  clausename2: text,
  clausename: text.orIfEmpty('clausecodename'),
  clauses: text,
  /** Written with the text of `clauses`. */
  context: fixed(''),
  flag: text,
  proposalno: text,
  riskcode: text,
  titleflag: text,
  serialno: strict(integer),
  /** "1" when the product prescribes it. */
  fixedflag: text,
}) {
  override toJson(): Record<string, unknown> {
    const clausename = this.clausename || this.clausecodename;
    return { ...super.toJson(), clausename, context: this.clauses };
  }
}

/** An uploaded file that belongs to the proposal. */
export class PrpTmaterial extends JsonRecord({
  fileId: strict(text),
  fileName: strict(text),
  fileTypeCode: strict(text),
}) {}
