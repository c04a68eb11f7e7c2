// A proposal's way at the gateway: saved, submitted for underwriting, withdrawn, deleted.
import { AuthService } from '@/controller/session/auth_service';
import type { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import {
  type ClauseByRiskCodeReqDto,
  ClauseByRiskCodeRespDto,
} from '@/model/workbench/policyTasks/proposal/clause_by_risk_code_req_dto';
import type { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { ProposalSaveResp } from '@/model/workbench/policyTasks/proposal/proposal_save_resp';
import { isDraft, PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { SaveRedisReq } from '@/model/workbench/policyTasks/proposal/save_redis_req';
import {
  type SubmitUnderwrittenReq,
  SubmitUnderwrittenResp,
} from '@/model/workbench/policyTasks/proposal/submit_underwritten_req';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { noResult, reportFailure, succeeded } from '../../api/report_failure';
import { householdRows } from './household_rows';
import { ProposalQueries } from './proposal_queries';
import { SaveRedisService } from './save_redis_service';

const notSaved = '服务异常,保存失败!';
const notDeleted = '服务异常,删除失败!';

export class ProposalService {
  /** The gateway's answer, a refusal too; null, after a message, without one or the proposal's number. */
  static async saveProposal(proposal: ProposalSaveReq): Promise<ProposalSaveResp | null> {
    LogUtil.get().info(`投保单保存请求信息：${printable(proposal)}`);
    const { data } = await netUtils.post(Api.SAVE_PROPOSAL, proposal);
    if (!data) {
      reportFailure(Api.SAVE_PROPOSAL, notSaved);
      return null;
    }
    LogUtil.get().info(`投保单保存返回信息：${printable(data)}`);
    const reply = ProposalSaveResp.fromJson(data);
    const number = proposal.tmainQueryDetailRespDto?.proposalno ?? null;
    // A draft may have got another one.
    if (!isDraft(number)) reply.proposalno ||= number;
    if (reply.rtnCode !== '0000' || reply.proposalno) return reply;
    reportFailure(Api.SAVE_PROPOSAL, noResult);
    return null;
  }

  /**
   * Leaves the households at the gateway, where the next save of the proposal finds them. Tells
   * whether it may be saved now; the user has been told otherwise.
   */
  static async saveHousehold(
    proposal: ProposalSaveReq,
    households: CustomerListRespDto[],
  ): Promise<boolean> {
    if (households.length === 0) return true;
    // The list replaces the stored one: a household without its targets would be lost.
    if (!(await ProposalQueries.loadTargets(proposal, households))) return false;
    const main = proposal.tmainQueryDetailRespDto ?? new PrpTmain();
    const request = SaveRedisReq.with({
      riskCode: main.riskcode,
      saveRedisList: householdRows(main, households),
    });
    const reply = await SaveRedisService.savehouseholdRedis(request);
    if (!reply?.listType) return false;
    proposal.listType = reply.listType;
    proposal.redisKey = reply.redisKey;
    return true;
  }

  /** Whether the households have to confirm the proposal by text message. */
  static async checkConfigForAgrInsurance(proposal: ProposalSaveReq): Promise<boolean> {
    const main = proposal.tmainQueryDetailRespDto ?? new PrpTmain();
    const { data } = await netUtils.post(Api.QUERYCONFIG, {
      administration: main.administration5 || main.administration4,
      businesstype: main.businesstype1,
      comcode: main.comcode,
      proposalNo: main.proposalno,
      configcode: 'isAgrInsurance_DZH',
      riskcode: main.riskcode,
    });
    const flag = data?.rtnCode === '0000' ? (data.electronicAgriFlag ?? '') : '';
    if (flag === '') reportFailure(Api.QUERYCONFIG, data?.rtnMsg);
    return flag === true;
  }

  /** What is wrong with names, certificates, phones and accounts, by the gateway's own check. */
  static async verifyUserFourElements(proposalNo: string): Promise<string[]> {
    const { data } = await netUtils.post(Api.FOURCHECK, { proposalNo });
    return data?.rtnCode === '9999' ? (data.messageList ?? []) : [];
  }

  /** The gateway's answer, a refusal too; null, after a message, when there is none. */
  static async submitUnderwrittenQuery(
    request: SubmitUnderwrittenReq,
  ): Promise<SubmitUnderwrittenResp | null> {
    LogUtil.get().info(`提交核保请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.SUBMIT_UNDERWRITTEN, request);
    if (!data) {
      reportFailure(Api.SUBMIT_UNDERWRITTEN, notSaved);
      return null;
    }
    LogUtil.get().info(`提交核保返回信息：${printable(data)}`);
    return SubmitUnderwrittenResp.fromJson(data);
  }

  /** Takes a proposal back from underwriting. */
  static async cancelProposal(proposalno: string): Promise<boolean> {
    const { data } = await netUtils.post(Api.CANCEL_PROPOSAL, { proposalno });
    if (data?.code === '0000') return true;
    reportFailure(Api.CANCEL_PROPOSAL, data?.msg || '服务异常,撤回失败!');
    return false;
  }

  static async deleteProposal(proposalno: string): Promise<boolean> {
    // Nobody can tell what a gateway deletes that isn't told.
    if (!proposalno) return succeeded(Api.DELETEPROPOSAL, null, notDeleted);
    const { usercode } = await AuthService.getUserInfo();
    const { data } = await netUtils.post(Api.DELETEPROPOSAL, {
      proposalDeleteReqDtoList: [{ usercode, proposalno }],
    });
    return succeeded(Api.DELETEPROPOSAL, data, notDeleted);
  }

  /** The special agreements of a risk, also a refusal; null, after a message, without an answer. */
  static async prpdclauseQueryClauseListByRiskCode(
    request: ClauseByRiskCodeReqDto,
  ): Promise<ClauseByRiskCodeRespDto | null> {
    request.comcode = (await AuthService.getUserInfo()).comCode;
    const { data } = await netUtils.post(Api.QUERY_ALLSPECIAL, request);
    if (data) return ClauseByRiskCodeRespDto.fromJson(data);
    reportFailure(Api.QUERY_ALLSPECIAL, notSaved);
    return null;
  }
}
