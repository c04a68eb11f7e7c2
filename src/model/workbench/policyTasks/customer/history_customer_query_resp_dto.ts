// A farmer as the register keeps them: who they are, their bank account and what they can insure.
import { administrationLevels } from '../../../common/administration_model';
import { JsonRecord, listOf, recordOf, text } from '../../../json_record';
import { CustomerTargetDto } from './customer_target_dto';

/** Codes of areas come with their names, from the province (1) down to the village (5). */
export class CustomerBasicInfoDto extends JsonRecord({
  poorHouseHoldFlagName: text,
  administration3: text,
  /** Whether the household is registered as poor. */
  regisCardFlag: text,
  agrimainTypecName: text,
  linkAddress: text,
  /** The contact person of a unit. */
  linkName: text,
  administration4: text,
  customerTypeName: text,
  /** The last day on which the certificate is valid, or "长期". */
  identifyValidperiod: text,
  sex: text,
  /** The country. */
  nationality: text,
  regisCardFlagName: text,
  administration1Name: text,
  administration1: text,
  /** From smallholder to leading enterprise. */
  agrimainType: text,
  identifyNumber: text,
  identifyTypecName: text,
  email: text,
  administration2Name: text,
  occupation: text,
  /** "1" for a person, "2" for a unit. */
  customerType: text,
  mailAddress: text,
  occupationName: text,
  administration2: text,
  administration3Name: text,
  /** "71" and "73" are certificates of units. */
  identifyType: text,
  linkPhoneNum: text,
  poorHouseHoldFlag: text,
  postalCode: text,
  /** For a unit the mobile phone of its contact person. */
  phoneNumber: text,
  administration4Name: text,
  customerName: text,
  administration5: text,
  administration5Name: text,
  familyNo: text,
  sexName: text.readOnly(),
  // A household of a proposal brings its bank account along.
  openBank: text.readOnly(),
  bankTypeCname: text.readOnly(),
  openBankProvinceName: text.readOnly(),
  openBankCityName: text.readOnly(),
  accountNum: text.readOnly(),
  accountName: text.readOnly(),
}) {
  /** Looked up on the device. */
  nationalityName: string | null = null;

  /** Type and number, by which the gateway tells farmers apart. */
  get certificate(): string {
    return `${this.identifyType} ${this.identifyNumber}`;
  }

  /** The names of the area, from the province down, in one text. */
  get areaName(): string {
    return administrationLevels.map((level) => this[`administration${level}Name`] ?? '').join('');
  }
}

export class CustomerBankInfoDto extends JsonRecord({
  openBank: text,
  bankTypeCname: text,
  openBankProvince: text,
  openBankCity: text,
  accountNum: text,
  bankType: text,
  accountName: text,
  openBankProvinceName: text,
  openBankCityName: text,
}) {}

export class HistoryCustomerQueryRespDto extends JsonRecord({
  customerBasicInfoDto: recordOf(() => CustomerBasicInfoDto),
  customerTargetDtos: listOf(() => CustomerTargetDto),
  /** Null in a record that didn't come from the gateway. */
  rtnCode: text,
  rtnMsg: text,
  customerBankInfoDto: recordOf(() => CustomerBankInfoDto),
}) {
  /** Whose data these are, whoever is named meanwhile; null while nobody was. */
  holder: Pick<CustomerBasicInfoDto, 'customerName' | 'identifyNumber'> | null = null;
  /** Under which certificates the register has this farmer, or may have after a save without an answer. */
  certificates: string[] = [];

  /** A farmer of whom nothing else is known. */
  static of(person: Partial<CustomerBasicInfoDto> = {}): HistoryCustomerQueryRespDto {
    return HistoryCustomerQueryRespDto.with({
      customerBasicInfoDto: CustomerBasicInfoDto.with(person),
      customerBankInfoDto: new CustomerBankInfoDto(),
      customerTargetDtos: [],
    });
  }

  get subject(): string {
    return this.customerBasicInfoDto?.customerName ?? '';
  }
}
