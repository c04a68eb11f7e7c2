import { assign } from '@/utils/assign';
import { JsonRecord, listOf, recordOf, strict, text } from '../../../json_record';
import { CustomerTargetDto } from '../customer/customer_target_dto';
import {
  CustomerBankInfoDto,
  CustomerBasicInfoDto,
  HistoryCustomerQueryRespDto,
} from '../customer/history_customer_query_resp_dto';

interface Form {
  /** 1 a household of a proposal, 2 a farmer of the register. */
  flag?: number;
}

/** One household of a proposal and what it insures. */
export class HouseholdDetailRespDto extends JsonRecord({
  householdBasicRespDto: recordOf(() => CustomerBasicInfoDto),
  rtnCode: text,
  householdTargetRespDto: strict(listOf(() => CustomerTargetDto)),
  rtnMsg: text,
}) {
  static override fromJson<R>(this: new () => R, json: unknown, { flag = 1 }: Form = {}): R {
    const household = super.fromJson(json) as HouseholdDetailRespDto;
    const farmer = flag === 2 ? HistoryCustomerQueryRespDto.fromJson(json) : null;
    if (farmer?.customerBasicInfoDto) {
      const bank = farmer.customerBankInfoDto ?? CustomerBankInfoDto.fromJson(null);
      const { openBank, bankTypeCname, openBankProvinceName, openBankCityName } = bank;
      household.householdBasicRespDto = assign(farmer.customerBasicInfoDto, {
        openBank,
        bankTypeCname,
        openBankProvinceName,
        openBankCityName,
        accountNum: bank.accountNum,
        accountName: bank.accountName,
      });
    }
    return household as R;
  }
}
