import { RouterUtil } from '@/controller/router/router_util';
import { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import type { Operation } from '@/model/workbench/claimTasks/task_codes';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { assign } from '@/utils/assign';
import { NumUtil } from '@/utils/num_util';
import { oneAtATime } from '@/utils/one_at_a_time';
import { EditorState } from '@/widgets/base/editor_state';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { readTotals } from '../widgets/claim_totals';

export class FilingCaseResultPageState extends EditorState<PrplclaimDto> {
  readonly canEdit = this.route.map.canEdit === true;
  readonly form = new OVKFormState(this.canEdit);
  readonly fields = new RecordFields(
    () => this.claim!,
    () => this.setState(),
  );
  protected readonly parts = PrplclaimDto;
  protected readonly entries = new UnsavedEntries('claim', this.saved.prplclaimDto?.registno);
  private readonly oneAtATime = oneAtATime();

  get claim() {
    return this.answer;
  }

  /** What the editor has saved, read anew for each use. */
  private get saved(): SaveClaimReqDto {
    return SaveClaimReqDto.fromJson(this.route.map);
  }

  protected formOf(claim: PrplclaimDto) {
    return this.canEdit ? claim : null;
  }

  protected async read(): Promise<PrplclaimDto | null> {
    if (!this.canEdit) return PrplclaimDto.fromJson<PrplclaimDto>(this.route.map.claimDto);
    const { saved } = this;
    const claim = await FilingCaseService.queryByClaimNo(saved.prplclaimDto?.registno ?? '');
    if (!claim?.claimno) return null;
    const estimates = saved.prplclaimlossDtoList ?? [];
    claim.sumclaim = NumUtil.sum(estimates.map(({ sumclaim }) => sumclaim));
    readTotals(claim, saved.prplvirturlitemDtoList ?? []);
    return claim;
  }

  save = (operateType: Operation) =>
    this.oneAtATime(async () => {
      const request = assign(this.saved, { prplclaimDto: this.claim, operateType });
      const claimno = await this.entries.save(() => FilingCaseService.saveClaimInfo(request));
      if (claimno) RouterUtil.popToPage('/filing_case/', true);
    });
}
