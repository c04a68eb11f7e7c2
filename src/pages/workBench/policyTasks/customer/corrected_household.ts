// What is corrected of a farmer counts for a proposal that insures them, too.
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import {
  CustomerBankInfoDto,
  type HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { StringExt } from '@/utils/string_ext';
import { correctTargets } from './corrected_targets';

/** Lets a household be as the farmer register has it now, with its chosen targets, or none of them. */
export function correctHousehold(
  household: CustomerListRespDto,
  farmer: HistoryCustomerQueryRespDto,
): void {
  household.formerNumber ??= household.identifyNumber;
  assign(household, rowFieldsOf(farmer));
  // What a stored household insures is the gateway's.
  if (household.itemCode) return;
  for (const group of household.targetGroups ?? []) {
    correctTargets(group, farmer.customerTargetDtos ?? []);
  }
}

/**
 * The same for all that were chosen from the register and aren't stored yet, as far as it answers. False, after a
 * message, when somebody isn't there any more: they may have got another certificate.
 */
export async function renewHouseholds(households: CustomerListRespDto[]): Promise<boolean> {
  const chosen = households.filter(({ customerCode, itemCode }) => customerCode && !itemCode);
  await Promise.all(
    chosen.map(async (household) => {
      const { customerCode } = household;
      const farmer = await CustomerService.queryCustomerDetail(customerCode!).catch(() => null);
      household.isGone = farmer?.rtnCode === null;
      if (farmer && !household.isGone) correctHousehold(household, farmer);
    }),
  );
  // Chosen again they keep their place, unless the certificate is quite another one: then this household has to go.
  const gone = chosen
    .filter(({ isGone }) => isGone)
    .map(({ customerName, identifyNumber }) => {
      const number = StringExt.certificateNumberForDesensitization(identifyNumber);
      return `${customerName}（${number}）`;
    });
  // A gateway refuses also where it is busy.
  const advice = '请重试；如已不在农户列表中，请重新选择或删除该分户';
  if (gone.length > 0) Alert(`未能读取农户“${gone.join('、')}”，${advice}`);
  return gone.length === 0;
}

/** What a row tells of a farmer, and a proposal takes over from it. */
function rowFieldsOf(farmer: HistoryCustomerQueryRespDto): Partial<CustomerListRespDto> {
  const base = farmer.customerBasicInfoDto!;
  const { accountNum, openBank } = farmer.customerBankInfoDto ?? new CustomerBankInfoDto();
  return {
    address: base.areaName + (base.mailAddress ?? ''),
    customerName: base.customerName,
    identifyNumber: base.identifyNumber,
    identifyType: base.identifyType,
    identifyTypecName: base.identifyTypecName,
    phoneNumber: base.phoneNumber,
    poorHouseHoldFlag: base.poorHouseHoldFlag,
    accountNum,
    openBank,
  };
}
