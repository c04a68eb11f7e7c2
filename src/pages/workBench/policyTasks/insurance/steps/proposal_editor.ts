// What the proposal editor and its six steps know of each other.
//
// A step is a component that takes `StepProps`, and a state on `StepState`. It is made anew each time
// that it is shown, after everything has loaded, and writes straight into the proposal.
import { anything, JsonRecord, listOf, recordOf, truth } from '@/model/json_record';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { TengageSaveReqDto } from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import type { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';
import { ScreenState } from '@/provider/screen_state';
import { inOrder } from '@/services/workbench/policyTasks/household_rows';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { Alert } from '@/utils/alert';
import { takeAsAnswered, takeAsProposed } from '@/utils/filled_in';
import { StringExt } from '@/utils/string_ext';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { loadHouseholds } from '../load_proposal';
import { personsOf } from '../proposal_persons';
import { shownOf } from '../shown_proposal';
import { takeAsCounted } from './household_quantities';
import { shortRate, subsidies } from './looked_up';
import { followHouseholds } from './update_persons';

/** What is being edited; it lives as long as the editor. */
export class ProposalEditor {
  /** Whether it began as a new proposal, a renewal or a copy. */
  firstEdit: Pick<PrpTmain, 'edittype' | 'edittypename'> | null = null;
  /** The special agreements as they were first shown, which "重置" brings back. */
  readonly firstAgreements: TengageSaveReqDto[] = [];
  /** Whether the gateway is known to have the proposal. */
  isStored: boolean;
  /** Whether a number for plots and photos was asked for, and no answer came. */
  isReserving = false;
  /** The step on the screen. */
  step: StepState | null = null;

  constructor(
    /** It has a main and an agricultural record. */
    readonly proposal: ProposalSaveReq,
    /** One list for all steps, which add and remove in it. */
    readonly households: CustomerListRespDto[],
    /** Draws the editor with its present step. */
    readonly setState = () => {},
  ) {
    this.isStored = proposal.doType === '2';
    if (proposal.canEdit === false) return;
    // What these hide is the office's until another one is chosen.
    const { repolicyflag, arguesolution } = proposal.tmainQueryDetailRespDto!;
    takeAsProposed(proposal.tmainQueryDetailRespDto!, { repolicyflag, arguesolution });
    followHouseholds(this);
    for (const person of personsOf(proposal)) PersonService.renewAge(person);
    takeAsAnswered(proposal.coverages, shortRate(proposal.tmainQueryDetailRespDto!));
    takeAsAnswered([proposal], subsidies);
    takeAsCounted(this);
  }

  /** After a save the gateway knows them by their present numbers, and has what they insure. */
  async takeStoredHouseholds(): Promise<void> {
    const { proposal, households } = this;
    const main = proposal.tmainQueryDetailRespDto!;
    const stored = await loadHouseholds(main.proposalno!).catch(() => null);
    if (!stored?.length) return;
    households.splice(0, households.length, ...stored);
    followHouseholds(this);
    proposal.householdChanged = false;
    main.counted = null;
    takeAsCounted(this);
  }
}

/** What of it is kept until it is saved. What isn't sent is read-only. */
export class ProposalEntries extends JsonRecord({
  proposal: recordOf(() => ProposalSaveReq),
  households: listOf(() => CustomerListRespDto),
  /** The coverages as they are chosen in the guide; null once the editor has the proposal. */
  chosenKinds: listOf(() => PrpTitemkindMain).readOnly(),
  firstAgreements: listOf(() => TengageSaveReqDto).readOnly(),
  isReserving: truth.readOnly(),
  firstEdit: anything.readOnly(),
}) {
  /** Whom it is for, and what it insures. */
  get subject(): string {
    const people = (this.households ?? []).map(
      ({ identifyNumber, customerName }) => [identifyNumber, customerName] as const,
    );
    const risk = this.proposal?.tmainQueryDetailRespDto?.riskCodeName;
    return [StringExt.firstOfHouseholds([...new Map(people).values()]), risk]
      .filter(Boolean)
      .join('\n');
  }

  /**
   * What the gateway has of it. It tells of each household once who it is, and not what else the farmer
   * register knows.
   */
  override toJson() {
    const households = inOrder(this.households ?? []).map(
      (household) => [household.identifyNumber, household.toJsonOf(storedFields)] as const,
    );
    return {
      ...super.toJson(),
      proposal: this.proposal && shownOf(this.proposal).toJson(),
      households: [...new Map(households).values()],
    };
  }
}

const storedFields = [
  'customerName',
  'identifyType',
  'identifyNumber',
  'phoneNumber',
  'accountNum',
  'openBank',
] as const;

export interface StepProps {
  editor: ProposalEditor;
}

/** Begins with `useScreenState(SomeStepState, editor)`. */
export abstract class StepState extends ScreenState<ProposalEditor> {
  /** For the `OVKForm` around the step. Its rows only show their values where `canEdit` is false. */
  readonly form = new OVKFormState(this.canEdit);

  get proposal() {
    return this.props.proposal;
  }

  get main() {
    return this.proposal.tmainQueryDetailRespDto!;
  }

  get households() {
    return this.props.households;
  }

  get canEdit(): boolean {
    return this.proposal.canEdit !== false;
  }

  /** The fields of a part of the proposal, for its rows on this step. */
  fieldsOf<R extends object>(record: R): RecordFields<R> {
    return new RecordFields(
      () => record,
      () => this.setState(),
    );
  }

  /**
   * Whether "下一步" and "保存" may go on; the user has been told otherwise. Never asked when the
   * proposal can't be edited, nor for a draft.
   */
  check(): boolean | Promise<boolean> {
    const isValid = this.form.validate();
    if (!isValid) Alert(this.form.firstError);
    return isValid;
  }

  /** Draws the whole editor: a change may open or close steps. */
  override setState(): void {
    super.setState();
    this.props.setState();
  }

  override attach(): () => void {
    this.props.step = this;
    return super.attach();
  }
}
