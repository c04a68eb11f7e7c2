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
import { askGateway, askPage } from '../../api/ask_gateway';
import { succeeded } from '../../api/report_failure';

/** What the user reads when a list doesn't come. */
const failure = '网络异常,下拉刷新试试!';

export class QueryPolicyService {
  /** A page of the policies; null, after a message, when it is refused. */
  static queryPolicyListInfo(request: QueryPolicyListReq): Promise<QueryPolicyListResp | null> {
    const url = Api.QUERY_POLICY_LIST;
    const rowsOf = ({ appQueryPolicyBaseInfolist: page }: QueryPolicyListResp) => page?.content;
    const options = { answered: '查询保单列表的返回信息：', failure };
    return askPage(QueryPolicyListResp, '查询保单列表', url, request, rowsOf, options);
  }

  /** The main facts of a policy; null, after a message, when there is no answer. */
  static async queryPolicyInfoUseByPolicyNo(request: {
    policyno: string;
  }): Promise<ResponseQueryDetailInfo | null> {
    const reply = await askGateway('查询保单详情', Api.QUERY_POLICY_DETAIL, request, {
      answered: '查询保单详情的返回信息：',
    });
    if (reply) succeeded(Api.QUERY_POLICY_DETAIL, reply);
    return reply && ResponseQueryDetailInfo.fromJson(reply);
  }

  /** A page of the policies due for renewal; null, after a message, when it is refused. */
  static queryOneKeyPolicyListInfo(
    request: OneClickRenewalReq,
  ): Promise<OneClickRenewalResp | null> {
    const url = Api.ONE_CLICK_RENEWAL;
    const rowsOf = ({ appQueryPolicyBaseInfolist: page }: OneClickRenewalResp) => page?.content;
    const options = { answered: '查询一键续保列表的返回信息：', failure };
    return askPage(OneClickRenewalResp, '查询一键续保列表', url, request, rowsOf, options);
  }
}
