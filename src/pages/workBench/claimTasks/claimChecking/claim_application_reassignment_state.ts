import { AuthService } from '@/controller/session/auth_service';
import { JsonRecord, text } from '@/model/json_record';
import {
  QueryApplicationInfoReq,
  QueryApplicationInfoResp,
  SaveApplicationInfoReq,
} from '@/model/workbench/claimTasks/claim_checking/application_info';
import { Content } from '@/model/workbench/claimTasks/claim_checking/claim_checking_list';
import type { PrplmessageDto } from '@/model/workbench/claimTasks/filingcase/query_prplmessage_res_dto';
import { ScreenState } from '@/provider/screen_state';
import { ClaimCheckingService } from '@/services/workbench/claimTasks/claim_checking_service';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { Alert } from '@/utils/alert';
import { handleException } from '@/utils/handle_exception';
import { safeStr } from '@/utils/json_analytic';
import { oneAtATime } from '@/utils/one_at_a_time';
import { untilAnswered } from '@/utils/until_answered';
import { userAgrees } from '@/widgets/base/answer_to';
import { findArrived } from '@/widgets/editors/find_arrived';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';

/** By business type. Other actions know some types by other names. */
const nodeTypes: Partial<Record<string, string>> = {
  Z: 'vercc',
  R: 'verir',
  A: 'verca',
  L: 'clver',
};

class ApplicationEntries extends JsonRecord({ reason: text }) {}

export class ClaimApplicationReassignmentState extends ScreenState {
  private readonly task = Content.fromJson(this.route.map);
  readonly registNo = safeStr(this.route.map.registNo);
  info = new QueryApplicationInfoResp();
  /** Who applies. */
  username = '';
  reason = '';
  private hasApplied = false;
  private readonly run = oneAtATime();
  private readonly entries = new UnsavedEntries(
    ApplicationEntries,
    `reassignment${this.task.flowid}_${this.task.logno}`,
  );

  override async initState(): Promise<void> {
    const { username } = await AuthService.getUserInfo();
    this.username = username ?? '';
    this.setState();
    this.loadInfo();
    await this.entries.open(this);
    this.setState();
  }

  override dispose(): void {
    this.entries.close();
  }

  private readonly loadInfo = untilAnswered(async () => {
    const request = QueryApplicationInfoReq.with({
      flowId: this.task.flowid,
      registNo: this.registNo,
    });
    const info = await ClaimCheckingService.queryApplicationInfo(request);
    this.info = info ?? this.info;
    this.setState();
    return info;
  });

  confirm = async (): Promise<void> => {
    if (this.reason === '') return Alert('请填写申请原因');
    await this.run(async () => {
      if (this.hasApplied && !(await userAgrees('改派申请已提交，是否再次申请？'))) return;
      // The application can do without, but not while the answer may still come.
      await this.loadInfo();
      const arrived = await this.findArrived();
      if (arrived === null) return;
      if (arrived && this.entries.hasNews) Alert('之后修改的内容未保存');
      if (arrived) await this.entries.forget();
      const reply = arrived ? { rtnCode: '0000', rtnMsg: '' } : await this.save();
      this.hasApplied ||= reply?.rtnCode === '0000';
      Alert(reply?.rtnCode === '0000' ? '申请改派成功' : reply?.rtnMsg || '申请改派失败');
    }).catch(handleException);
  };

  /** Looks among the records of the claim for an application whose answer was lost. */
  private async findArrived(): Promise<PrplmessageDto | undefined | null> {
    const sent = this.entries.unanswered();
    if (!sent) return undefined;
    const { usercode } = await AuthService.getUserInfo();
    return findArrived({
      kind: '改派申请',
      facts: '申请原因',
      query: async (reading) => {
        const options = { showLoading: true, ...reading };
        const reply = await FilingCaseService.queryPrplmessage('', this.registNo, options);
        return reply.rtnCode === null ? null : (reply.prplmessageDtoList ?? []);
      },
      isTwin: ({ operatorcode, context }) =>
        operatorcode === usercode && Boolean(context?.includes(sent.reason!)),
      numberOf: ({ inputdate }) => inputdate,
      otherwise: '再次申请',
    });
  }

  private save() {
    const { task, info } = this;
    const nodeType = nodeTypes[task.businesstype ?? ''] ?? 'veric';
    const request = SaveApplicationInfoReq.with({
      appliNode: nodeType,
      appliReason: this.reason,
      businessNo: task.businessno ?? '',
      businessType: task.businesstype,
      claimNo: task.claimNo ?? '',
      flowId: task.flowid,
      handleDept: info.handlername ?? '',
      insuredName: info.insuredname ?? '',
      logNo: task.logno,
      nodeStatus: task.nodestatus ?? '',
      nodeType,
      policyNo: info.policyNo ?? '',
      registNo: this.registNo,
      relateFlowId: task.relateFlowId,
      relateLogNo: task.relateLogNo,
      riskCode: info.riskcode ?? '',
    });
    return this.entries.save(() => ClaimCheckingService.saveApplicationInfo(request));
  }
}
