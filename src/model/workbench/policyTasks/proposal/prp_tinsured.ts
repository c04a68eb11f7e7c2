import { assign } from '@/utils/assign';
import { forgetSources } from '@/utils/filled_in';
import { integer, JsonRecord, text } from '../../../json_record';

/** Who stands for a unit. */
export const controllerFields = [
  'otherpersonidentifyno',
  'otherpersonidentifytype',
  'otherpersonidentifytypename',
  'otherpersonidentifyval',
  'otherpersonname',
  'otherpersontype',
  'otherpersontypename',
] as const;

/** What only a unit shows, whom to ask there, too. */
const unitFields = [
  'artifcompanynature',
  'artifcompanynaturename',
  'linkeraddress',
  'linkername',
  ...controllerFields,
] as const;

type UnitPart = Record<(typeof unitFields)[number], string | null>;

const unitPartOf = (read: (field: keyof UnitPart) => string | null) =>
  Object.fromEntries(unitFields.map((field) => [field, read(field)])) as UnitPart;

/** The applicant or the insured of a proposal: a person or a unit. */
export class PrpTinsured extends JsonRecord({
  account: text,
  bank: text,
  belifecode: text,
  belifecodedate: text,
  /** The nationality. */
  countryregions: text,
  countryregionsname: text,
  email: text,
  faxnumber: text,
  identifynumber: text,
  /** "71" and "73" are certificates of units. */
  identifytype: text,
  identifytypename: text,
  isinsuredrelation: text,
  isinsuredrelationname: text,
  /** The last day on which the certificate is valid. */
  identifyvaatelidperiod: text,
  insuredaddress: text,
  insuredaddressE: text,
  /** "2" the applicant, "1" the insured. */
  insuredflag: text,
  insuredname: text,
  /** "3" a person, "4" a unit. */
  insurednature: text,
  insurednaturename: text,
  /** "1" a person, "2" a unit. */
  insuredtype: text,
  insuredtypename: text,
  linkeraddress: text,
  linkeremail: text,
  linkermobile: text,
  linkername: text,
  linkerphonenumber: text,
  linkerpost: text,
  mobile: text,
  nationality: text,
  occupationcode: text,
  occupationname: text,
  organizecode: text,
  phonenumber: text,
  postaddress: text,
  postcode: text,
  reserved2: text.whenEmpty('1'),
  residentialaddress: text,
  riskLevel: text.whenEmpty('4'),
  salfpostcode: text,
  serialno: integer,
  sex: text,
  sexname: text,
  language: text,
  /** The first day on which the certificate is valid. */
  idstartdate: text,
  age: text,
  /** Where the address lies. */
  addresscounty: text,
  addressprefecture: text,
  addressprovince: text,
  /** The person who stands for a unit, its actual controller. */
  otherpersonidentifyno: text,
  otherpersonidentifytype: text,
  otherpersonidentifytypename: text,
  otherpersonidentifyval: text,
  otherpersonname: text,
  otherpersontype: text,
  otherpersontypename: text,
  addresscountyname: text,
  addressprefecturename: text,
  addressprovincename: text,
  artifcompanynature: text,
  artifcompanynaturename: text,
  birthday: text,
  /** The customer's code in the insurer's customer register. */
  insuredcode: text.readOnly(),
}) {
  /** What the customer's policies cost so far, as the customer register tells it. */
  totalPremium: number | null = null;
  /** The number of the household that it was taken from. */
  household: string | null = null;
  /** What the user found when they first made a unit of a person, or the other way round. */
  former: { insuredtype: string | null; unitPart: UnitPart } | null = null;
  /** Whether it was taken from a household, and the farmer register hasn't told more of it yet. */
  isUnknownFarmer = false;

  get isUnit(): boolean {
    return this.insuredtype === '2';
  }

  /** Whether the user has made a person of a unit. */
  get isNoUnitNow(): boolean {
    return !this.isUnit && this.former?.insuredtype === '2';
  }

  /** To be called before the user's first change of the type. */
  rememberType(): void {
    const { insuredtype, unitPart } = this;
    this.former ??= { insuredtype, unitPart };
  }

  /** What counts of a unit's contact and representative: whoever is a person has what is stored of one. */
  get unitPart(): UnitPart {
    if (this.isNoUnitNow) return unitPartOf(() => '');
    const stored = this.isUnit ? null : this.former;
    return stored?.unitPart ?? unitPartOf((field) => this[field]);
  }

  /** Another certificate is somebody whom the insurer doesn't know yet. */
  forgetCustomer(): void {
    assign(this as PrpTinsured, {
      insuredcode: '',
      riskLevel: '4',
      reserved2: '1',
      totalPremium: null,
    });
  }

  /** Makes room for somebody else in the same place of the proposal. */
  clear(): void {
    const { insuredflag, serialno, language } = this;
    assign(this as PrpTinsured, { ...new PrpTinsured(), insuredflag, serialno, language });
    forgetSources(this);
  }
}
