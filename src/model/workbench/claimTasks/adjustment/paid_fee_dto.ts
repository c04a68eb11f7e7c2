// What a claim costs beside its compensation, such as a survey.
import { integer, JsonRecord, listOf, number, strict, text } from '../../../json_record';

export class PaidFeeDto extends JsonRecord({
  operatorcode: text,
  payobjectcodename: text,
  /** The code of the province; `province` has its name. */
  provincename: text,
  chargereport: strict(number),
  paycurrencyname: text,
  province: text,
  ispayforsubrogation: text,
  paytype: text,
  serialno: strict(integer),
  /** Who receives it. */
  payobjectname: text,
  currency: text,
  registno: text,
  nodetype: text,
  payobjecttype: text,
  flag: text,
  payfeebanktypecode: text,
  payway: text,
  payrefdate: text,
  /** The kind of fee. */
  chargecode: text,
  exchrate: strict(number),
  policyno: text,
  accountcode: text,
  chargename: text,
  businessno: text,
  paywayname: text,
  identifytype: text,
  payobjecttypename: text,
  paynaturename: text,
  /** How much is paid. */
  payreffee: strict(number),
  /** The branch of the bank. */
  unitname: text,
  chargerate: text,
  /** The code of the city; `city` has its name. */
  cityname: text,
  identifynumber: text,
  remark: text,
  reserialno: text,
  riskcode: text,
  kindcode: text,
  payeenaturename: text,
  /** What the fee comes to. */
  chargeamount: strict(number),
  paypayobjectcode: text,
  compensateno: text,
  paynature: text,
  paycurrency: text,
  payfeebanktypename: text,
  /** The name of the account. */
  payfeename: text,
  payserialno: text,
  senddate: text,
  payobjectcode: text,
  city: text,
  payeenature: text,
  /** The part of the fee that counts as compensation. */
  sumrealpay: strict(number),
  cardcode: text,
  paytypename: text,
  zjid: text,
}) {}

export class PaidFeeRespDto extends JsonRecord({
  paidChargeDto: strict(listOf(() => PaidFeeDto)).whenAbsent(() => []),
  rtnCode: text,
  rtnMsg: text,
}) {}
