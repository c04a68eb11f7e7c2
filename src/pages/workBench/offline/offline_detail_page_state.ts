import { CacheType } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { ScreenState } from '@/provider/screen_state';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { Alert } from '@/utils/alert';
import { safeStr } from '@/utils/json_analytic';
import { oneAtATime } from '@/utils/one_at_a_time';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { type Applicant, isNextApplicant } from '../policyTasks/temporary/next_applicant';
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
  /** For whom it was kept. */
  private applicant: Applicant = new TemporarySaveReq();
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
    if (record) {
      // The phone keeps the class as a code only.
      record.classname = record.classcode === '31' ? '种植险' : '养植险';
      const redraw = () => this.setState();
      const form = new TemporaryFormState(record, redraw, { type: CacheType.offline });
      this.applicant = { ...record };
      form.noteApplicant();
      if (this.canEdit) await this.entries.open(record);
      this.form = form;
      form.loadNames();
    }
    this.setState();
  }

  /** Plots and photos stay with the farmer for whom they were made. */
  private async isOther(form: TemporaryFormState): Promise<boolean> {
    const { applicant } = this;
    if (!form.mayBeOther) return false;
    const isNext = await isNextApplicant(applicant, form.record);
    if (isNext) Alert(`地块和照片是“${applicant.appliname}”的，请为另一位投保人新录投保信息`);
    return isNext !== false;
  }

  save = (): Promise<void> =>
    this.run(async () => {
      if (!this.form!.check()) return;
      if (await this.isOther(this.form!)) return;
      const { record } = this.form!;
      const isSaved = await this.entries.save(() => OfflineProposals.change(record));
      Alert(isSaved ? '保存成功' : '保存失败');
      if (isSaved) RouterUtil.popRefresh();
    });
}
