import { eventBus, NetWorkChangeEvent } from '@/controller/event/event_declaration';
import { underOverlay } from '@/controller/event/loading_event';
import { RouterUtil } from '@/controller/router/router_util';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { Connectivity } from '@/platform/network';
import { ScreenState } from '@/provider/screen_state';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { Alert } from '@/utils/alert';
import { oneAtATime } from '@/utils/one_at_a_time';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { nameAmong } from '../policyTasks/temporary/next_applicant';
import { proposalUpload } from './proposal_upload';

export interface OfflineDataProps {
  /** What is known of the network; it counts as none until the offline workbench says more. */
  network?: Connectivity;
}

const isSubmitted = ({ submitFlag }: TemporarySaveReq) => submitFlag === 1;

export class OfflineDataPageState extends ScreenState<OfflineDataProps> {
  private all: TemporarySaveReq[] = [];
  /** 0 for all, 1 for the submitted ones, 2 for the others. */
  filter = 0;
  network = this.props.network ?? Connectivity.none;
  private readonly run = oneAtATime();
  private stopListening: (() => void)[] = [];

  override initState(): void {
    this.getLocalData();
    this.stopListening = [
      eventBus.on(NetWorkChangeEvent, ({ network }) => {
        this.network = network;
        this.setState();
      }),
      // Each outcome changes a record.
      proposalUpload.addListener(() => this.getLocalData()),
    ];
  }

  override dispose(): void {
    for (const stop of this.stopListening) stop();
  }

  private async getLocalData(): Promise<void> {
    this.all = await OfflineProposals.list();
    this.setState();
  }

  get isOnline(): boolean {
    return this.network !== Connectivity.none;
  }

  get unsubmitted(): TemporarySaveReq[] {
    return this.all.filter((record) => !isSubmitted(record));
  }

  /** What each filter lets through, in their order. */
  get filtered(): { name: string; records: TemporarySaveReq[] }[] {
    return [
      { name: '全部', records: this.all },
      { name: '已提交', records: this.all.filter(isSubmitted) },
      { name: '未提交', records: this.unsubmitted },
    ];
  }

  nameOf = (record: TemporarySaveReq) => nameAmong(record, this.all);

  select(filter: number): void {
    this.filter = filter;
    this.setState();
  }

  async open({ reservationNo }: TemporarySaveReq, enableEdit: boolean): Promise<void> {
    // What is typed now would not be sent.
    if (enableEdit && proposalUpload.isSending(reservationNo)) {
      return void Alert('正在上传，请稍后操作！');
    }
    const text = JSON.stringify({ reservationNo, enableEdit });
    if (await RouterUtil.navigateWithParameter('/offline_detail/', text)) this.getLocalData();
  }

  delete({ appliname, proposalno, reservationNo }: TemporarySaveReq): void {
    const question = `是否删除该暂存单？\n\n${appliname ?? ''}（${proposalno}）`;
    ShowDialogPage.showCommonDialog(question, async () => {
      const isGone = await underOverlay(() => OfflineProposals.delete(reservationNo ?? ''));
      Alert(isGone ? '删除成功' : '删除失败');
      this.getLocalData();
    });
  }

  submit(record: TemporarySaveReq): Promise<void> {
    // A second tap would show the number twice.
    return this.run(async () => {
      const number = await underOverlay(() => proposalUpload.submit(record, { showLoading: true }));
      if (number !== null) ShowDialogPage.showCopyDialog(`暂存单号 ${number}`, number);
    });
  }

  /** Starts a run over everything that isn't submitted, or stops it. */
  upload = (start: boolean): void => {
    if (start) proposalUpload.start(this.unsubmitted);
    else proposalUpload.stop();
  };
}
