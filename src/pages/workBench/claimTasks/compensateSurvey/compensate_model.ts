// Everything about one claim, loaded once when its page opens.
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import {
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
import { PreviousApprovalQueryResp } from '@/model/workbench/claimTasks/previous_approval_query_resp';
import { QueryPaidProcessResp } from '@/model/workbench/claimTasks/query_paid_process_resp';
import { BaseProvider } from '@/provider/base_provider';
import { ProviderConfig } from '@/provider/provider_config';
import { QueryCompensateListService as service } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { handleException } from '@/utils/handle_exception';
import { safeStr } from '@/utils/json_analytic';

export class CompensateModel extends BaseProvider {
  basicInfo = new ClaimAppQueryPolicyDetailResp();
  dangerInfo = new QueryDangerInfoResp();
  cengageInfo = new ClaimAppQueryCengageResp();
  summaryInfo = new QueryClaimSummaryResp();
  feeInfo = new PaidFeeToAppResp();
  sumpayInfo = new QuerySumpayResp();
  historyInfo = new PreviousApprovalQueryResp();
  claimInfo = new AdjustmentReportResp();
  processInfo = new QueryPaidProcessResp();
  paymentInfo = new QueryPaymentListToAppResp();
  private isStarted = false;
  private isDisposed = false;

  /** Loads the claim that a route's map names; once for each model. */
  async setContext(map: Record<string, unknown>): Promise<void> {
    if (this.isStarted) return;
    this.isStarted = true;
    showLoading();
    try {
      for (const [name, query] of Object.entries(queriesFor(map))) {
        // The user may have been signed out.
        if (this.isDisposed) return;
        try {
          Object.assign(this, { [name]: await query() });
        } catch (error) {
          // What one query can't tell, the others may.
          handleException(error);
        }
      }
      this.notifyListeners();
    } finally {
      closeLoading();
    }
  }

  override dispose(): void {
    this.isDisposed = true;
    super.dispose();
  }
}

type Queries = { [Part in keyof CompensateModel]?: () => Promise<CompensateModel[Part]> };

/** What fills each part of the model, in the order in which it is asked. */
function queriesFor(map: Record<string, unknown>) {
  const registno = safeStr(map.registno);
  const claimno = safeStr(map.claimno);
  const compensateno = safeStr(map.compensateno);
  const policy = AppQueryByPolicynoReq.with({ policyno: safeStr(map.policyno) });
  const report = AppQueryByRegistnoReq.with({ registno });
  const business = AppQueryByBusinessnoReq.with({ businessNo: compensateno });
  const claim = AppQueryByClaimnoReq.with({ claimno, compensateno });
  const sheet = AppQueryByCompensatenoReq.with({ compensateno });
  return {
    basicInfo: () => service.queryCompensateBasicInfo(policy),
    dangerInfo: () => service.queryCompensateDangerInfo(report),
    cengageInfo: () => service.queryCompensateCengageInfo(policy),
    summaryInfo: () => service.queryCompensateSummaryInfo(report),
    feeInfo: () => service.queryCompensateFeeInfo(report),
    sumpayInfo: () => service.queryCompensateSumpayInfo(report),
    historyInfo: () => service.queryCompensateHistoryInfo(business),
    claimInfo: () => service.queryCompensateClaimInfo(claim),
    processInfo: () => service.queryCompensateProcessInfo(sheet),
    paymentInfo: () => service.queryCompensatePaymentInfo(report),
  } satisfies Queries;
}

ProviderConfig.addModel('compensate_model', CompensateModel);
