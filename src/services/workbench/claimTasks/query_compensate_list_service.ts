// What is known of the compensation of claims.
import type { AppQueryByCompensatenoReq } from '@/model/workbench/claimTasks/app_query_req';
import { QueryPaidProcessResp } from '@/model/workbench/claimTasks/query_paid_process_resp';
import { Api } from '../../api/api';
import { askGateway } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';

/** A refusal is read like any other reply; without a reply, after a message, the record is empty. */
export class QueryCompensateListService {
  static async queryCompensateProcessInfo(
    request: AppQueryByCompensatenoReq,
  ): Promise<QueryPaidProcessResp> {
    const url = Api.QUERY_COMPENSATE_PROCESS_INFO;
    const reply = await askGateway('查询赔款计算过程', url, request, {
      send: () => netUtils.post(url, request, { showLoading: false }),
    });
    return reply ? QueryPaidProcessResp.fromJson(reply) : new QueryPaidProcessResp();
  }
}
