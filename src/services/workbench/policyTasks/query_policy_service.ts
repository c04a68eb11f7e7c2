// The insurer's policies, and those that are due for renewal.
import {
  type OneClickRenewalReq,
  OneClickRenewalResp,
} from '@/model/workbench/policyTasks/one_click_renewal';
import { ResponseQueryDetailInfo } from '@/model/workbench/policyTasks/policy_detail';
import {
  type QueryPolicyListReq,
  QueryPolicyListResp,
} from '@/model/workbench/policyTasks/query_policy_list';
import { Api } from '../../api/api';
import { askAnyRecord, askGateway } from '../../api/ask_gateway';
import { reportRefusal } from '../../api/report_failure';

export class QueryPolicyService {
  /** A page of the policies; an empty record, after a message, when there is no answer. */
  static async queryPolicyListInfo(request: QueryPolicyListReq): Promise<QueryPolicyListResp> {
    const reply = await askGateway('查询保单列表', Api.QUERY_POLICY_LIST, request, {
      showLoading: false,
      answered: '查询保单列表的返回信息：',
    });
    if (!reply) return new QueryPolicyListResp();
    reportRefusal(reply);
    return QueryPolicyListResp.fromJson(reply);
  }

  /** The main facts of a policy; null, after a message, when there is no answer. */
  static async queryPolicyInfoUseByPolicyNo(request: {
    policyno: string;
  }): Promise<ResponseQueryDetailInfo | null> {
    const reply = await askGateway('查询保单详情', Api.QUERY_POLICY_DETAIL, request, {
      answered: '查询保单详情的返回信息：',
    });
    reportRefusal(reply);
    return reply && ResponseQueryDetailInfo.fromJson(reply);
  }

  /** A page of the policies due for renewal; null, after a message, when there is no answer. */
  static queryOneKeyPolicyListInfo(
    request: OneClickRenewalReq,
  ): Promise<OneClickRenewalResp | null> {
    const url = Api.ONE_CLICK_RENEWAL;
    return askAnyRecord(OneClickRenewalResp, '查询一键续保列表', url, request, {
      showLoading: false,
      answered: '查询一键续保列表的返回信息：',
    });
  }
}
