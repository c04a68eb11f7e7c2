// What the wizard of a quick claim and its four steps know of each other.
//
// A step is a component that takes `StepProps`, with a state on `QuickClaimStepState`. It is made anew
// each time that it is shown, after everything has loaded, and writes straight into the record that
// every save sends whole.
import type { CheckResp } from '@/model/workbench/claimTasks/check_resp';
import type { QueryTheLatestCmainDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_res_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import type { QuickClaimQueryRespDto } from '@/model/workbench/claimTasks/quick_claim/quick_claim_list';
import type { SaveQuickClaimReqDto } from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import type { PrplregistDto } from '@/model/workbench/claimTasks/regist_detail_info_resp';
import { ScreenState } from '@/provider/screen_state';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';

/** What is being settled; it lives as long as the wizard. */
export interface QuickClaimEditor {
  readonly canEdit: boolean;
  /** The claim in the work list. */
  readonly task: QuickClaimQueryRespDto;
  /** Lists and parts that nobody has filled in yet may be null. */
  readonly quickClaim: SaveQuickClaimReqDto;
  /** As it stands now; an empty record, as the next two, when the gateway refused it. */
  readonly policy: QueryTheLatestCmainDto;
  readonly report: PrplregistDto;
  /** What an ordinary survey has found so far. */
  readonly survey: CheckResp;
  /** Whom the policy insures; null until the second step knows it. */
  persons: QueryToClaimDto[] | null;
  /** The step on the screen. */
  step: QuickClaimStepState | null;
}

export interface StepProps {
  editor: QuickClaimEditor;
}

/** Begins with `useScreenState(SomeStepState, editor)`. */
export abstract class QuickClaimStepState extends ScreenState<QuickClaimEditor> {
  /** For the `OVKForm` around the step. Its rows only show their values where `canEdit` is false. */
  readonly form = new OVKFormState(this.canEdit);

  get canEdit(): boolean {
    return this.props.canEdit;
  }

  get task() {
    return this.props.task;
  }

  get quickClaim() {
    return this.props.quickClaim;
  }

  /**
   * Whether "下一步" and "保存" may go on; the user has been told otherwise. Brings the record up to
   * date with what follows from the step. Never runs for "暂存", nor when nothing can be edited.
   */
  check(): boolean | Promise<boolean> {
    return true;
  }

  override attach(): () => void {
    this.props.step = this;
    return super.attach();
  }
}
