// What the approvers of claims ask and decide.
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
import {
  type AbandonMissionReq,
  AbandonMissionResp,
  type ClaimCheckReq,
  type ClaimQueryLevelInfoReq,
  ClaimQueryLevelInfoResp,
  type QueryPersonListReq,
  QueryPersonListResp,
  type SaveApprovalInfoReq,
  SaveApprovalInfoResp,
  type SaveClaimHandleInfoReq,
  SaveClaimHandleInfoResp,
  type SaveModificationReq,
  SaveModificationResp,
  type SaveSubmitReq,
  SaveSubmitResp,
} from '@/model/workbench/claimTasks/claim_checking/approval';
import {
  type AuditLevelList,
  AuditLevelResp,
} from '@/model/workbench/claimTasks/claim_checking/audit_level_resp';
import {
  type ClaimCheckingReq,
  ClaimCheckingResp,
} from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import { RecaseQueryResDto } from '@/model/workbench/claimTasks/claim_checking/recase_query_res_dto';
import { withQuery } from '@/platform/http';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askRecord, type RecordType } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { readReply, reportFailure, succeeded } from '../../api/report_failure';

/**
 * Replies are handed on whatever their `rtnCode`; null, after a message, when there is none. Where the
 * result is a truth value, the user has been told of a refusal.
 */
export class ClaimCheckingService {
  static queryClaimCheckingList(
    request: ClaimCheckingReq,
    showLoading: boolean,
  ): Promise<ClaimCheckingResp | null> {
    const labels = ['查询核赔列表信息：'];
    return ask(ClaimCheckingResp, Api.CLAIM_CHECKING_QUERY, request, labels, showLoading);
  }

  /** The approvers' levels, for the filter of their tasks; null, after a message, without an answer. */
  static async queryAuditLevel(): Promise<AuditLevelList[] | null> {
    const url = Api.AUDIT_LEVEL_QUERY;
    const reply = await ask(AuditLevelResp, url, {}, ['查询审核等级信息：']);
    const levels = reply?.underwriterLevelList ?? [];
    return !reply || (levels.length === 0 && !succeeded(url, reply)) ? null : levels;
  }

  /** Takes a task for the signed-in user. */
  static async seize(key: ClaimCheckReq): Promise<boolean> {
    const { data } = await netUtils.post(Api.CLAIM_SEIZE, key);
    return succeeded(Api.CLAIM_SEIZE, data) && data.flag === true;
  }

  static actualClaimCheck(key: ClaimCheckReq): Promise<boolean> {
    return check(Api.ACTUAL_CLAIM_CHECK, key);
  }

  static saveApprovalInfoCheck(key: ClaimCheckReq): Promise<boolean> {
    return check(Api.SAVE_APPROVAL_INFO_CHECK, key);
  }

  static claimCancelCheck(key: ClaimCheckReq): Promise<boolean> {
    return check(Api.CLAIM_LOSSCHECK, key);
  }

  static cancellationPassCheck(key: ClaimCheckReq): Promise<boolean> {
    return check(Api.REGIST_CANCLE, key);
  }

  static reopenPassCheck(key: ClaimCheckReq): Promise<boolean> {
    return check(Api.REOPEN_CHECK, key);
  }

  static saveClaimHandleInfo(
    request: SaveClaimHandleInfoReq,
  ): Promise<SaveClaimHandleInfoResp | null> {
    return ask(SaveClaimHandleInfoResp, Api.SAVE_CLAIM_INFO, request, ['保存核赔处理信息：']);
  }

  static saveApprovalInfo(request: SaveApprovalInfoReq): Promise<SaveApprovalInfoResp | null> {
    const labels = ['保存立案审批意见信息:', '保存核赔处理信息：'];
    return ask(SaveApprovalInfoResp, Api.SAVE_APPROVAL_INFO, request, labels);
  }

  static claimCancelSave(request: SaveClaimHandleInfoReq): Promise<SaveClaimHandleInfoResp | null> {
    return save(Api.CLAIM_LOSSAVE, request);
  }

  static cancellationPassSave(
    request: SaveClaimHandleInfoReq,
  ): Promise<SaveClaimHandleInfoResp | null> {
    return save(Api.REGIST_CANCLE_SAVE, request);
  }

  static reopenPassSave(request: SaveClaimHandleInfoReq): Promise<SaveClaimHandleInfoResp | null> {
    return save(Api.REOPEN_CHECK_SAVE, request);
  }

