// The insurer's customer master: persons and units that have been insured before. Days are given as
// milliseconds.
import { integer, JsonRecord, listOf, number, recordOf, strict, text } from '../../../json_record';

export class CustomerMainReqDto extends JsonRecord({
  customerTypeCode: strict(text),
  customerCName: strict(text),
  /** "71" and "73" are certificates of units. */
  certificateType: strict(text),
  certificateNumber: strict(text),
  certificateValidDate: strict(integer),
  /** The country. */
  nationality: strict(text),
  customerRiskLevelCode: strict(text),
  riskLevelSandard: strict(listOf(strict(text))),
  /** The account number. */
  bankCard: strict(text),
  bankName: strict(text),
  customerId: strict(text),
  certificateBeginDate: strict(integer),
  systemCode: strict(text),
}) {}

export class CustomerIdvReqDto extends JsonRecord({
  birthDate: strict(integer),
  sexCode: strict(text),
  occupationCode: strict(text),
  /** The ethnic group. */
  nation: strict(text),
  workUnit: strict(text),
}) {}

export class CustomerIdvLinkmanReqDto extends JsonRecord({
  linkManName: strict(text),
  linkManMobile: strict(text),
  linkManEmail: strict(text),
  linkManAddress: strict(text),
  postCode: strict(text),
  linkManType: strict(text),
}) {}

export class CustomerUnitPropReqDto extends JsonRecord({
  businessLicene: strict(text),
  businessLiceneValidDate: strict(text),
  businessRange: strict(text),
  faxNumber: strict(text),
  industry: strict(text),
  linkManAddress: strict(text),
  linkManMobile: strict(text),
  linkManName: strict(text),
  unitNature: strict(text),
}) {}

export class CustomerUnitLinkManDto extends JsonRecord({
  linkManAddress: strict(text),
  linkManEmail: strict(text),
  linkManIdentifyNumber: strict(text),
  linkManIdentifyType: strict(text),
  linkManIdentifyValidDate: strict(integer),
  linkManMobile: strict(text),
  linkManName: strict(text),
  linkManType: strict(text),
  postCode: strict(text),
}) {}

export class CustomerAddressReqDto extends JsonRecord({
  provinceCode: strict(text),
  cityCode: strict(text),
  /** The county. */
  areaCode: strict(text),
  address: strict(text),
  fullAddress: strict(text),
  /** "1" for a person's, "0" for a unit's. */
  addressNature: strict(text),
  postCode: strict(text),
}) {}

export class CustomerMobileReqDto extends JsonRecord({
  /** "1" for a mobile phone, "3" for an e-mail address. */
  linkType: strict(text),
  mobile: strict(text),
}) {}

/** A customer; persons and units have a part of their own. */
export class Content extends JsonRecord({
  customerMainReqDto: strict(recordOf(() => CustomerMainReqDto)).whenPresent(),
  customerIdvReqDto: strict(recordOf(() => CustomerIdvReqDto)).whenPresent(),
  customerIdvLinkmanReqDto: strict(listOf(() => CustomerIdvLinkmanReqDto)).whenPresent(),
  customerUnitPropReqDto: strict(recordOf(() => CustomerUnitPropReqDto)),
  customerUnitLinkmanReqDto: strict(listOf(() => CustomerUnitLinkManDto)),
  customerAddressReqDto: strict(listOf(() => CustomerAddressReqDto)).whenPresent(),
  customerMobileReqDto: strict(listOf(() => CustomerMobileReqDto)).whenPresent(),
  riskCodeList: strict(listOf(strict(text))),
  /** What the customer has paid so far. */
  totalPremium: strict(number),
}) {}

export class CustomersRespPage extends JsonRecord({
  pageNum: strict(integer),
  pageSize: strict(integer),
  startRow: strict(integer),
  /** Null where no page was had. */
  content: strict(listOf(() => Content)).whenPresent(),
  totalCount: strict(integer),
  pages: strict(integer),
}) {}
