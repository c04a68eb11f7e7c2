// What a decision on an underwriting task rests on.
import { ReceiveOrAbandonTaskReq } from '@/model/workbench/policyTasks/receive_or_abandon_task';
import { ReinsuranceTrialReq } from '@/model/workbench/policyTasks/reinsurance_trial_req';
import type { RiskInformationResp } from '@/model/workbench/policyTasks/risk_information_resp';
import type { SubmitproposalagriDto } from '@/model/workbench/policyTasks/submitproposalagri_dto';
import type { DangerBaseInfo } from '@/model/workbench/policyTasks/underwriting/danger_base_info';
import type { EndorseBaseInfo } from '@/model/workbench/policyTasks/underwriting/endorse_base_info';
import {
  UnderwritingInfoReq,
  type UnderwritingInfoResp,
} from '@/model/workbench/policyTasks/underwriting_info_resp';
import type { Content } from '@/model/workbench/policyTasks/underwriting_list_resp';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { Alert } from '@/utils/alert';
import { untilAnswered } from '@/utils/until_answered';

export class UnderwritingFacts {
  info: UnderwritingInfoResp | null = null;
  selfPaid: SubmitproposalagriDto | null = null;
  /** What could be lost at once. */
  dangers: (DangerBaseInfo | EndorseBaseInfo | RiskInformationResp | null)[] = [];
  /** Whether the newer endpoints tell the danger units, and take the decisions. */
  private usesNewReinsurance = true;
  usesNewSubmission = true;

  constructor(
    private readonly task: Content,
    private readonly redraw: () => void,
  ) {}

  get logNo(): string {
    return String(this.task.logNo ?? '');
  }

  /**
   * Claims the task and asks for all that the user should have read; what broke off is asked for
   * again. Tells whether all has come.
   */
  async load(): Promise<boolean> {
    const answers = await Promise.all([
      this.claim(),
      this.loadInfo(),
      this.loadDangers(),
      this.loadSelfPaid(),
    ]);
    return answers.every(Boolean);
  }

  readonly readSwitches = untilAnswered(async () => {
    this.usesNewReinsurance = await isOn('agriReinsSwitch', 'APPReinsFlag');
    this.usesNewSubmission = await isOn('AgriUnderWriteSwitch', 'PCApp');
    return true;
  });

  private readonly claim = untilAnswered(async () => {
    const { businessNo, businessType, flowId, logNo, status } = this.task;
    if (status !== '1') return true;
    const reply = await UnderwritingManagementService.receiveOrAbandonTask(
      ReceiveOrAbandonTaskReq.with({ businessNo, businessType, flowId, logNo, receiveFlag: '1' }),
    );
    if (reply && reply.rtnCode !== '0000') Alert(reply.rtnMsg);
    return true;
  });

  readonly loadInfo = untilAnswered(async () => {
    const { businessNo, businessType, flowId } = this.task;
    this.info = await UnderwritingManagementService.queryUnderwriterInfo(
      UnderwritingInfoReq.with({ businessNo, businessType, flowId, logNo: this.logNo }),
    );
    this.redraw();
    if (this.info?.abstractInfoDto) return true;
    if (this.info) Alert(this.info.rtnCode === '0000' ? '服务异常!' : this.info.rtnMsg);
    return null;
  });

  private readonly loadDangers = untilAnswered(async () => {
    const { businessNo, businessType } = this.task;
    const request = ReinsuranceTrialReq.with({ type: businessType, dangerno: 1 });
    const isProposal = businessType === 'T';
    if (this.usesNewReinsurance) {
      const key = isProposal ? 'proposalno' : businessType === 'C' ? 'policyno' : 'endorseno';
      request[key] = businessNo;
      const reply = await UnderwritingManagementService.queryRiskInformation_new(request);
      const policies = reply?.policyRspResultListVo?.data ?? [];
      const endorsements = reply?.endorseRspResultListVo?.data ?? [];
      this.dangers = [...policies, ...endorsements].map(({ dangerBaseInfo }) => dangerBaseInfo);
    } else {
      // There is always one, if only an empty one.
      this.dangers = [null];
      request[isProposal ? 'proposalno' : 'endorseno'] = businessNo;
      request.queryType = isProposal ? '1' : '2';
      this.dangers = [await UnderwritingManagementService.queryRiskInformation(request)];
    }
    return true;
  });

  private readonly loadSelfPaid = untilAnswered(async () => {
    const { businessNo } = this.task;
    this.selfPaid = await UnderwritingManagementService.queryUnderwriterPeriumInfo(
      businessNo ?? '',
    );
    this.redraw();
    return true;
  });
}

/** A switch that can't be read is on. */
const isOn = (codetype: string, codecode: string) =>
  QueryProductService.queryPrpdCode({ codetype, codecode }).catch(() => true);
