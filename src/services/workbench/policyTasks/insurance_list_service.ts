// Which risks the insurer sells, online and offline; and what has happened with a claim.
import { CacheType } from '@/controller/cache/cache_manager';
import { entriesOf } from '@/model/json_record';
import {
  type WorkProcessReq,
  WorkProcessResp,
} from '@/model/workbench/claimTasks/work_process_resp';
import {
  RiskDetailRsp,
  RiskResBaseDtos,
  type TemplateCodeReqDto,
} from '@/model/workbench/policyTasks/risk';
import { withQuery } from '@/platform/http';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../../api/api';
import { askContents } from '../../api/ask_gateway';
import { netUtils } from '../../api/net_utils';
import { reportFailure, succeeded } from '../../api/report_failure';
import { anyAge, dayMs, hourMs, minuteMs, storedAnswer } from '../../common/stored_answer';

export class InsuranceListService {
  /**
   * The risks of a class: the copy on the phone, while a newer one is fetched for the next time, else the
   * gateway's answer; null, after a message, when there is none. Offline there may be none.
   */
  static async getRisk(
    request: TemplateCodeReqDto,
    { showLoading = false, type = CacheType.online } = {},
  ): Promise<RiskResBaseDtos[] | null> {
    LogUtil.get().info(`投保产品查询：${printable(request)}`);
    const risks = await storedAnswer<unknown[]>(
      InsuranceListService.riskKey(request.classcode, request.templatecode),
      async (options) => {
        const { data } = await netUtils.post(Api.GET_RISK, request, { showLoading, ...options });
        const risks = data?.riskResBaseDtos ? entriesOf(data.riskResBaseDtos) : null;
        if (!risks && options.reportErrors) succeeded(Api.GET_RISK, data);
        return risks;
      },
      {
        type,
        ages: [dayMs],
        renewAfter: hourMs,
      },
    );
    if (!risks) return type === CacheType.offline ? [] : null;
    return risks.map((risk) => RiskResBaseDtos.fromJson(risk));
  }

  /** Where the risks of a class are kept, as the JSON text of their list. */
  static riskKey(classCode: string | null, templateCode: string | null = null): string {
    return `${Api.GET_RISK}classcode=${classCode}templatecode=${templateCode}`;
  }

  /** All that is laid down for a risk; an empty record, or offline null, when it can't be had. */
  static async getRiskDetail(
    riskCode: string,
    type = CacheType.online,
  ): Promise<RiskDetailRsp | null> {
    if (riskCode === '') return new RiskDetailRsp();
    LogUtil.get().info(`险种详情：riskCode=${riskCode}`);
    const detail = await storedAnswer(
      `${Api.RISK_DETAIL_NEW}riskCode=${riskCode}`,
      async (options) => {
        const url = withQuery(Api.RISK_DETAIL_NEW, { riskcode: riskCode });
        // A download of many has an overlay of its own.
        const isDownload = type === CacheType.offline_refresh;
        const { data } = await netUtils.post(url, {}, { showLoading: !isDownload, ...options });
        LogUtil.get().info(`险种详情出参：${printable(data)}`);
        if (data?.prpdriskDto) {
          return { ...data.prpdriskDto, newCodeCode: data.newCodeCode ?? null };
        }
        if (type === CacheType.online) reportFailure(url, data?.rtnMsg);
        return null;
      },
      { type, ages: [30 * minuteMs, anyAge, 30 * minuteMs] },
    );
    return detail || type !== CacheType.offline ? RiskDetailRsp.fromJson(detail) : null;
  }

  /** How a claim went from node to node; null, after a message, without an answer. */
  static findWorkFlowList(request: WorkProcessReq): Promise<WorkProcessResp | null> {
    const url = Api.FIND_WORK_FLOW_LIST;
    return askContents(WorkProcessResp, '查询案件流程列表', url, request);
  }
}
