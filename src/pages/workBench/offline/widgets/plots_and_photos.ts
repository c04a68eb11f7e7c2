import { DatabaseManager } from '@/controller/db/database_manager';
import type { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { openPlots } from '@/services/workbench/open_plots';
import { Alert } from '@/utils/alert';
import { ChangeNotifier } from '@/utils/change_notifier';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { proposalUpload } from '../proposal_upload';

/** Types whose photos come from elsewhere. */
const fixedTypes = ['35', '34', '27'];

/** What is collected for an offline proposal besides its record; all of it stays on the phone. */
export class PlotsAndPhotos extends ChangeNotifier {
  plotCount = 0;
  readonly photos: CasePhotos;

  constructor(
    private readonly reservationNo: string,
    isEditable = true,
  ) {
    super();
    this.photos = new CasePhotos({
      number: reservationNo,
      canEdit: ({ codeCode }) => isEditable && !fixedTypes.includes(codeCode ?? ''),
    });
  }

  load(): void {
    this.photos.load();
    this.countPlots();
  }

  /** Lets the user draw plots; the map may bring photos back too. */
  async openMap(record: TemporarySaveReq): Promise<void> {
    // It may have been uploaded since its screen was opened.
    const stored = await OfflineProposals.read(this.reservationNo);
    if (stored?.submitFlag === 1) return void Alert('数据已上传，请前往暂存单管理中查看');
    if (proposalUpload.isSending(this.reservationNo)) return void Alert('正在上传，请稍后操作！');
    await openPlots(record, { offline: true });
    await Promise.all([this.countPlots(), this.photos.loadPhone()]);
  }

  private async countPlots(): Promise<void> {
    const sql = 'select code from bisPlot where beforePolicyNum = ?';
    this.plotCount = (await DatabaseManager.query(sql, [this.reservationNo])).length;
    this.notifyListeners();
  }
}
