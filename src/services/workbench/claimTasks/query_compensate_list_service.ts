// What is known of claims and their compensation.
import type {
  AppQueryByBusinessnoReq,
  AppQueryByClaimnoReq,
  AppQueryByCompensatenoReq,
  AppQueryByPolicynoReq,
  AppQueryByRegistnoReq,
} from '@/model/workbench/claimTasks/app_query_req';
import {
  AdjustmentReportResp,
  ClaimAppQueryCengageResp,
  ClaimAppQueryPolicyDetailResp,
  PaidFeeToAppResp,
  QueryClaimSummaryResp,
  QueryDangerInfoResp,
  QueryPaymentListToAppResp,
  QuerySumpayResp,
} from '@/model/workbench/claimTasks/compensate_case';
import {
  type CompensateListQueryReq,
  CompensateListQueryResp,
} from '@/model/workbench/claimTasks/compensate_list_query';
import { PreviousApprovalQueryResp } from '@/model/workbench/claimTasks/previous_approval_query_resp';
import { QueryPaidProcessResp } from '@/model/workbench/claimTasks/query_paid_process_resp';
import { Api } from '../../api/api';
import { askContents, askPage, askRecord, type RecordType } from '../../api/ask_gateway';
import type { Reading } from '../../api/report_failure';

/**
 * A refusal is read like any other reply. Without one that can be read, after a message, the record is
 * an empty one.
 */
export class QueryCompensateListService {
  /** A page of claims; null, after a message, when it is refused. */
  static async queryCompensateList(
    request: CompensateListQueryReq,
  ): Promise<CompensateListQueryResp | null> {
    const url = Api.QUERY_COMPENSATE_LIST;
    const rowsOf = ({ pageInfo }: CompensateListQueryResp) => pageInfo?.content;
    return askPage(CompensateListQueryResp, '查询赔案列表', url, request, rowsOf);
  }

  static queryCompensateBasicInfo(
    request: AppQueryByPolicynoReq,
  ): Promise<ClaimAppQueryPolicyDetailResp> {
    return askOr(
      ClaimAppQueryPolicyDetailResp,
      '查询赔案保单信息',
      Api.QUERY_COMPENSATE_BASIC_INFO,
      request,
      { residualinsurance: 0 },
    );
  }

  static queryCompensateDangerInfo(request: AppQueryByRegistnoReq): Promise<QueryDangerInfoResp> {
    return askOr(
      QueryDangerInfoResp,
      '查询赔案出险信息',
      Api.QUERY_COMPENSATE_DANGER_INFO,
      request,
      {},
    );
  }

  static queryCompensateCengageInfo(
    request: AppQueryByPolicynoReq,
  ): Promise<ClaimAppQueryCengageResp> {
    return askOr(
      ClaimAppQueryCengageResp,
      '查询赔案特别约定',
      Api.QUERY_COMPENSATE_CENGAGE_INFO,
      request,
    );
  }

  static queryCompensateSummaryInfo(
    request: AppQueryByRegistnoReq,
  ): Promise<QueryClaimSummaryResp> {
    return askOr(
      QueryClaimSummaryResp,
      '查询赔款汇总',
      Api.QUERY_COMPENSATE_CLAIM_SUMMARY_INFO,
      request,
      {},
    );
  }

  static queryCompensateFeeInfo(request: AppQueryByRegistnoReq): Promise<PaidFeeToAppResp> {
    return askOr(PaidFeeToAppResp, '查询赔案费用信息', Api.QUERY_COMPENSATE_FEE_INFO, request);
  }

  static queryCompensateSumpayInfo(request: AppQueryByRegistnoReq): Promise<QuerySumpayResp> {
    return askOr(
      QuerySumpayResp,
      '查询赔付合计信息',
      Api.QUERY_COMPENSATE_SUMPAY_INFO,
      request,
      {},
    );
  }

  static queryCompensateHistoryInfo(
    request: AppQueryByBusinessnoReq,
  ): Promise<PreviousApprovalQueryResp> {
    const url = Api.QUERY_COMPENSATE_HISTORY_INFO;
    return askOr(PreviousApprovalQueryResp, '查询历次审核意见', url, request);
  }

  /** The adjustment report. */
  static queryCompensateClaimInfo(request: AppQueryByClaimnoReq): Promise<AdjustmentReportResp> {
    return askOr(AdjustmentReportResp, '查询理算报告', Api.QUERY_COMPENSATE_REPORT_INFO, request);
  }

  /** How the compensation was calculated. */
  static async queryCompensateProcessInfo(
    request: AppQueryByCompensatenoReq,
    reading?: Reading,
  ): Promise<QueryPaidProcessResp> {
    const url = Api.QUERY_COMPENSATE_PROCESS_INFO;
    const options = { showLoading: false, ...reading };
    const reply = await askContents(
      QueryPaidProcessResp,
      '查询赔款计算过程',
      url,
      request,
      options,
    );
    return reply ?? new QueryPaidProcessResp();
  }

  static queryCompensatePaymentInfo(
    request: AppQueryByRegistnoReq,
  ): Promise<QueryPaymentListToAppResp> {
    return askOr(
      QueryPaymentListToAppResp,
      '查询付款说明',
      Api.QUERY_COMPENSATE_PAYMENT_INFO,
      request,
    );
  }
}

/** `otherwise` is what the record holds when there is no reply; without it every field is null. */
async function askOr<T extends RecordType>(
  type: T,
  title: string,
  url: string,
  request: object,
  otherwise?: object,
): Promise<InstanceType<T>> {
  const reply = await ask(type, title, url, request);
  return reply ?? ((otherwise ? type.fromJson(otherwise) : new type()) as InstanceType<T>);
}

const ask = <T extends RecordType>(type: T, title: string, url: string, request: object) =>
  askRecord(type, title, url, request, { showLoading: false });
