import { RouterUtil } from '@/controller/router/router_util';
import { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import type { Operation } from '@/model/workbench/claimTasks/task_codes';
import { ScreenState } from '@/provider/screen_state';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { assign } from '@/utils/assign';
import { oneAtATime } from '@/utils/one_at_a_time';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { RecordFields } from '@/widgets/pickers/record_fields';
import { readTotals } from '../widgets/claim_totals';
import { estimateOf } from './registration';

export class FilingCaseResultPageState extends ScreenState {
  readonly canEdit = this.route.map.canEdit === true;
  readonly form = new OVKFormState(this.canEdit);
  /** Null until it has come from the gateway. */
  claim: PrplclaimDto | null = null;
  hasFailed = false;
  readonly fields = new RecordFields(
    () => this.claim!,
    () => this.setState(),
  );
  private readonly oneAtATime = oneAtATime();
  private readonly entries = new UnsavedEntries('claim', this.saved.prplclaimDto?.registno);

  override initState(): void {
    if (this.canEdit) this.load();
    else this.claim = PrplclaimDto.fromJson(this.route.map.claimDto);
    this.setState();
  }

  override dispose(): void {
    this.entries.close();
  }

  /** What the editor has saved, read anew for each use. */
  private get saved(): SaveClaimReqDto {
    return SaveClaimReqDto.fromJson(this.route.map);
  }

  load = () =>
    this.oneAtATime(async () => {
      this.hasFailed = false;
      this.setState();
      try {
        const { saved } = this;
        const claim = await FilingCaseService.queryByClaimNo(saved.prplclaimDto?.registno ?? '');
        if (!claim?.claimno) return;
        claim.sumclaim = estimateOf(saved.prplclaimlossDtoList ?? []);
        readTotals(claim, saved.prplvirturlitemDtoList ?? []);
        await this.entries.open(claim, PrplclaimDto);
        this.claim = claim;
      } finally {
        this.hasFailed = !this.claim;
        this.setState();
      }
    });

  save = (operateType: Operation) =>
    this.oneAtATime(async () => {
      const request = assign(this.saved, { prplclaimDto: this.claim, operateType });
      const claimno = await this.entries.save(() => FilingCaseService.saveClaimInfo(request));
      if (claimno) RouterUtil.popToPage('/filing_case/', true);
    });
}
