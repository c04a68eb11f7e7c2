import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import {
  AutoVerifyReqDto,
  SaveQuickClaimReqDto,
} from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import { interceptBack } from '@/platform/back_button';
import { ScreenState } from '@/provider/screen_state';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { Alert } from '@/utils/alert';
import { NumUtil } from '@/utils/num_util';
import { oneAtATime } from '@/utils/one_at_a_time';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { updateCalculation } from '../widgets/calculation';
import { loadQuickClaim } from './load_quick_claim';
import type { QuickClaimEditor } from './steps/quick_claim_editor';
import { updateClaim } from './steps/update_claim';

export const steps = ['查勘信息', '出险信息', '支付信息', '理算报告'];

/** What a save does: "0" keeps the claim for later, "1" submits it. */
type SubmitType = '0' | '1';

export class QuickClaimsDetailPageState extends ScreenState {
  readonly canEdit = this.route.map.canEdit !== false;
  /** Null until everything has loaded. */
  editor: QuickClaimEditor | null = null;
  hasFailed = false;
  step = 0;
  private readonly task = QuickClaimQueryRespDto.fromJson(this.route.map);
  private readonly run = oneAtATime();
  private readonly entries = new UnsavedEntries('quickClaim', this.task.registno);

  override initState(): void {
    // A back press too many would lose what was entered: only the arrow at the top closes it.
    const releaseBack = interceptBack(() => {});
    this.route.closed.then(releaseBack);
    this.load();
  }

  override dispose(): void {
    this.entries.close();
  }

  load = () =>
    this.run(async () => {
      this.hasFailed = false;
      this.setState();
      try {
        const editor = await loadQuickClaim(this.task, this.canEdit);
        if (editor && this.canEdit) {
          await this.entries.open(editor.quickClaim, SaveQuickClaimReqDto);
        }
        this.editor = editor;
      } finally {
        this.hasFailed = !this.editor;
        this.setState();
      }
    });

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
      else await this.save('1');
    });

  saveDraft = () => this.run(() => this.save('0'));

  openImages = () =>
    RouterUtil.navigateWithMap('/quick_claims_image/', {
      businessno: this.task.registno,
      enableEdit: this.canEdit,
    });

  private async save(submitType: SubmitType): Promise<void> {
    updateClaim(this.editor!);
    updateCalculation(this.editor!.quickClaim);
    if (!(await this.entries.save(() => underOverlay(() => this.send(submitType))))) return;
    if (submitType === '0') {
      Alert('暂存成功');
      RouterUtil.pop();
    } else {
      Alert('保存成功');
      RouterUtil.popRefreshPage();
    }
  }

  /** Saves the claim and moves it on in the workflow; false, after a message, when either fails. */
  private async send(submitType: SubmitType): Promise<boolean> {
    const { quickClaim, policy, report } = this.editor!;
    const { policyno } = this.task;
    const registno = this.task.registno || null;
    const { usercode, username } = await AuthService.getUserInfo();
    const request = SaveQuickClaimReqDto.with({
      ...quickClaim,
      operatorCode: usercode,
      operatorName: username,
      submitType,
      registno,
    });
    if (!(await QuickClaimService.saveQuickClaim(request))) return false;
    await QuickClaimService.forgetFailReason(policyno ?? '', registno ?? '');
    const amount = quickClaim.prplQuickPaymentSummaryDto?.thisTimeAmount ?? null;
    const { classcode, comcode, policytype, riskcode } = policy;
    return QuickClaimService.saveQuickClaimWorkFlow({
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
  }
}
