// What the approvers of claims ask and decide.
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
import type { Json } from '@/platform/http';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askGateway, type RecordType } from '../../api/ask_gateway';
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

  /** The approvers' levels, for the filter of their tasks. */
  static async queryAuditLevel(): Promise<AuditLevelList[]> {
    const reply = await ask(AuditLevelResp, Api.AUDIT_LEVEL_QUERY, {}, ['查询审核等级信息：']);
    return reply?.underwriterLevelList ?? [];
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
}

/** `labels` stand in the log before the request and before the reply. */
async function ask<T extends RecordType>(
  type: T,
  url: string,
  request: object,
  [asked, answered = asked]: string[],
  showLoading = true,
): Promise<InstanceType<T> | null> {
  const reply = await askGateway('', url, request, {
    asked: asked + printable(request),
    answered,
    showLoading,
  });
  return read(type, url, reply);
}

const read = <T extends RecordType>(type: T, url: string, reply: Json) =>
  reply && readReply(url, () => type.fromJson(reply) as InstanceType<T>);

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
  return read(SaveClaimHandleInfoResp, url, data);
}
