import { CommonTools } from '@/controller/event/common_tools';
import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import {
  AutoVerifyReqDto,
  QuickClaimEntries,
  SaveQuickClaimReqDto,
} from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { interceptBack } from '@/platform/back_button';
import type { Unread } from '@/services/api/report_failure';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { Alert } from '@/utils/alert';
import { NumUtil } from '@/utils/num_util';
import { oneAtATime } from '@/utils/one_at_a_time';
import { userAgrees } from '@/widgets/base/answer_to';
import { EditorState } from '@/widgets/editors/editor_state';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { isToBeDone, loadQuickClaim } from './load_quick_claim';
import { photosOfClaim } from './photos_of_claim';
import type { QuickClaimEditor } from './steps/quick_claim_editor';
import { updateClaim } from './steps/update_claim';

export const steps = ['查勘信息', '出险信息', '支付信息', '理算报告'];

const done = '该案件已提交或已放弃，不能编辑';

/** What a save does: "0" keeps the claim for later, "1" submits it. */
type SubmitType = '0' | '1';

export class QuickClaimsDetailPageState extends EditorState<
  QuickClaimEditor,
  SaveQuickClaimReqDto
> {
  readonly canEdit = this.route.map.canEdit !== false;
  step = 0;
  /** Whether others have submitted it, or given it up. */
  private isDone = false;
  private readonly task = QuickClaimQueryRespDto.fromJson(this.route.map);
  private readonly run = oneAtATime();
  protected readonly entries = new UnsavedEntries(
    QuickClaimEntries,
    'quickClaim',
    this.task.registno,
  );

  get editor() {
    return this.answer;
  }

  /** Why it can't be opened. */
  get failure(): string {
    if (!this.hasFailed) return '';
    return this.isDone ? done : '快赔信息加载失败';
  }

  override initState(): void {
    // A back press too many would lose what was entered: only the arrow at the top closes it.
    const releaseBack = interceptBack(() => {});
    this.route.closed.then(releaseBack);
    super.initState();
  }

  protected formOf({ quickClaim }: QuickClaimEditor) {
    return this.canEdit ? quickClaim : null;
  }

  protected async read(unread?: Unread): Promise<QuickClaimEditor | null> {
    const [editor, isOpen] = await Promise.all([
      loadQuickClaim(this.task, this.canEdit, unread),
      !this.canEdit || isToBeDone(this.task),
    ]);
    this.isDone = isOpen === false;
    if (this.isDone) CommonTools.refreshStream.add(true);
    if (this.isDone && this.answer) Alert(done);
    return isOpen ? editor : null;
  }

  goTo = (step: number): void => {
    if (!(step in steps)) return;
    this.step = step;
    this.setState();
  };

  /** The numbers above lead on only where nothing has to be filled in first. */
  tapStep = (step: number): void => {
    if (!this.canEdit) this.goTo(step);
  };

  /** Leads on, and saves from the last step. */
  next = () =>
    this.run(async () => {
      if (!(await this.editor!.step!.check())) return;
      if (this.step < steps.length - 1) this.goTo(this.step + 1);
      else if (await this.sendPhotos()) await this.save('1');
    });

  /** Whether no photo waits on the phone any more: nobody can send those of a submitted claim. */
  private async sendPhotos(): Promise<boolean> {
    const photos = photosOfClaim({ registno: this.task.registno ?? '', canEdit: true });
    await photos.loadPhone();
    const { length: count } = photos.upload.photos;
    if (count === 0) return true;
    const question = `还有${count}张影像资料未上传，需消耗流量，是否上传并提交？`;
    if (!(await userAgrees(question))) return false;
    await underOverlay(async () => {
      await photos.load();
      await photos.send(true);
    });
    const isSent = photos.upload.photos.length === 0;
    if (!isSent) Alert('影像资料上传失败!');
    return isSent;
  }

  saveDraft = () => this.run(() => this.save('0'));

  openImages = () =>
    RouterUtil.navigateWithMap('/quick_claims_image/', {
      businessno: this.task.registno,
      enableEdit: this.canEdit,
    });

  private async save(submitType: SubmitType): Promise<void> {
    const { quickClaim } = this.editor!;
    updateClaim(this.editor!);
    const isSubmitted = await this.isSubmitted();
    if (isSubmitted && this.entries.hasNews) {
      // It is offered again should the claim be returned.
      Alert('该案件已提交，之后修改的内容未保存');
      return RouterUtil.popRefreshPage();
    }
    if (isSubmitted) await this.entries.forget();
    else {
      quickClaim.submitType = submitType;
      const send = () => underOverlay(() => this.send(submitType));
      if (!(await this.entries.save(send))) return;
    }
    if (submitType === '0' && !isSubmitted) {
      Alert('暂存成功');
      RouterUtil.pop();
    } else {
      Alert('保存成功');
      RouterUtil.popRefreshPage();
    }
  }

  /** Whether an earlier attempt has submitted the claim without an answer. */
  private async isSubmitted(): Promise<boolean> {
    const wasSubmission = this.entries.unanswered()?.submitType === '1';
    return wasSubmission && (await underOverlay(() => isToBeDone(this.task))) === false;
  }

  /**
   * Saves the claim and moves it on in the workflow. After a message: false when it was refused, null
   * when the gateway may have it.
   */
  private async send(submitType: SubmitType): Promise<boolean | null> {
    const { quickClaim, policy, report } = this.editor!;
    const { policyno } = this.task;
    const registno = this.task.registno || null;
    const { usercode, username } = await AuthService.getUserInfo();
    const request = SaveQuickClaimReqDto.with({
      ...quickClaim,
      operatorCode: usercode,
      operatorName: username,
      registno,
    });
    const isSaved = await QuickClaimService.saveQuickClaim(request);
    if (!isSaved) return isSaved;
    await QuickClaimService.forgetFailReason(policyno ?? '', registno ?? '');
    const amount = quickClaim.prplQuickPaymentSummaryDto?.thisTimeAmount ?? null;
    const { classcode, comcode, policytype, riskcode } = policy;
    const isMoved = await QuickClaimService.saveQuickClaimWorkFlow({
      nodestaus: submitType === '0' ? TaskStatus.underWay : TaskStatus.done,
      businessno: registno,
      operatorcode: usercode,
      operatorname: username,
      autoVerifyReqDto: AutoVerifyReqDto.with({
        businessno: registno,
        casetype: report.casetype,
        classcode,
        comcode,
        operatorcode: usercode,
        operatorname: username,
        policytype,
        riskcode,
        singlepaid: amount ?? 0,
        sumpaid: amount === null ? '0' : NumUtil.decimalText(amount),
      }),
    });
    return isMoved || null;
  }
}
