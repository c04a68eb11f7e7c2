import { RouterUtil } from '@/controller/router/router_util';
import { ClaimSwflogDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { type Operation, TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import type { Unread } from '@/services/api/report_failure';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { assign } from '@/utils/assign';
import { oneAtATime } from '@/utils/one_at_a_time';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { EditorState } from '@/widgets/editors/editor_state';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { readTotals, updateTotals } from '../money/claim_totals';
import { estimateOf, loadFiled } from './registration';

/** A claim, and what the gateway has beside it: the editor has saved that, and it goes out once more. */
class WholeClaim extends PrplclaimDto {
  lines: object | null = null;
}

/** Compared as a whole, since a save replaces all of it. */
class ClaimEntries extends WholeClaim {
  override toJson(): Record<string, unknown> {
    return { ...super.toJson(), lines: this.lines };
  }
}

export class FilingCaseResultPageState extends EditorState<WholeClaim> {
  readonly canEdit = this.route.map.canEdit === true;
  readonly form = new OVKFormState(this.canEdit);
  readonly fields = new RecordFields(
    () => this.claim!,
    () => this.setState(),
  );
  protected readonly entries = new UnsavedEntries(
    ClaimEntries,
    'claim',
    this.saved.prplclaimDto?.registno,
  );
  private readonly oneAtATime = oneAtATime();

  get claim() {
    return this.answer;
  }

  /** What the editor has saved, read anew for each use. */
  private get saved(): SaveClaimReqDto {
    return SaveClaimReqDto.fromJson(this.route.map);
  }

  protected formOf(claim: WholeClaim) {
    return this.canEdit ? claim : null;
  }

  protected async read(unread?: Unread): Promise<WholeClaim | null> {
    const { map } = this.route;
    if (!this.canEdit) return WholeClaim.fromJson<WholeClaim>(map.claimDto);
    const { saved } = this;
    const task = ClaimSwflogDto.with({
      registno: saved.prplclaimDto?.registno ?? '',
      claimno: String(map.claimno ?? ''),
      nodetype: String(map.nodetype ?? ''),
      nodestatus: TaskStatus.underWay,
    });
    const { claim: stored, isComplete, ...lines } = await loadFiled(task, unread);
    if (!stored?.claimno || !isComplete) return null;
    const claim = WholeClaim.with({ ...stored, lines });
    readTotals(claim, saved.prplvirturlitemDtoList ?? []);
    this.update(claim);
    return claim;
  }

  /** The editor may have saved other lines since the claim was left. */
  protected override async keepEntries(claim: WholeClaim): Promise<void> {
    await super.keepEntries(claim);
    if (this.canEdit) this.update(claim);
  }

  private update(claim: WholeClaim): void {
    const { prplclaimlossDtoList: losses, prplvirturlitemDtoList: households } = this.saved;
    claim.sumclaim = estimateOf(losses ?? []);
    updateTotals(claim, households ?? []);
  }

  save = (operateType: Operation) =>
    this.oneAtATime(async () => {
      const request = assign(this.saved, { prplclaimDto: this.claim, operateType });
      const claimno = await this.entries.save(() => FilingCaseService.saveClaimInfo(request));
      if (claimno) RouterUtil.popToPage('/filing_case/', true);
    });
}
