// The split of a premium into the part without tax and the value-added tax. The answer has the keys
// of the question.
import { JsonRecord, listOf, number, strict, text } from '../../../json_record';

/** One coverage of the proposal. */
export class ItemKind extends JsonRecord({
  amount: strict(number),
  businessNo: text,
  calculateFlag: text,
  endDate: text,
  endHour: text,
  fee: strict(number),
  feeTax: strict(number),
  feeTaxFlag: text,
  feeTaxRate: strict(number),
  itemCode: text,
  itemKindNo: text,
  kindCode: text,
  noTaxFee: strict(number),
  noTaxPremium: strict(number),
  ocnoTaxPremium: strict(number),
  ocpremium: strict(number),
  octaxFee: strict(number),
  premium: strict(number),
  quantity: strict(number),
  riskCode: text,
  startDate: text,
  startHour: text,
  taxFee: strict(number),
  taxFlag: text,
  taxRate: strict(number),
}) {}

export class PremiumVatReq extends JsonRecord({
  businessNo: text,
  businessType: text,
  comcode: text,
  commissionbynotax: text,
  currency: text,
  dutyRatio: strict(number),
  formula: text,
  itemKindList: listOf(() => ItemKind).whenPresent(),
  performancebynotax: text,
  riskCode: text,
  rtnCode: text,
  rtnMsg: text,
  salesuppbynotax: text,
  sumNoTaxPremium: strict(number),
  sumPremium: strict(number),
  sumTaxFee: strict(number),
  transferTax: strict(number),
  vatFeeType: text,
}) {}

export class PremiumVatResp extends PremiumVatReq {}
