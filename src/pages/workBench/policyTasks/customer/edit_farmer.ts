import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';

/** Opens the editor of a farmer; gives what was saved there, also by a save without an answer. */
export async function editFarmer(
  parameter: Record<string, unknown>,
): Promise<HistoryCustomerQueryRespDto | null> {
  const { changes } = CommonTools.unanswered;
  const saved = await RouterUtil.navigateWithMap('/customer_main/', parameter);
  if (saved instanceof HistoryCustomerQueryRespDto) return saved;
  if (changes === CommonTools.unanswered.changes) return null;
  const farmer = await CustomerService.queryCustomerDetail(String(parameter.customerCode));
  return farmer.rtnCode === null ? null : farmer;
}
