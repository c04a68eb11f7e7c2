import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { ChipDto } from '@/model/common/chip_dto';
import { JsonRecord, text } from '@/model/json_record';
import type { UnderwriterLevelList } from '@/model/workbench/policyTasks/query_underwriter_level';
import type { AbstractInfoDto } from '@/model/workbench/policyTasks/underwriting_info_resp';
import { Content, UnderwritingListReq } from '@/model/workbench/policyTasks/underwriting_list_resp';
import {
  RiskAssessInfoDtoList,
  UnderwritingTreatmentReq,
} from '@/model/workbench/policyTasks/underwriting_treatment_req';
import { ScreenState } from '@/provider/screen_state';
import { UnderwritingManagementService } from '@/services/workbench/policyTasks/underwriting_management_service';
import { Alert } from '@/utils/alert';
import { handleException } from '@/utils/handle_exception';
import { oneAtATime } from '@/utils/one_at_a_time';
import { answerTo } from '@/widgets/base/answer_to';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { showLack } from '@/widgets/controls/show_lack';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { CupertinoPick, OVKCupertinoPick } from '@/widgets/pickers/cupertino_pick';
import { openProposalImages, UploadImagUIType } from './open_proposal_images';
import { UnderwritingFacts } from './underwriting_facts';
import { openUnderwritingMap } from './underwriting_map';

const phrases = [
  '同意承保',
  '拒绝承保',
  '请补充一下材料后重新提交',
  '请调整以下承保条件后重新提交',
  '超过本级权限，提交上级审核',
].map((phrase) => ChipDto.of(phrase, phrase));

/** How the gateway knows a decision. */
interface Decision {
  dealType: string;
  flowStatus: string;
}

class OpinionEntries extends JsonRecord({ phrase: text, opinion: text }) {}

export class UnderWritingDetailPageState extends ScreenState {
  /** The row of the list that opened the screen. */
  readonly task = Content.fromJson(this.route.map);
  readonly facts = new UnderwritingFacts(this.task, () => this.setState());
  phrase = '';
  opinion = '';
  /** The level that was chosen last. */
  private nodeNo = '';
  private readonly oneAtATime = oneAtATime();
  private readonly entries = new UnsavedEntries(
    OpinionEntries,
    `underwriting${this.task.flowId}_${this.task.logNo}`,
  );

  override async initState(): Promise<void> {
    if (this.isDecidable) {
      this.entries.open(this).then(() => this.setState());
    }
    await this.facts.readSwitches();
    // Nobody claims a task that he has left.
    if (!this.mounted) return;
    this.queryRelatedTransactionRisk().catch(handleException);
    this.facts.load();
  }

  override dispose(): void {
    this.entries.close();
  }

  /** Whether the user may decide the task. */
  get isDecidable(): boolean {
    const { status, underwritingTaskSign } = this.task;
    return status === '1' || (status === '2' && underwritingTaskSign === '1');
  }

  private async queryRelatedTransactionRisk(): Promise<void> {
    const { businessNo } = this.task;
    const warning = await UnderwritingManagementService.queryRelatedTransactionRisk(
      businessNo ?? '',
    );
    if (warning && this.mounted) {
      ShowDialogPage.showCommonDialog(warning, () => {}, { showOnlyConfirm: true });
    }
  }

  viewInsuranceInfo = () =>
    this.withSummary(({ businessno }) =>
      RouterUtil.navigateWithMap('/proposalDetail/', {
        proposalno: businessno ?? '',
        canEdit: false,
      }),
    );

  viewImageData = () =>
    this.withSummary(({ businessno }) =>
      openProposalImages({
        proposalno: businessno ?? '',
        canEdit: false,
        mode: UploadImagUIType.view,
      }),
    );

  viewLandInfo = () => this.withSummary(({ businessno }) => openUnderwritingMap(businessno ?? ''));

  /** The summary has the number of the proposal, which that of an endorsement isn't. */
  private async withSummary(open: (summary: AbstractInfoDto) => Promise<unknown>): Promise<void> {
    const { facts, task } = this;
    if (task.businessNo && (await facts.loadInfo())) await open(facts.info!.abstractInfoDto!);
  }

  chooseApprovalPhrases(): void {
    const choose = ({ chipName }: ChipDto) => {
      this.phrase = chipName ?? '';
      this.opinion = this.phrase;
      this.setState();
    };
    OVKCupertinoPick.dropSingleSelect(choose, phrases, { initCode: this.phrase });
  }

  approvalPass = () =>
    this.decide(async () => {
      if (!(await this.facts.load())) return;
      this.nodeNo = '12';
      const { spcflag, selfpremium } = this.facts.selfPaid!;
      const question =
        spcflag === '2' ? selfPaidQuestion(selfpremium ?? 0) : questionOf('确认审核通过');
      await this.submitIf(question, { dealType: 'submitpass', flowStatus: '3' });
    });

