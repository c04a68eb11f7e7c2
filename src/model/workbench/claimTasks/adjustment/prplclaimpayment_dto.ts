// Who receives the compensation of a claim, into which account and how much.
import { integer, JsonRecord, listOf, number, strict, text } from '../../../json_record';

/** What a quick claim has of a payment. */
class QuickPayment extends JsonRecord({
  payobjectcode: text.as('payObjectCode'),
  unitname: text.as('unitName'),
  payfeebanktypename: text.as('payFeeBankTypeName'),
  paytype: text.as('payType'),
  paynature: text.as('payNature'),
  accountcode: text.as('accountCode'),
  payeenaturename: text.as('payeeNatureName'),
  payreffee: strict(number).as('payRefFee'),
  // The gateway gets codes for names here and the other way round, and sends them back as they came.
  provincename: text.as('proviceName'),
  registno: text,
  identifynumber: text.as('identifyNumber'),
  serialno: text,
  payobjectcodename: text.as('payObjectName'),
  province: text.as('proviceCode'),
  payeenature: text.as('payeeNature'),
  city: text.as('cityCode'),
  identifytype: text.as('identifyType'),
  payfeebanktypecode: text.as('payFeeBankTypeCode'),
  cityname: text.as('cityName'),
  payway: text.as('payWay'),
  currency: text,
  payfeename: text,
}) {}

export class PrplclaimpaymentDto extends JsonRecord({
  operatorcode: text,
  invoiceflag: text,
  payobjectcodename: text,
  oppositecomname: text,
  /** The code of the province; `province` has its name. A reply has the code there. */
  provincename: text,
  uploadflag: text,
  uppercentercode: text,
  province: text,
  ispayforsubrogation: text,
  /** "c" for what is paid to the insured. */
  paytype: text,
  serialno: text,
  noinvoiceresult: text,
  currency: text,
  registno: text,
  nodetype: text,
  checkcrossdate: text,
  payfeebanktypecode: text,
  payway: text,
  county: text,
  organizationid: text,
  oppositecomcode: text,
  yearmonth: text,
  payrefdate: text,
  currencyname: text,
  policyno: text,
  areacode: text,
  /** The number of the account or card. */
  accountcode: text,
  businessno: text,
  paywayname: text,
  identifytype: text,
  /** How much is paid. */
  payreffee: strict(number),
  centicode: text,
  /** "1" for a payment that was made from a household. */
  excelflag: text,
  paynaturename: text,
  /** The branch of the bank. */
  unitname: text,
  /** The code of the city; `city` has its name. A reply has the code there. */
  cityname: text,
  identifynumber: text,
  payeetype: text,
  remark: text,
  riskcode: text,
  lasalleroad: text,
  voucherno: text,
  accountarea: text,
  payeenaturename: text,
  centercode: text,
  issendaccinterfer: text,
  licenseno: text,
  payfeebanktypename: text,
  /** The name of the account. */
  payfeename: text,
  /** "1" for compensation, "2" for a fee. */
  paynature: text,
  senddate: text,
  payobjectcode: text,
  city: text,
  payeenature: text,
  cardcode: text,
  voucherdate: text,
  fastpayflag: text,
  paytypename: text,
  uppervoucherno: text,
  zjid: text,
  agriculturalarea: text,
}) {
  /** Whom the household names that it was made for; only known on this phone. */
  person: string | null = null;

  static fromQuickJson(json: unknown): PrplclaimpaymentDto {
    return PrplclaimpaymentDto.with(QuickPayment.fromJson(json));
  }

  toQuickJson() {
    return QuickPayment.pickFrom(this).toJson();
  }
}

export class QueryPaymentListRespDto extends JsonRecord({
  prplclaimpaymentDtoList: strict(listOf(() => PrplclaimpaymentDto)).whenAbsent(() => []),
  rtnCode: text,
  rtnMsg: text,
  sumPaidAmt: strict(number),
  countExcel: strict(integer),
  /** The method by which the payments were entered, "0" to "3". */
  paymentfunction: strict(text).whenEmpty('0'),
}) {}
