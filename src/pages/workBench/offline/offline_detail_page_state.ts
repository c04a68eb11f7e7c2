import { CacheType } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { ScreenState } from '@/provider/screen_state';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { Alert } from '@/utils/alert';
import { safeStr } from '@/utils/json_analytic';
import { oneAtATime } from '@/utils/one_at_a_time';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { isNextApplicant, namesOf, startNext } from '../policyTasks/temporary/next_applicant';
import { TemporaryFormState } from '../policyTasks/temporary/temporary_form_state';
import { PlotsAndPhotos } from './widgets/plots_and_photos';

export class OfflineDetailPageState extends ScreenState {
  private readonly reservationNo = safeStr(this.route.map.reservationNo);
  readonly canEdit = this.route.map.enableEdit !== false;
  readonly collected = new PlotsAndPhotos(this.reservationNo, this.canEdit);
  /** Null until the proposal has been read. */
  form: TemporaryFormState | null = null;
  /** Whether there is no such proposal on the phone. */
  isMissing = false;
  private readonly run = oneAtATime();
  private readonly entries = new UnsavedEntries(TemporarySaveReq, 'offline', this.reservationNo);

  override initState(): void {
    this.collected.load();
    this.load();
  }

  override dispose(): void {
    this.entries.close();
  }

  private async load(): Promise<void> {
    const record = await OfflineProposals.read(this.reservationNo);
    this.isMissing = !record;
    if (!record) return this.setState();
    // The phone keeps the class as a code only.
    record.classname = record.classcode === '31' ? '种植险' : '养植险';
    if (this.canEdit) await this.entries.open(record);
    // Earlier releases have left entries that lack it.
    record.reservationNo = this.reservationNo;
    this.form = new TemporaryFormState(record, () => this.setState(), { type: CacheType.offline });
    this.form.loadNames();
    this.setState();
  }

  save = (): Promise<void> =>
    this.run(async () => {
      const { form, entries } = this;
      if (!form!.check()) return;
      const { record } = form!;
      const isNext = await isNextApplicant(entries.stored, record);
      if (isNext === null) return;
      const isSaved = await (isNext
        ? this.addNext(record)
        : entries.save(() => OfflineProposals.change(record)));
      if (!isSaved) return void Alert('保存失败');
      if (!isNext) Alert('保存成功');
      RouterUtil.popRefresh();
    });

  /** The applicant before keeps the proposal, with all plots and photos that were made from here. */
  private async addNext(record: TemporarySaveReq): Promise<boolean> {
    const next = startNext(TemporarySaveReq.with({ ...record }));
    if (!(await OfflineProposals.add(next))) return false;
    const [first, second] = namesOf(this.entries.stored, next);
    await this.entries.forget();
    Alert(`已为“${second}”另存，请补充联系电话。地块和照片仍是“${first}”的`);
    return true;
  }
}
