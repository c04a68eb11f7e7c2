// What approvers read about a claim's task, and how they ask for somebody else to take it.
import {
  type QueryApproveInfoReq,
  QueryApproveInfoResp,
  type QueryPolicyInfoReq,
  QueryPolicyInfoResp,
  QueryRiskResp,
} from '@/model/workbench/claimTasks/claim_checking/actual_compensate';
import {
  type QueryApplicationInfoReq,
  QueryApplicationInfoResp,
  type SaveApplicationInfoReq,
  SaveApplicationInfoResp,
} from '@/model/workbench/claimTasks/claim_checking/application_info';
import { RecaseQueryResDto } from '@/model/workbench/claimTasks/claim_checking/recase_query_res_dto';
import { withQuery } from '@/platform/http';
import { Api } from '../../api/api';
import { askAnyRecord as ask } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { succeeded } from '../../api/report_failure';

/** A refusal is read like any other reply; null, after a message, stands for none that can be read. */
export class ClaimCheckingQueries {
  static queryPolicyInfo(request: QueryPolicyInfoReq): Promise<QueryPolicyInfoResp | null> {
    return ask(QueryPolicyInfoResp, '查询核赔保单信息', Api.CLAIM_POLICY_INFO, request);
  }

  static queryRiskInfo(claimno: string): Promise<QueryRiskResp | null> {
    const url = withQuery(Api.QUERY_CLAIM_RISK_INFORMATION, { claimno });
    return ask(QueryRiskResp, '查询出险信息', url, {});
  }

  static queryApproveInfo(request: QueryApproveInfoReq): Promise<QueryApproveInfoResp | null> {
    return ask(QueryApproveInfoResp, '查询赔付信息', Api.CLAIM_APPROVE_INFO, request);
  }

  /** Why a claim was opened again; an empty record, without `rtnCode`, when that can't be had. */
  static async recaseQuery(reCaseClaimNo: string): Promise<RecaseQueryResDto> {
    const { data } = await netUtils.post(Api.CLAIM_RECASEQUERY, { reCaseClaimNo });
    return succeeded(Api.CLAIM_RECASEQUERY, data)
      ? RecaseQueryResDto.fromJson(data)
      : new RecaseQueryResDto();
  }

  static queryApplicationInfo(
    request: QueryApplicationInfoReq,
  ): Promise<QueryApplicationInfoResp | null> {
    return ask(QueryApplicationInfoResp, '查询申请改派信息', Api.QUERY_APPLICATION_INFO, request);
  }

  static saveApplicationInfo(
    request: SaveApplicationInfoReq,
  ): Promise<SaveApplicationInfoResp | null> {
    return ask(SaveApplicationInfoResp, '保存申请改派信息', Api.SAVE_APPLICATION_INFO, request);
  }
}
