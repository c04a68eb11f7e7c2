// What the insurer lays down for a risk, and who may sell it.
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import {
  type CodeNameResDto,
  ResultDtoListCodeNameResDto,
} from '@/model/workbench/policyTasks/code_name_res_dto';
import type { ProductKindBaseDto } from '@/model/workbench/policyTasks/product_kind_base_dto';
import { PrpdAgreementDto } from '@/model/workbench/policyTasks/prpd_agreement_dto';
import { FindPrpDUserResDto, type PrpdUserDto } from '@/model/workbench/policyTasks/prpd_user_dto';
import {
  type QueryProductKindByRiskCodeReq,
  QueryProductKindByRiskCodeResp,
} from '@/model/workbench/policyTasks/query_product_kind';
import {
  type QueryShortRateReq,
  QueryShortRateResp,
} from '@/model/workbench/policyTasks/query_short_rate';
import { RiskLevelRespDto } from '@/model/workbench/policyTasks/risk_level_resp_dto';
import {
  type QuerySubsityReq,
  QuerySubsityResp,
  type Subsity,
} from '@/model/workbench/policyTasks/subsity';
import { type Json, withQuery } from '@/platform/http';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { netUtils } from '../../api/net_utils';
import { noteRefusal, type Reading, reportFailure, succeeded } from '../../api/report_failure';
import { keyText, minuteMs, storedAnswer } from '../../common/stored_answer';

export class QueryProductService {
  /** The coverages of a risk; none when they can't be had. */
  static async queryProductKindByRiskCode(
    request: QueryProductKindByRiskCodeReq,
    { showLoading = false, type = CacheType.online } = {},
  ): Promise<ProductKindBaseDto[]> {
    LogUtil.get().info(`根据险种查询条款信息列表的请求信息：${printable(request)}`);
    const reply = await storedAnswer(
      QueryProductService.productKindKey(request.riskcode, request.proposalflag),
      async (options) => {
        const url = Api.QUERY_PRODUCTKIND_BY_RISKCODE;
        const { data } = await netUtils.post(url, request, { showLoading, ...options });
        LogUtil.get().info(`根据险种查询条款信息列表的返回参数：${printable(data)}`);
        if (!data) reportFailure(url);
        else if (
          coveragesOf(data).length === 0 &&
          type === CacheType.online &&
          succeeded(url, data)
        ) {
          Alert('该险种没有查到相应的条款信息请确认!');
        }
        return data || null;
      },
      { type, ages: [5 * minuteMs], isKept: (reply) => coveragesOf(reply).length > 0 },
    );
    return coveragesOf(reply);
  }

  /** Where the coverages of a risk are kept, as the JSON text of the whole reply. */
  static productKindKey(riskCode: string | null, proposalFlag: string | null): string {
    return `${Api.QUERY_PRODUCTKIND_BY_RISKCODE}riskCode=${riskCode}proposalflag=${proposalFlag}`;
  }

  /** Null when there is no answer: that is not a rate of 0. */
  static async queryShortRate(request: QueryShortRateReq): Promise<QueryShortRateResp | null> {
    LogUtil.get().info(`查询短期费率请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.QUERY_SHORT_RATE, request);
    if (!data) reportFailure(Api.QUERY_SHORT_RATE);
    else if (data.rtnCode !== '0000') Alert(`服务异常,异常信息：${data.rtnMsg || '无'}`);
    else {
      LogUtil.get().info(`查询短期费率返回参数：${printable(data)}`);
      return QueryShortRateResp.fromJson(data);
    }
    return null;
  }

  static async querysubsity(request: QuerySubsityReq, reading?: Reading): Promise<Subsity[]> {
    LogUtil.get().info(`查询补贴配置请求信息：${printable(request)}`);
    const { data } = await netUtils.post(Api.QUERY_SUBSITY, request);
    LogUtil.get().info(`查询补贴配置返回参数：${printable(data)}`);
    if (Array.isArray(data)) {
      if (data.length === 0) Alert('该险种没有补贴！');
      return QuerySubsityResp.fromJson(data).subsiotyList ?? [];
    }
    noteRefusal(Api.QUERY_SUBSITY, data, { title: '补贴配置', ...reading });
    return [];
  }

  static async queryRiskLevelByInsuredCode(insuredcode: string): Promise<RiskLevelRespDto | null> {
    const { data } = await netUtils.post(
      Api.RISK_LEVEL_INSURE,
      { insuredcode },
      { showLoading: false },
    );
    if (data) return RiskLevelRespDto.fromJson(data);
    reportFailure(Api.RISK_LEVEL_INSURE);
    return null;
  }

  /** Whether a switch of the insurer's is on. */
  static async queryPrpdCode(request: { codetype: string; codecode: string }): Promise<boolean> {
    const reply = await storedAnswer(
      keyText(request),
      async (options) => {
        const { data } = await netUtils.post(Api.FINDPRPDCODE, request, options);
        if (!data) reportFailure(Api.FINDPRPDCODE);
        return data || null;
      },
      { cache: CacheManager.openCache(), ages: [30 * minuteMs] },
    );
    return reply?.validstatus === '1';
  }

  /** The agreements with an agency. */
  static async queryAgreement(agentCode: string): Promise<PrpdAgreementDto[]> {
    const { data } = await netUtils.post(withQuery(Api.QUERYAGREEMENT, { agentCode }), {});
    if (Array.isArray(data)) return data.map((agreement) => PrpdAgreementDto.fromJson(agreement));
    reportFailure(Api.QUERYAGREEMENT, data?.rtnMsg);
    return [];
  }

  /** The agents of one type who may sell a risk for an institution. */
  static async getAgentByComCodeAndAgent(
    agentType: string,
    comCode: string,
    riskCode: string,
  ): Promise<CodeNameResDto[]> {
    const request = { agentType, riskCode, comCode };
    const reply = await list(Api.GETAGENTBYCOMAGENTTYPE, request);
    return ResultDtoListCodeNameResDto.fromJson(reply).data ?? [];
  }

  /** The salesmen of an institution. */
  static async findPrpDUser(comCode: string): Promise<PrpdUserDto[]> {
    return FindPrpDUserResDto.fromJson(await list(Api.FINDPRPDUSER, { comCode })).data ?? [];
  }
}

const coveragesOf = (reply: Json): ProductKindBaseDto[] =>
  QueryProductKindByRiskCodeResp.fromJson(reply).productKindBaseDtos ?? [];

/** A successful reply; null when there is none, which the user has been told. */
async function list(url: string, request: object): Promise<Json> {
  const { data } = await netUtils.post(url, request);
  return succeeded(url, data) ? data : null;
}
