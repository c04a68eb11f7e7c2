// The inspection of what proposals insure.
import {
  type CheckAssistantListReq,
  CheckAssistantListResp,
} from '@/model/workbench/policyTasks/check_assistant_list';
import {
  type CheckAssistantPersonInfoDetailReq,
  CheckAssistantPersonInfoDetailResp,
} from '@/model/workbench/policyTasks/check_assistant_person_detail';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askGateway } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { isAnswer } from '../../api/report_failure';

export class CheckAssistantService {
  /** One page of the proposals to inspect; null, after a message, when it can't be had. */
  static async queryCheckAssistantListReq(
    request: CheckAssistantListReq,
    { reportErrors = true } = {},
  ): Promise<CheckAssistantListResp | null> {
    const url = Api.QUERY_CHECK_ASSISTANTS;
    LogUtil.get().info(`查询标的查验列表请求信息：${printable(request)}`);
    try {
      const { data } = await netUtils.post(url, request, { showLoading: false, reportErrors });
      LogUtil.get().info(`查询标的查验列表信息的返回信息：${printable(data)}`);
      const isPage = isAnswer(url, data, { mustBeSaid: true });
      return isPage ? CheckAssistantListResp.fromJson(data) : null;
    } catch (error) {
      LogUtil.get().info(error);
      return null;
    }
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
