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
import { propose, remember, sourceOf } from '@/utils/filled_in';
import { oneAtATime } from '@/utils/one_at_a_time';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { keyOf, move } from '@/widgets/editors/kept_entries';
import { UnsavedEntries } from '@/widgets/editors/unsaved_entries';
import { photographCard } from '../customer/photograph_card';
import { recordNow, takeArrived } from './arrived_record';
import { isNextApplicant, mayBeOther, namesOf, startNext } from './next_applicant';
import { TemporaryFormState } from './temporary_form_state';

const nameAward = (record: TemporarySaveReq) =>
  fillName(record, 'awardfill', 'awardfillname', DataDictionaryType.awardfill);

/**
 * New records that were left wait on the phone to be offered: one as `temporary`, and behind it one as
 * `temporaryNew`, which moves up as soon as there is room.
 */
const moveUp = async () => move(await keyOf('temporaryNew'), await keyOf('temporary'));

export class TemporaryAddState extends ScreenState {
  readonly isOffline = this.route.map.isOffline === true;
  readonly canEdit = this.isOffline || this.route.map.edit !== false;
  readonly record = TemporarySaveReq.fromJson(this.route.map);
  readonly form = new TemporaryFormState(this.record, () => this.redraw(), {
    type: this.isOffline ? CacheType.offline : CacheType.online,
    takesCoverage: true,
  });
  private readonly run = oneAtATime();
  private entries = new UnsavedEntries(
    TemporarySaveReq,
    this.isOffline ? 'temporaryOffline' : 'temporary',
    this.record.reservationNo,
  );

  private get isNew(): boolean {
    return !this.record.reservationNo;
  }

  override async initState(): Promise<void> {
    const { record } = this;
    if (this.isNew && !this.isOffline) await WorkArea.fillIn(record);
    await nameAward(record);
    const isStored = !this.isNew && !this.isOffline;
    const readAgain = async () => {
      const now = await recordNow(record.reservationNo!);
      if (now) await nameAward(now);
      return now;
    };
    await moveUp();
    if (this.canEdit) await this.entries.open(record, isStored ? readAgain : undefined);
    this.redraw();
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
    const { name, idCardNumber } = (await photographCard()) ?? {};
    if (name) this.record.appliname = name;
    if (idCardNumber) this.record.identifynumber = idCardNumber;
    this.redraw();
  };

  /** Whoever is entered after another applicant begins without the certificate and phone of that one. */
  private redraw(): void {
    const { record } = this;
    const noted = (name: string) => sourceOf(record, name) as string | null;
    const former = { appliname: noted('appliname'), identifynumber: noted('identifynumber') };
    if (this.isNew && (record.appliname !== former.appliname || mayBeOther(former, record))) {
      propose(record, { identifynumber: '' });
      propose(record, { mobile: '' });
    }
    this.setState();
  }

  confirm = (): Promise<void> =>
    this.run(async () => {
      if (!this.canEdit) return this.viewPlots();
      if (!this.form.check()) return;
      const { record, entries } = this;
      const sent = entries.unanswered(record) as TemporarySaveReq | null;
      const before = sent ?? (this.isNew ? null : entries.stored);
      const isNext = before !== null && (await isNextApplicant(before, record));
      if (isNext) await this.beginNext(before, sent !== null);
      else if (isNext === false) await (this.isOffline ? this.keep() : this.save());
    });

  private async viewPlots(): Promise<void> {
    const { checkUserAndBlockRegional } = await AuthService.getUserInfo();
    const isLimited = this.route.map.limitFlag !== false;
    await openPlots(this.record, {
      type: '1',
      checkUserAndBlockRegional: checkUserAndBlockRegional === true && isLimited,
    });
  }

  /** The next applicant gets a new record, which the user completes before it is saved. */
  private async beginNext(before: TemporarySaveReq, mayHaveArrived: boolean): Promise<void> {
    const { record } = this;
    await this.entries.forget();
    await moveUp();
    startNext(record);
    await this.follow(this.isOffline ? 'temporaryOffline' : 'temporaryNew');
    this.entries.noteEntered();
    this.redraw();
    const [first, second] = namesOf(before, record);
    if (mayHaveArrived) Alert(`请在列表中核对“${first}”的暂存单是否已保存`);
    Alert(`将为“${second}”另存暂存单，请填写联系电话，并核对其他信息`);
  }

  /** Keeps the record on the phone, and goes on to its plots and photos. */
  private async keep(): Promise<void> {
    const { record } = this;
    const known = await OfflineProposals.read(record.reservationNo ?? '');
    if (known?.submitFlag === 1) return void Alert('数据已上传，请前往暂存单管理中查看');
    // One that was deleted since isn't the same any more.
    if (!known) record.reservationNo = null;
    const isKept = await (known ? OfflineProposals.change(record) : OfflineProposals.add(record));
    if (!isKept) return void Alert('暂存单创建失败');
    await this.entries.forget();
    // What is corrected from now on is offered where the record is changed.
    await this.follow('offline');
    await RouterUtil.navigateWithMap('/offline_info/', record.toJsonForOfflineInfo());
    const isDone = this.route.arguments.result;
    this.route.arguments.result = '';
    if (!isDone) return;
    // The user goes on with another record, which starts with what this one has. That is kept already.
    await this.entries.forget();
    const { appliname, identifynumber, mobile } = record;
    remember(record, { appliname, identifynumber, mobile });
    record.reservationNo = null;
    await this.follow('temporaryOffline');
  }

  /** Keeps what is entered from now on as the record's own, which has another number by now, or none. */
  private async follow(form: string): Promise<void> {
    this.entries.close();
    this.entries = new UnsavedEntries(TemporarySaveReq, form, this.record.reservationNo);
    await this.entries.open(this.record);
  }

  private async save(): Promise<void> {
    const { record, entries } = this;
    const sent = this.isNew && entries.unanswered(record);
    if (sent && !(await takeArrived(record, sent as TemporarySaveReq))) return;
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
