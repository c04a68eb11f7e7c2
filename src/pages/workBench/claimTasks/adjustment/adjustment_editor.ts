// What the five steps of a loss adjustment know of each other.
//
// A step is a component that takes `StepProps`. It draws an `AdjustmentStep` around a state on
// `AdjustmentStepState`, and writes straight into the record that every save sends whole. It opens over
// the step before, which stays as it is beneath it, and is made anew each time.
import { type ComponentType, createElement } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { ChipDto } from '@/model/common/chip_dto';
import { JsonRecord, recordOf } from '@/model/json_record';
import {
  AdjustmentBasicRespDto,
  SaveAdjustBasicReqDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import type { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { Operation } from '@/model/workbench/claimTasks/task_codes';
import { ScreenState } from '@/provider/screen_state';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { oneAtATime } from '@/utils/one_at_a_time';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import type { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { sendAdjustment } from './send_adjustment';
import { updateAdjustment } from './update_adjustment';

/** What is being adjusted. Everything has loaded, or the case is only looked at. */
export interface AdjustmentEditor {
  readonly canEdit: boolean;
  /**
   * The case as the user changes it, also the date of the damage in the fourth step. `updateAdjustment`
   * brings it into the record, whose own part is made anew each time.
   */
  readonly facts: AdjustmentBasicRespDto;
  /** Its lists and parts are all there, but for `prpllossDtoList` where a case has no sheet yet. */
  readonly adjustment: SaveAdjustmentReqDto;
  /** Whom the policy insures. */
  readonly persons: QueryToClaimDto[];
  /** The unit in which the losses are counted. */
  readonly unit: ChipDto;
  /** Whether the gateway has more imported households than the record. */
  readonly hasMoreHouseholds: boolean;
  /** Keeps what is entered until it is saved. */
  readonly entries: UnsavedEntries<AdjustmentEntries>;
}

/** What the user can change of it. */
export class AdjustmentEntries extends JsonRecord({
  facts: recordOf(() => AdjustmentBasicRespDto).readOnly(),
  adjustment: recordOf(() => SaveAdjustmentReqDto),
}) {
  /** The gateway gets what it stores of the facts, which the record has only from the next save on. */
  override toJson(): Record<string, unknown> {
    const facts = this.facts && SaveAdjustBasicReqDto.ofFacts(this.facts).toJson();
    return { ...super.toJson(), facts };
  }
}

export interface StepProps {
  editor: AdjustmentEditor;
}

/** Begins with `useScreenState(SomeStepState, editor)`. */
export abstract class AdjustmentStepState extends ScreenState<AdjustmentEditor> {
  /** For the rows of the step, which only show their values where `canEdit` is false. */
  readonly form = new OVKFormState(this.canEdit);
  /** Leaves out a tap while another one is still being worked on. */
  protected readonly oneAtATime = oneAtATime();

  get adjustment() {
    return this.props.adjustment;
  }

  get canEdit(): boolean {
    return this.props.canEdit;
  }

  /**
   * Runs before "暂存" and before the next step opens, also for a viewer. False, after a message, when
   * something is missing.
   */
  check(_isDraft?: boolean): boolean | Promise<boolean> {
    return true;
  }

  goOn = (Step: ComponentType<StepProps>) =>
    this.oneAtATime(async () => {
      if (!(await this.check())) return;
      updateAdjustment(this.props);
      const view = () => createElement(Step, { editor: this.props });
      // Ends when the user has come back.
      await RouterUtil.push(new ScreenRoute('', view));
      this.setState();
    });

  saveDraft = () =>
    this.oneAtATime(async () => {
      if (await this.check(true)) await this.save(Operation.draft);
    });

  /** Opens another screen of the case. */
  look = (open: (editor: AdjustmentEditor) => Promise<unknown>) =>
    this.oneAtATime(() => open(this.props));

  /** Sends everything. Then it is back to the tasks. */
  protected async save(operateType: Operation): Promise<void> {
    if (!(await this.send(operateType))) return;
    Alert(operateType === Operation.draft ? '暂存成功' : '提交成功');
    RouterUtil.popToPage('/adjustment_list/', true);
  }

  /** Tells whether it was accepted. */
  protected async send(operateType: Operation): Promise<boolean> {
    updateAdjustment(this.props);
    const { adjustment, entries } = this.props;
    // Before it is noted: what is sent otherwise would pass for somebody else's change.
    adjustment.resetHouseholdExcelFlag();
    const isSaved = await entries.save(() => {
      // As it was noted: names may still arrive.
      const { adjustment: request } = entries.unanswered()!;
      const { adjustment: stored } = entries.stored;
      return sendAdjustment(assign(request!, { operateType }), stored!);
    });
    return isSaved === true;
  }
}
