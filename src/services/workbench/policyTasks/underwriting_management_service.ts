// What the underwriters' side of the gateway does: their tasks, their levels and their decisions.
import { CacheManager } from '@/controller/cache/cache_manager';
import { ExcetionInfoVo } from '@/model/workbench/policyTasks/excetion_info_vo';
import {
  type QueryUnderwriterLevelReq,
  QueryUnderwriterLevelResp,
  type UnderwriterLevelList,
} from '@/model/workbench/policyTasks/query_underwriter_level';
import {
  type ReceiveOrAbandonTaskReq,
  ReceiveOrAbandonTaskResp,
} from '@/model/workbench/policyTasks/receive_or_abandon_task';
import type { ReinsuranceTrialReq } from '@/model/workbench/policyTasks/reinsurance_trial_req';
import { RiskInformationResp } from '@/model/workbench/policyTasks/risk_information_resp';
import { SubmitproposalagriDto } from '@/model/workbench/policyTasks/submitproposalagri_dto';
import { ReinsQueryDangerResDto } from '@/model/workbench/policyTasks/underwriting/reins_query_danger_res_dto';
import {
  type UnderwritingInfoReq,
  UnderwritingInfoResp,
} from '@/model/workbench/policyTasks/underwriting_info_resp';
import {
  type UnderwritingListReq,
  UnderwritingListResp,
} from '@/model/workbench/policyTasks/underwriting_list_resp';
import {
  type UnderwritingTreatmentReq,
  UnderwritingTreatmentResp,
} from '@/model/workbench/policyTasks/underwriting_treatment_req';
import { type Json, withQuery } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askGateway, askPage } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { reportFailure, succeeded } from '../../api/report_failure';
import { minuteMs, storedAnswer } from '../../common/stored_answer';

/** Replies are handed on whatever their `rtnCode`; null, after a message, when there is none. */
export class UnderwritingManagementService {
  /** A page of tasks; null, after a message, when it is refused. */
  static queryUnderwriterManagementList(
    request: UnderwritingListReq,
  ): Promise<UnderwritingListResp | null> {
    const url = Api.UNDERWRITING_MANAGEMENT_LIST;
    const options = { answered: '查询核保管理列表的返回信息：' };
    const rowsOf = ({ content }: UnderwritingListResp) => content;
    return askPage(UnderwritingListResp, '查询核保管理列表', url, request, rowsOf, options);
  }

  static async queryUnderwriterInfo(
    request: UnderwritingInfoReq,
  ): Promise<UnderwritingInfoResp | null> {
    const reply = await post('查询核保管理信息', Api.UNDERWRITING_MANAGEMENT_INFO, request);
    return reply && UnderwritingInfoResp.fromJson(reply);
  }

  static async receiveOrAbandonTask(
    request: ReceiveOrAbandonTaskReq,
  ): Promise<ReceiveOrAbandonTaskResp | null> {
    const reply = await post('查询核保管理信息', Api.RECEIVE_ORABANDONTASK, request, {
      asked: '领取核保任务:',
    });
    return reply && ReceiveOrAbandonTaskResp.fromJson(reply);
  }

  /** What could be lost at once; the newer endpoint tells more than one such unit. */
  static async queryRiskInformation(
    request: ReinsuranceTrialReq,
  ): Promise<RiskInformationResp | null> {
    const reply = await ask(Api.QUERY_RISK_INFORMATION, request);
    return reply && RiskInformationResp.fromJson(reply);
  }

  static async queryRiskInformation_new(
    request: ReinsuranceTrialReq,
  ): Promise<ReinsQueryDangerResDto | null> {
    const reply = await ask(Api.QUERY_RISK_INFORMATION_NEW, request);
    return reply && ReinsQueryDangerResDto.fromJson(reply);
  }

  /** The newer endpoint takes the same decision. */
  static async submitUnderwriterTreatment(
    request: UnderwritingTreatmentReq,
    isNew: boolean,
  ): Promise<UnderwritingTreatmentResp | null> {
    const url = isNew ? Api.SUBMIT_UNDERWRITING_TREATMENT_NEW : Api.SUBMIT_UNDERWRITING_TREATMENT;
    const reply = await post('提交核保处理信息', url, request);
    return reply && UnderwritingTreatmentResp.fromJson(reply);
  }

  /** Null, after a message, when they can't be had. */
  static async queryUnderwriterLevel(
    request: QueryUnderwriterLevelReq,
  ): Promise<UnderwriterLevelList[] | null> {
    const url = Api.INCLUDE_SUBORDINATES;
    const { queryFlag, logNo, flowId, businessNo } = request;
    const key = [queryFlag, logNo, flowId, businessNo].map((part) => part ?? '').join('_');
    const reply = await storedAnswer<Json>(
      `queryTask/queryLevelInfo/${key}`,
      () => post('查询核保下级机构', url, request),
      {
        cache: CacheManager.openCache(),
        ages: [30 * minuteMs],
        isKept: ({ underwriterLevelList }) => underwriterLevelList?.length > 0,
      },
    );
    const levels = QueryUnderwriterLevelResp.fromJson(reply).underwriterLevelList ?? [];
    return !reply || (levels.length === 0 && !succeeded(url, reply)) ? null : levels;
  }

  /** How the premium that the farmers pay themselves is paid; an empty record when nothing is known. */
  static async queryUnderwriterPeriumInfo(proposalno: string): Promise<SubmitproposalagriDto> {
    LogUtil.get().info(`查询核保自缴保费信息入参：${proposalno}`);
    const { data } = await netUtils.post(withQuery(Api.QUERY_SUBMITINFO, { proposalno }), {});
    LogUtil.get().info(`查询核保自缴保费信息出参:${printable(data)}`);
    return SubmitproposalagriDto.fromJson(data);
  }

  /** The warning that goes with a proposal or a claim; the empty text when there is none. */
  static async queryRelatedTransactionRisk(businessNo: string): Promise<string> {
    const request = { businessNo, exceptionType: 'twoCore' };
    const { data } = await netUtils.post(Api.QUERY_EXCEPTION, request, { showLoading: false });
    if (!Array.isArray(data?.data)) return '';
    const [first] = ExcetionInfoVo.fromJson(data).data ?? [];
    const warns = first?.exceptionLevel === '1' || first?.exceptionLevel === '2';
    return (warns && first.exceptionDetail) || '';
  }
}

/** Asks under the titles that the log has for underwriting. */
const post = (
  title: string,
  url: string,
  request: object,
  { asked = `${title}请求信息：` } = {},
): Promise<Json> =>
  askGateway(title, url, request, {
    asked: asked + printable(request),
    answered: `${title}的返回信息：`,
  });

async function ask(url: string, request: object): Promise<Json> {
  const { data } = await netUtils.post(url, request);
  if (data) return data;
  reportFailure(url);
  return null;
}
