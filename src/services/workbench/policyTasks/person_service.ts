// Fills in the applicant and the insured of a proposal from what is known of them already.
import { ChipDto } from '@/model/common/chip_dto';
import { QueryDictionaryReq } from '@/model/common/query_dictionary_resp';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import {
  type Content,
  CustomerAddressReqDto,
  CustomerIdvReqDto,
  CustomerMainReqDto,
  CustomerUnitLinkManDto,
  CustomerUnitPropReqDto,
} from '@/model/workbench/policyTasks/customer/customers_resp_page';
import {
  CustomerBankInfoDto,
  CustomerBasicInfoDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { QueryCustomerReq } from '@/model/workbench/policyTasks/customer/query_customer_req';
import type { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { assign } from '@/utils/assign';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { TextUtil } from '@/utils/text_util';
import { CommonFunctionUtil } from '../../common/common_function_util';
import { DataDictionaryService } from '../../common/data_dictionary_service';
import { DataDictionaryType as dictionaries } from '../../common/data_dictionary_type';
import { fillName } from '../../common/fill_name';
import { CustomerQueryService } from './customer_query_service';
import { CustomerService } from './customer_service';
import { QueryProductService } from './query_product_service';

export class PersonService {
  /**
   * Starts a new person, as a household of the proposal if there is one. Tells whether the farmer
   * register could be asked: without it, the person has little more than a certificate.
   */
  static async initPrp(
    person: PrpTinsured,
    household?: CustomerListRespDto | null,
  ): Promise<boolean> {
    let isComplete = true;
    assign(person, { reserved2: '1', riskLevel: '4', language: 'C' });
    if (household) {
      person.insuredtype = household.customerType;
      person.insurednature = household.customerType === '2' ? '4' : '3';
      person.identifytype = household.identifyType;
      person.identifynumber = household.identifyNumber;
      person.insuredname = household.customerName;
      if (household.customerCode) isComplete = await takeFarmer(person, household.customerCode);
    } else {
      person.countryregions = 'CHN';
      person.insurednature = '3';
      person.insuredtype = '1';
      person.identifytype = '01';
      person.sex = '1';
    }
    await PersonService.translate(person);
    return isComplete;
  }

  /** Takes over what the insurer's customer register knows of a customer. */
  static async refreshFromCustomer(
    person: PrpTinsured,
    customer: Content,
    riskCode: string,
  ): Promise<void> {
    const main = customer.customerMainReqDto ?? new CustomerMainReqDto();
    const isUnit = isUnitCertificate(main.certificateType);
    const contact = (linkType: string) =>
      customer.customerMobileReqDto?.find((entry) => entry.linkType === linkType)?.mobile ?? '';
    if (person.identifynumber !== main.certificateNumber) person.clear();
    // All codes at once, so that a customer chosen during the look-ups isn't mixed with this one.
    assign(person, {
      insuredname: main.customerCName,
      identifytype: main.certificateType,
      identifytypename: '',
      insuredtype: isUnit ? '2' : '1',
      insuredtypename: isUnit ? '单位' : '个人',
      insurednature: isUnit ? '4' : '3',
      insurednaturename: '',
      insuredcode: main.customerId,
      identifynumber: main.certificateNumber,
      identifyvaatelidperiod: dayOf(main.certificateValidDate),
      idstartdate: '',
      mobile: contact('1'),
      email: contact('3'),
      countryregions: main.nationality,
      countryregionsname: '',
      bank: main.bankName,
      account: main.bankCard,
      ...(isUnit ? unitFields(customer) : naturalPersonFields(customer)),
      ...addressFields(customer, isUnit ? '0' : '1'),
      ...otherPersonFields(customer),
      totalPremium: customer.totalPremium,
    } satisfies Partial<PrpTinsured>);
    PersonService.renewAge(person);

    const { addressprovince, addressprefecture } = person;
    await Promise.all([
      PersonService.rateRisk(person),
      fillName(person, 'insurednature', 'insurednaturename', dictionaries.insuredNature),
      fillName(person, 'identifytype', 'identifytypename', dictionaries.identityType),
      fillName(person, 'countryregions', 'countryregionsname', dictionaries.nationality, riskCode),
      isUnit
        ? fillName(
            person,
            'artifcompanynature',
            'artifcompanynaturename',
            dictionaries.artifcompanynature,
          )
        : fillName(person, 'occupationcode', 'occupationname', dictionaries.occupation),
      fillName(person, 'sex', 'sexname', dictionaries.sex),
      fillName(person, 'addressprovince', 'addressprovincename', areas('000000')),
      fillName(person, 'addressprefecture', 'addressprefecturename', areas(addressprovince, '3')),
      fillName(person, 'addresscounty', 'addresscountyname', areas(addressprefecture, '4')),
      fillName(
        person,
        'otherpersonidentifytype',
        'otherpersonidentifytypename',
        dictionaries.identityType,
      ),
      fillName(
        person,
        'otherpersontype',
        'otherpersontypename',
        dictionaries.identityType_customer,
      ),
    ]);
  }

  /**
   * Takes over how risky the insurer finds a customer. Nobody knows that of a new one, nor while the
   * gateway doesn't answer.
   */
  static async rateRisk(person: PrpTinsured): Promise<void> {
    const { insuredcode } = person;
    assign(person, { riskLevel: '4', reserved2: '1' });
    if (!insuredcode) return;
    const reply = await QueryProductService.queryRiskLevelByInsuredCode(insuredcode).catch(
      () => null,
    );
    // Somebody else may have been chosen meanwhile.
    if (reply?.rtnCode !== '0000' || person.insuredcode !== insuredcode) return;
    person.riskLevel = reply.risklevel || '4';
    person.reserved2 = reply.evaluationbase || '1';
  }

  /**
   * Asks the customer register for a unit, unless it has told already: one that has paid much so far
   * must name its controller.
   */
  static async recognise(person: PrpTinsured, startdate: string | null): Promise<void> {
    const { insuredname, identifynumber, identifytype, totalPremium } = person;
    if (!person.isUnit || !identifynumber || totalPremium !== null) return;
    const request = QueryCustomerReq.with({
      customerName: insuredname,
      identifyNumber: identifynumber,
      identityType: identifytype,
      pageNo: 1,
      pageSize: 10,
      inceptionDate: startdate,
    });
    const { content } = await CustomerQueryService.queryCustomers(request, { showloading: true });
    const isSame = person.identifynumber === identifynumber && person.identifytype === identifytype;
    const [customer] = content ?? [];
    if (!customer || !isSame) return;
    person.totalPremium = customer.totalPremium;
    if (person.insuredcode) return;
    person.insuredcode = customer.customerMainReqDto?.customerId ?? '';
    await PersonService.rateRisk(person);
  }

  /** Brings the age up to date where a certificate tells it: it may be that of an earlier day. */
  static renewAge(person: PrpTinsured): void {
    if (person.identifytype !== '01') return;
    person.age = TextUtil.getAgeFromIdentifynumber(person.identifynumber) ?? person.age;
  }

  /** Fills in the sex, the age and the birthday that a person's identity number tells. */
  static async readIdentityNumber(person: PrpTinsured): Promise<void> {
    const number = person.identifynumber ?? '';
    person.sexname = TextUtil.getSexFromIdentifynumber(number) ?? person.sexname;
    person.age = TextUtil.getAgeFromIdentifynumber(number) ?? person.age;
    person.birthday = CommonFunctionUtil.computedBir(number);
    const { chipCode } = await dictionaries.sex.getChipDtoWithDictionary({
      chipName: person.sexname,
    });
    person.sex = chipCode;
  }

  /** Fills in the names of a person's codes. */
  static async translate(person: PrpTinsured): Promise<void> {
    await Promise.all([
      fillName(person, 'insurednature', 'insurednaturename', dictionaries.insuredNature),
      fillName(person, 'insuredtype', 'insuredtypename', dictionaries.insuredType),
      fillName(person, 'identifytype', 'identifytypename', dictionaries.identityType),
      fillName(person, 'countryregions', 'countryregionsname', dictionaries.nationality),
      fillName(person, 'sex', 'sexname', dictionaries.sex),
    ]);
  }
}

const isUnitCertificate = (type: string | null) => type === '71' || type === '73';

const dayOf = (ms: number | null) =>
  ms === null ? '' : DateUtil.getDateStrByMs(ms, DateFormat.YEAR_MONTH_DAY);

/** Takes over what the farmer register knows, and tells whether it has answered. */
async function takeFarmer(person: PrpTinsured, customerCode: string): Promise<boolean> {
  const farmer = await CustomerService.queryCustomerDetail(customerCode).catch(() => null);
  const base = farmer?.customerBasicInfoDto ?? new CustomerBasicInfoDto();
  const bank = farmer?.customerBankInfoDto ?? new CustomerBankInfoDto();
  assign(person, {
    identifyvaatelidperiod: base.identifyValidperiod,
    occupationcode: base.occupation,
    occupationname: base.occupationName,
    mobile: base.phoneNumber,
    linkermobile: base.phoneNumber,
    linkeremail: base.email,
    email: base.email,
    linkername: base.linkName,
    linkeraddress: base.linkAddress,
    insuredaddress: base.mailAddress,
    countryregions: base.nationality,
    addressprovincename: base.administration1Name,
    addressprefecturename: base.administration2Name,
    addresscountyname: base.administration3Name,
    // The addresses of persons have the short codes.
    addressprovince: base.administration1?.slice(0, 6) ?? null,
    addressprefecture: base.administration2?.slice(0, 6) ?? null,
    addresscounty: base.administration3?.slice(0, 6) ?? null,
    bank: bank.openBank,
    account: bank.accountNum,
  } satisfies Partial<PrpTinsured>);

  if (!isUnitCertificate(person.identifytype)) await PersonService.readIdentityNumber(person);
  return farmer !== null;
}

function naturalPersonFields({ customerIdvReqDto }: Content): Partial<PrpTinsured> {
  const { sexCode, birthDate, occupationCode } = customerIdvReqDto ?? new CustomerIdvReqDto();
  const years = () => new Date().getFullYear() - new Date(birthDate!).getFullYear();
  return {
    sex: sexCode,
    sexname: '',
    birthday: dayOf(birthDate),
    age: birthDate === null ? '' : String(years()),
    occupationcode: occupationCode,
    occupationname: '',
  };
}

function unitFields({ customerUnitPropReqDto }: Content): Partial<PrpTinsured> {
  const unit = customerUnitPropReqDto ?? new CustomerUnitPropReqDto();
  return {
    linkername: unit.linkManName,
    linkeraddress: unit.linkManAddress,
    linkermobile: unit.linkManMobile,
    artifcompanynature: unit.unitNature,
    artifcompanynaturename: '',
    sex: '',
    sexname: '',
    birthday: '',
    age: '',
  };
}

function addressFields({ customerAddressReqDto }: Content, nature: string): Partial<PrpTinsured> {
  const address =
    customerAddressReqDto?.find(({ addressNature }) => addressNature === nature) ??
    new CustomerAddressReqDto();
  return {
    addressprovince: address.provinceCode,
    addressprovincename: '',
    addressprefecture: address.cityCode,
    addressprefecturename: '',
    addresscounty: address.areaCode,
    addresscountyname: '',
    insuredaddress: address.address,
  };
}

/** Who stands for the customer: the first contact person who has a name. */
function otherPersonFields({ customerUnitLinkmanReqDto }: Content): Partial<PrpTinsured> {
  const other =
    customerUnitLinkmanReqDto?.find(({ linkManName }) => linkManName) ??
    new CustomerUnitLinkManDto();
  return {
    otherpersonname: other.linkManName,
    otherpersontype: other.linkManType,
    otherpersontypename: '',
    otherpersonidentifyno: other.linkManIdentifyNumber,
    otherpersonidentifytype: other.linkManIdentifyType,
    otherpersonidentifytypename: '',
    otherpersonidentifyval: dayOf(other.linkManIdentifyValidDate),
  };
}

/** The areas below one, as a dictionary. The country is the first level. */
const areas = (upperCode: string | null, codeLevel: string | null = null) => ({
  async pickSoruceList(): Promise<ChipDto[]> {
    const request = QueryDictionaryReq.with({
      codeType: 'AdminDivisionCode',
      codeLevel,
      upperCode,
    });
    const entries = upperCode
      ? await DataDictionaryService.getDataDictionaryByCodetype(request)
      : [];
    return entries.map(({ codeCode, codecname }) => ChipDto.of(codeCode, codecname));
  },
});
