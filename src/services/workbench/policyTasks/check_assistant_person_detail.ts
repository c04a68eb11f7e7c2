import {
  type CheckAssistantPersonInfoDetailReq,
  CheckAssistantPersonInfoDetailResp,
} from '@/model/workbench/policyTasks/check_assistant_person_detail';
import { Api } from '../../api/api';
import { askGateway } from '../../api/ask_gateway';

/** How the inspection of a household went, whatever the `rtnCode`; an empty record without a reply. */
export async function queryCheckAssistantPersonDetailReq(
  request: CheckAssistantPersonInfoDetailReq,
): Promise<CheckAssistantPersonInfoDetailResp> {
  const url = Api.QUERY_CHECK_ASSISTANTS_PERSON_DETAIL;
  const answered = '查询标的查验分户详细信息的返回信息：';
  const reply = await askGateway('查询标的查验分户详细', url, request, { answered });
  return CheckAssistantPersonInfoDetailResp.fromJson(reply);
}
