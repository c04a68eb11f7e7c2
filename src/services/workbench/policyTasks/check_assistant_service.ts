// The inspection of what proposals insure.
import {
  type CheckAssistantListReq,
  CheckAssistantListResp,
} from '@/model/workbench/policyTasks/check_assistant_list';
import {
  type CheckAssistantPersonInfoDetailReq,
  CheckAssistantPersonInfoDetailResp,
} from '@/model/workbench/policyTasks/check_assistant_person_detail';
import { Api } from '../../api/api';
import { askGateway, askPage } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';

export class CheckAssistantService {
  /** One page of the proposals to inspect; null, after a message, when it is refused. */
  static async queryCheckAssistantListReq(
    request: CheckAssistantListReq,
    { reportErrors = true } = {},
  ): Promise<CheckAssistantListResp | null> {
    const url = Api.QUERY_CHECK_ASSISTANTS;
    const rowsOf = ({ appQueryStandradBaseDtoPageInfo: page }: CheckAssistantListResp) =>
      page?.content;
    const send = () => netUtils.post(url, request, { showLoading: false, reportErrors });
    return askPage(CheckAssistantListResp, '查询标的查验列表', url, request, rowsOf, { send });
  }

  /** How the inspection of a household went, whatever the `rtnCode`; an empty record without a reply. */
  static async queryCheckAssistantPersonDetailReq(
    request: CheckAssistantPersonInfoDetailReq,
  ): Promise<CheckAssistantPersonInfoDetailResp> {
    const url = Api.QUERY_CHECK_ASSISTANTS_PERSON_DETAIL;
    const answered = '查询标的查验分户详细信息的返回信息：';
    const reply = await askGateway('查询标的查验分户详细', url, request, { answered });
    return CheckAssistantPersonInfoDetailResp.fromJson(reply);
  }
}