  /** The levels that a task can go up to. */
  static cliamQueryLevelInfo(
    request: ClaimQueryLevelInfoReq,
  ): Promise<ClaimQueryLevelInfoResp | null> {
    const labels = ['提交上级列表查询信息:', '提交上级列表查询信息：'];
    return ask(ClaimQueryLevelInfoResp, Api.CLIAM_QUERY_LEVEL_INFO, request, labels);
  }

  static saveSubmit(request: SaveSubmitReq): Promise<SaveSubmitResp | null> {
    const labels = ['保存提交上级信息：', '保存提交上级返回信息：'];
    return ask(SaveSubmitResp, Api.SAVE_SUBMIT_INFO, request, labels);
  }

  /** The nodes and people that a task can go down to. */
  static queryPersonList(request: QueryPersonListReq): Promise<QueryPersonListResp | null> {
    const labels = ['查询下发修改列表：', '查询下发修改列表返回信息：'];
    return ask(QueryPersonListResp, Api.QUERY_MODIFICATION_LIST, request, labels);
  }

  static saveModification(request: SaveModificationReq): Promise<SaveModificationResp | null> {
    const labels = ['保存下发修改信息：', '保存下发修改返回信息：'];
    return ask(SaveModificationResp, Api.SAVE_MODIFICATION_INFO, request, labels);
  }

  static abandonMission(request: AbandonMissionReq): Promise<AbandonMissionResp | null> {
    const labels = ['放弃任务信息：', '放弃任务的返回信息：'];
    return ask(AbandonMissionResp, Api.ABANDON_MISSION, request, labels);
  }

  /** The policy of a compensation, and what was paid under it. */
  static queryPolicyInfo(request: QueryPolicyInfoReq): Promise<QueryPolicyInfoResp | null> {
    return ask(QueryPolicyInfoResp, Api.CLAIM_POLICY_INFO, request, ['查询核赔保单信息：']);
  }

  static queryRiskInfo(claimno: string): Promise<QueryRiskResp | null> {
    const url = withQuery(Api.QUERY_CLAIM_RISK_INFORMATION, { claimno });
    return ask(QueryRiskResp, url, {}, [`查询出险信息：${claimno}`, '查询出险信息：']);
  }

  static queryApproveInfo(request: QueryApproveInfoReq): Promise<QueryApproveInfoResp | null> {
    return ask(QueryApproveInfoResp, Api.CLAIM_APPROVE_INFO, request, ['查询赔付信息：']);
  }

  /** Why a claim was opened again; an empty record, without `rtnCode`, when that can't be had. */
  static async recaseQuery(reCaseClaimNo: string): Promise<RecaseQueryResDto> {
    const { data } = await netUtils.post(Api.CLAIM_RECASEQUERY, { reCaseClaimNo });
    return succeeded(Api.CLAIM_RECASEQUERY, data)
      ? RecaseQueryResDto.fromJson(data)
      : new RecaseQueryResDto();
  }

  /** The case that an application for another handler is about. */
  static queryApplicationInfo(
    request: QueryApplicationInfoReq,
  ): Promise<QueryApplicationInfoResp | null> {
    const labels = ['查询申请改派信息：'];
    return ask(QueryApplicationInfoResp, Api.QUERY_APPLICATION_INFO, request, labels);
  }

  static saveApplicationInfo(
    request: SaveApplicationInfoReq,
  ): Promise<SaveApplicationInfoResp | null> {
    const labels = ['保存申请改派信息：'];
    return ask(SaveApplicationInfoResp, Api.SAVE_APPLICATION_INFO, request, labels);
  }
}

/** `labels` stand in the log before the request and before the reply. */
const ask = <T extends RecordType>(
  type: T,
  url: string,
  request: object,
  [asked, answered = asked]: string[],
  showLoading = true,
) =>
  askRecord(type, '', url, request, {
    asked: asked + printable(request),
    answered,
    showLoading,
  });

/** Whether a task may be passed as it is. */
async function check(url: string, key: ClaimCheckReq): Promise<boolean> {
  const { data } = await netUtils.post(url, key);
  return succeeded(url, data);
}

async function save(
  url: string,
  request: SaveClaimHandleInfoReq,
): Promise<SaveClaimHandleInfoResp | null> {
  const { data } = await netUtils.post(url, request);
  if (!data) reportFailure(url);
  return data && readReply(url, () => SaveClaimHandleInfoResp.fromJson(data));
}