  submitSuperior = () =>
    this.handOn('提交上级', '2', { dealType: 'SubmitSuperior', flowStatus: '2' });

  issueModification = () =>
    this.handOn('下发修改', '1', { dealType: 'SubmitJunior', flowStatus: '1' });

  giveUpTheTask = () =>
    this.decide(async () => {
      this.nodeNo = '2';
      await this.submitIf(questionOf('确认放弃任务'), { dealType: 'undo', flowStatus: '3' });
    });

  private handOn(name: string, direction: '1' | '2', decision: Decision): Promise<void> {
    return this.decide(async () => {
      if (!(await this.facts.load())) return;
      const level = await this.chooseLevel(direction);
      if (!level?.nodeNo) return;
      this.nodeNo = level.nodeNo;
      await this.submitIf(questionOf(`${name}：${level.nodeName ?? ''}`), decision);
    });
  }

  /** One decision at a time, and none without an opinion. */
  private async decide(work: () => Promise<void>): Promise<void> {
    if (this.opinion === '') return showLack('请签署审批意见', '审批信息');
    await this.oneAtATime(async () => {
      const isInDoubt = this.entries.unanswered() !== null;
      if (isInDoubt && !(await underOverlay(() => this.isUndecided()))) return;
      await this.facts.readSwitches();
      await work();
    });
  }

  /** Whether the task still waits for a decision. If it doesn't, the user gets back to the list. */
  private async isUndecided(): Promise<boolean> {
    const { businessNo, logNo } = this.task;
    const reply = await UnderwritingManagementService.queryUnderwriterManagementList(
      UnderwritingListReq.with({
        businessNo,
        businessType: '',
        comCode: '',
        insuredName: '',
        pageNo: 0,
        pageSize: 10,
        riskCategory: '',
        riskCode: '',
        sortSign: 'desc',
        status: '2',
        subFlag: '0',
        submitBeginDate: '',
        submitEndDate: '',
      }),
    );
    if (reply?.content?.some((task) => task.logNo === logNo)) return true;
    if (reply) await this.leave('任务已处理');
    return false;
  }

  private async chooseLevel(direction: '1' | '2'): Promise<UnderwriterLevelList | undefined> {
    const { businessNo, flowId } = this.task;
    let level: UnderwriterLevelList | undefined;
    await CupertinoPick.dropIncludeSubordinatesSingleSelect(
      (chosen) => {
        level = chosen;
      },
      { businessNo, flowId, logNo: this.facts.logNo, nodeNo: this.nodeNo, direction },
    );
    return level;
  }

  private async submitIf(question: Question, decision: Decision): Promise<void> {
    if (await answerTo(question)) await this.underwritingTreatmentSubmit(decision);
  }

  private async underwritingTreatmentSubmit(decision: Decision): Promise<void> {
    const { businessNo, businessType, flowId } = this.task;
    const { usercode, comCode } = await AuthService.getUserInfo();
    const request = UnderwritingTreatmentReq.with({
      ...decision,
      businessNo,
      businessType,
      flowId,
      logNo: this.facts.logNo,
      handleText: this.opinion,
      nodeNo: '',
      selectNodeNo: this.nodeNo,
      reinsFlag: '0',
      riskAssessInfoDtoList: this.facts.dangers.map((unit) =>
        RiskAssessInfoDtoList.with({
          dangerUnitAddress: unit?.addressName ?? '',
          dangerUnitDes: unit?.dangerDesc ?? '',
          riskCategory: unit?.riskClass ?? '',
          riskCategoryName: unit?.riskClassDesc ?? '',
        }),
      ),
      ...(this.facts.usesNewSubmission && { usercode, loginComCode: comCode }),
    });
    const { usesNewSubmission } = this.facts;
    const reply = await this.entries.save(() =>
      UnderwritingManagementService.submitUnderwriterTreatment(request, usesNewSubmission),
    );
    if (!reply) return;
    if (reply.rtnCode !== '0000') return void Alert(reply.rtnMsg);
    await this.leave('提交成功');
  }

  /** Nothing is left to decide. */
  private async leave(message: string): Promise<void> {
    await this.entries.forget();
    Alert(message);
    RouterUtil.popRefreshPage();
  }
}

type Question = (confirm: () => void) => Promise<void>;

const questionOf =
  (text: string): Question =>
  (confirm) =>
    ShowDialogPage.alert(`${text}\n`, confirm, { title: '是否继续?' });

const selfPaidQuestion =
  (premium: number): Question =>
  (confirm) =>
    ShowDialogPage.showCommonDialog(
      `当前投保单含自缴保费：${premium}元\n该单为自缴保费代收、统收等特殊情况，请谨慎审核（提交）。`,
      confirm,
    );
