// What several claim screens ask about a report, a claim or the losses of a policy.
import {
  type ClaimListQueryReq,
  ClaimListQueryResp,
} from '@/model/workbench/claimTasks/claim_list_query';
import {
  CompensateAmountResp,
  DamageHistoryRespDto,
  type RegistDetailInfoReq,
} from '@/model/workbench/claimTasks/claim_query';
import { RegisteDetailInfoResp } from '@/model/workbench/claimTasks/regist_detail_info_resp';
import { type Json, withQuery } from '@/platform/http';
import { safeStr } from '@/utils/json_analytic';
import { Api } from '../../api/api';
import { askContents, askPage, askRecord } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { succeeded } from '../../api/report_failure';

export class QueryClaimListService {
  /** The report; null, after a message, when there is none that can be read. */
  static queryRegistDetailInfo(
    request: RegistDetailInfoReq,
  ): Promise<RegisteDetailInfoResp | null> {
    const url = Api.QUERY_REPORT_DETAIL_INFO;
    const answered = '报案信息查询的返回信息：';
    return askRecord(RegisteDetailInfoResp, '报案信息查询', url, request, { answered });
  }

  /** What a claim was estimated to cost; an empty record when nothing is known. */
  static async queryLossinfo(claimNo: string): Promise<CompensateAmountResp> {
    const { data } = await netUtils.post(Api.QUERY_COMPENSATE, { claimNo });
    return CompensateAmountResp.fromJson(data);
  }

  /** The filed claim as the gateway has it; an empty object when there is none. */
  static async queryRegistNo(claimno: string): Promise<Record<string, Json>> {
    const { data } = await netUtils.post(withQuery(Api.QUERYCLAIM, { claimno }), {});
    return data && typeof data === 'object' && !Array.isArray(data) ? data : {};
  }

  /** How many losses were reported for a policy; "0", after a message, when that can't be had. */
  static async queryDamageCount(policyno: string): Promise<string> {
    const { data } = await netUtils.post(Api.FINDDAMAGECOUNT, { policyno });
    return succeeded(Api.FINDDAMAGECOUNT, data) ? safeStr(data.count ?? 0) : '0';
  }

  /** The losses reported for a policy; an empty record, without `rtnCode`, when there is no answer. */
  static async queryDamageHistory(policyno: string): Promise<DamageHistoryRespDto> {
    const url = Api.FINDDAMAGEHISTORY;
    const reply = await askContents(DamageHistoryRespDto, '查询出险历史', url, { policyno });
    return reply ?? new DamageHistoryRespDto();
  }

  /** A page of survey tasks; null, after a message, when it is refused. */
  static async queryClaimListInfo(
    request: ClaimListQueryReq,
    isDispensable = false,
  ): Promise<ClaimListQueryResp | null> {
    const url = Api.QUERY_CLAIM_LIST;
    const rowsOf = ({ appClaimShowBaseDtoPageInfo: page }: ClaimListQueryResp) => page?.content;
    const options = { answered: '查询理赔列表的返回信息：', isDispensable };
    return askPage(ClaimListQueryResp, '查询理赔列表', url, request, rowsOf, options);
  }
}
