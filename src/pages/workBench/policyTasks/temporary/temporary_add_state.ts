import { CacheType } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { interceptBack } from '@/platform/back_button';
import { ScreenState } from '@/provider/screen_state';
import { DataDictionaryType } from '@/services/common/data_dictionary_type';
import { fillName } from '@/services/common/fill_name';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { WorkArea } from '@/services/workbench/offline/work_area';
import { openPlots } from '@/services/workbench/open_plots';
import { Alert } from '@/utils/alert';
import { forgetSources, propose } from '@/utils/filled_in';
import { oneAtATime } from '@/utils/one_at_a_time';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { UnsavedEntries } from '@/widgets/base/unsaved_entries';
import { photographCard } from '../customer/photograph_card';
import { recordNow, takeArrived } from './arrived_record';
import { isNextApplicant } from './next_applicant';
import { TemporaryFormState } from './temporary_form_state';

const nameAward = (record: TemporarySaveReq) =>
  fillName(record, 'awardfill', 'awardfillname', DataDictionaryType.awardfill);

export class TemporaryAddState extends ScreenState {
  readonly isOffline = this.route.map.isOffline === true;
  readonly canEdit = this.isOffline || this.route.map.edit !== false;
  readonly record = TemporarySaveReq.fromJson(this.route.map);
  readonly form = new TemporaryFormState(this.record, () => this.setState(), {
    type: this.isOffline ? CacheType.offline : CacheType.online,
    takesCoverage: true,
  });
  private readonly run = oneAtATime();
  private entries = new UnsavedEntries(
    TemporarySaveReq,
    this.isOffline ? 'temporaryOffline' : 'temporary',
    this.record.reservationNo,
    this.isNew && !this.isOffline ? 'temporaryNew' : undefined,
  );

  private get isNew(): boolean {
    return !this.record.reservationNo;
  }

  override async initState(): Promise<void> {
    const { record } = this;
    if (this.isNew && !this.isOffline) await WorkArea.fillIn(record);
    await nameAward(record);
    if (!this.isNew) this.form.noteApplicant();
    const isStored = !this.isNew && !this.isOffline;
    const readAgain = async () => {
      const now = await recordNow(record.reservationNo!);
      if (now) await nameAward(now);
      return now;
    };
    const { mobile } = record;
    if (this.canEdit) await this.entries.open(record, isStored ? readAgain : undefined);
    // What a colleague has corrected meanwhile is the stored applicant's, whoever was entered since.
    if (record.mobile === mobile) propose(record, { mobile });
    this.setState();
  }

  override dispose(): void {
    this.entries.close();
  }

  get title(): string {
    if (this.isOffline) return '投保信息';
    if (!this.canEdit) return '查看暂存单';
    return this.isNew ? '新增暂存单' : '编辑暂存单';
  }

  get buttonText(): string {
    if (this.isOffline) return '下一步';
    return this.canEdit ? '暂存' : '绘制地块';
  }

  scan = async (): Promise<void> => {
    const card = await photographCard();
    if (card) this.form.takeCard(card.name, card.idCardNumber);
  };

  confirm = (): Promise<void> =>
    this.run(async () => {
      if (!this.canEdit) await this.viewPlots();
      else if (this.form.check()) await (this.isOffline ? this.keep() : this.save());
    });

  private async viewPlots(): Promise<void> {
    const { checkUserAndBlockRegional } = await AuthService.getUserInfo();
    const isLimited = this.route.map.limitFlag !== false;
    await openPlots(this.record, {
      type: '1',
      checkUserAndBlockRegional: checkUserAndBlockRegional === true && isLimited,
    });
  }

  /** Keeps the record on the phone, and goes on to its plots and photos. */
  private async keep(): Promise<void> {
    const { record } = this;
    let known = await OfflineProposals.read(record.reservationNo ?? '');
    if (known?.submitFlag === 1) return void Alert('数据已上传，请前往暂存单管理中查看');
    if (known && (known.appliname !== record.appliname || this.form.mayBeOther)) {
      const isNext = await isNextApplicant(known, record);
      if (isNext === null) return;
      if (isNext) {
        known = null;
        const isIncomplete = this.form.leaveApplicant();
        await this.leaveRecord('temporaryOffline');
        if (isIncomplete) {
          this.setState();
          return void Alert('请填写新投保人的证件号码和联系电话');
        }
      }
    }
    const { usercode } = await AuthService.getUserInfo();
    // One that was deleted since isn't the same any more.
    if (!known) record.reservationNo = `T${Date.now()}${usercode}`;
    const isKept = await (known ? OfflineProposals.change(record) : OfflineProposals.add(record));
    if (!isKept) return void Alert('暂存单创建失败');
    this.form.noteApplicant();
    await this.entries.forget();
    // What is corrected from now on is offered where the record is changed.
    await this.follow('offline', record.reservationNo);
    await RouterUtil.navigateWithMap('/offline_info/', record.toJsonForOfflineInfo());
    const isDone = this.route.arguments.result;
    this.route.arguments.result = '';
    if (!isDone) return;
    // The user goes on with another record, which starts with what this one has.
    record.reservationNo = null;
    await this.follow('temporaryOffline', null);
  }

  private async follow(form: string, number: string | null): Promise<void> {
    this.entries.close();
    this.entries = new UnsavedEntries(TemporarySaveReq, form, number);
    await this.entries.open(this.record);
  }

  /** The applicant before keeps the record, and the next one gets another. */
  private async startAnother(): Promise<void> {
    this.form.leaveApplicant();
    forgetSources(this.record);
    // A new record that was left is offered first, and this one after it.
    await this.leaveRecord('temporaryNew');
    this.setState();
    Alert('将为新投保人另存暂存单，请核对联系电话等信息');
  }

  /** Goes on with what was entered as a new record. */
  private async leaveRecord(form: string): Promise<void> {
    await this.entries.forget();
    await this.follow(form, null);
    // Only now: this is what differs from the form as it was opened.
    this.record.reservationNo = null;
    this.entries.noteEntered();
  }

  private async save(): Promise<void> {
    const { record, entries } = this;
    const sent = entries.unanswered(record);
    const mayBeThere = sent && !record.reservationNo;
    if (mayBeThere) {
      if (!(await takeArrived(record, sent as TemporarySaveReq))) return;
      // Somebody else may have been entered since.
      if (!this.isNew) this.form.noteApplicant(sent as TemporarySaveReq);
    }
    if (!this.isNew && this.form.mayBeOther) {
      const isNext = await isNextApplicant(this.form.applicant, record);
      if (isNext === null) return;
      if (isNext) return this.startAnother();
      this.form.noteApplicant();
    }
    const { isAgent, comCode } = await AuthService.getUserInfo();
    const request = TemporarySaveReq.with({
      ...record,
      sumquantity: record.sumquantity ?? 0,
      identifynumber: record.identifynumber ?? '',
      mobile: record.mobile ?? '',
      xieBaoFlag: isAgent ? '1' : '0',
      comcode: comCode,
    });
    const number = await entries.save(() => TemporaryService.save(request));
    if (!number) return;
    record.reservationNo = number;
    WorkArea.takeFrom(record);
    const close = () => RouterUtil.popRefresh();
    const isAnswered = ShowDialogPage.alert(
      `暂存成功\n\n暂存单号:${number}`,
      () => openPlots(record, { type: '1' }).finally(close),
      { title: '暂存结果', leftTitle: '确定', rightTitle: '绘制地块', cancelCallback: close },
    );
    // Only its buttons close it.
    isAnswered.then(interceptBack(() => {}));
  }
}
