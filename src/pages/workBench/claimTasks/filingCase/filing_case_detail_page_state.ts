import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { ClaimSwflogDto } from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { HouseholdinfoDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import { PrplclaimlossDto } from '@/model/workbench/claimTasks/filingcase/query_claim_loss_list_res_dto';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { TaskStatus } from '@/model/workbench/claimTasks/task_codes';
import type { Unread } from '@/services/api/report_failure';
import { FilingCaseService } from '@/services/workbench/claimTasks/filing_case_service';
import { Alert } from '@/utils/alert';
import { assign } from '@/utils/assign';
import { oneAtATime } from '@/utils/one_at_a_time';
import { OVKFormState } from '@/widgets/controls/ovk_form_state';
import { showLack } from '@/widgets/controls/show_lack';
import { EditorState } from '@/widgets/editors/editor_state';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { readTotals } from '../money/claim_totals';
import { askToDelete, freeNumber, hasRoom } from '../widgets/claim_lines';
import {
  loadRegistration,
  mayDiffer,
  type Registration,
  RegistrationEntries,
  requestOf,
  updateRegistration,
} from './registration';

export class FilingCaseDetailPageState extends EditorState<Registration> {
  readonly task = ClaimSwflogDto.fromJson(this.route.map);
  readonly canEdit = this.route.map.canEdit === true;
  readonly form = new OVKFormState(this.canEdit);
  protected readonly entries = new UnsavedEntries(
    RegistrationEntries,
    'registration',
    this.task.registno,
  );
  private readonly oneAtATime = oneAtATime();

  get registration() {
    return this.answer;
  }

  protected formOf(registration: Registration) {
    return this.canEdit ? registration : null;
  }

  /** To change it, all of it must be there. */
  protected async read(unread?: Unread): Promise<Registration | null> {
    // A colleague may have begun since it was opened.
    const nodestatus = this.answer ? TaskStatus.underWay : this.task.nodestatus;
    const { claimno } = this.answer?.claim ?? this.task;
    const task = ClaimSwflogDto.with({ ...this.task, nodestatus, claimno });
    const loaded = await loadRegistration(task, this.canEdit ? unread : undefined);
    if (this.canEdit) {
      readTotals(loaded.claim, loaded.households);
      updateRegistration(loaded);
    }
    return loaded.isComplete || !this.canEdit ? loaded : null;
  }

  protected override takeOver({ claim }: Registration): void {
    // One that isn't stored yet has what was worked out here.
    if (claim.claimno) assign(this.registration!.claim, claim);
  }

  /** Asks again whom the policy insures, where that wasn't told. */
  loadPersons = async (): Promise<void> => {
    const insured = await FilingCaseService.queryToClaim(this.task.policyno ?? '');
    const { persons } = this.registration!;
    persons.splice(0, persons.length, ...(insured.queryToClaimList ?? []));
    this.setState();
  };

  addHousehold = (position: number): void => {
    const { households } = this.registration!;
    if (!this.checkHouseholds() || !hasRoom(households)) return;
    const serialno = freeNumber(households, households.length + 1);
    this.insert(households, position, HouseholdinfoDto.with({ serialno }));
  };

  addLoss = (position: number): void => {
    const { losses, policy } = this.registration!;
    if (!this.checkLosses()) return;
    this.insert(losses, position, PrplclaimlossDto.with({ currency: policy.currency ?? '' }));
    this.numberLosses();
  };

  /** So they stay in this order, whether or not the gateway numbers them itself. */
  private numberLosses(): void {
    for (const [place, line] of this.registration!.losses.entries()) line.serialno = place + 1;
  }

  setRemark = (text: string): void => {
    this.registration!.remark = text;
  };

  private insert<Line>(lines: Line[], position: number, line: Line): void {
    lines.splice(position + 1, 0, line);
    this.setState();
  }

  deleteHousehold = (position: number): void =>
    askToDelete(this.registration!.households, position, () => this.setState());

  deleteLoss = (position: number): void =>
    askToDelete(this.registration!.losses, position, () => {
      this.numberLosses();
      this.setState();
    });

  private checkHouseholds(): boolean {
    const { riskcode } = this.task;
    return areComplete(this.registration!.households, (line, n) => line.checkRequired(riskcode, n));
  }

  private checkLosses(): boolean {
    return areComplete(this.registration!.losses, (line, n) => line.checkRequired(n));
  }

  /** Saves, and goes back to the tasks. */
  saveDraft = () =>
    this.oneAtATime(async () => {
      if (await this.save()) RouterUtil.popRefreshPage();
    });

  /** Saves, and goes on to the summary. */
  file = () =>
    this.oneAtATime(async () => {
      const saved = await this.save(true);
      if (!saved) return;
      // The task has a claim now, and must not be opened again as one without.
      CommonTools.refreshStream.add(true);
      const { request, claimno } = saved;
      await this.openSummary(request, { claimno }, true);
    });

  /** What was saved, and its number; null, after a message, when it wasn't. */
  private async save(isFiled = false) {
    if (!this.checkHouseholds() || !this.checkLosses()) return null;
    if (isFiled && !(await mayDiffer(this.registration!))) return null;
    let request = new SaveClaimReqDto();
    const claimno = await this.entries.save(async () => {
      updateRegistration(this.registration!);
      request = await requestOf(this.task, this.registration!);
      return FilingCaseService.saveClaimInfo(request);
    });
    return claimno ? { request, claimno } : null;
  }

  viewSummary = () =>
    this.oneAtATime(async () => {
      const request = await requestOf(this.task, this.registration!);
      await this.openSummary(request, { claimDto: request.prplclaimDto });
    });

  private openSummary(request: SaveClaimReqDto, more: object = {}, replace = false) {
    const { nodetype } = this.task;
    const map = { ...request.toJson(), nodetype, canEdit: this.canEdit, ...more };
    return RouterUtil.navigateWithMap('/filing_case_result/', map, { replace });
  }
}

/** Tells the user what each line still lacks. */
function areComplete<Line>(lines: Line[], check: (line: Line, n: number) => string): boolean {
  const [first, ...others] = lines.map((line, index) => check(line, index + 1)).filter(Boolean);
  if (first) showLack(first);
  for (const message of others) Alert(message);
  return !first;
}
