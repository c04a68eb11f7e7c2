import { DatabaseManager } from '@/controller/db/database_manager';
import { underOverlay } from '@/controller/event/loading_event';
import type { Town } from '@/model/workbench/town';
import { ScreenState } from '@/provider/screen_state';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import { DownloadTask } from '@/services/workbench/offline/download_task';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { hasPackage } from '@/services/workbench/offline/package_paths';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';

export interface DownloadDialogProps {
  countyCode: string;
  /** The county's name with those of its city and province. */
  title: string;
  close: () => void;
}

export class DownloadDialogState extends ScreenState<DownloadDialogProps> {
  towns: Town[] = [];
  /** In the order of the taps. */
  selected: Town[] = [];
  private finished = new Set<unknown>();
  hasFailed = false;

  override initState(): void {
    this.queryDownloadList();
  }

  queryDownloadList = async (): Promise<void> => {
    const { countyCode, title, close } = this.props;
    try {
      this.towns = await OfflineService.getTownList(countyCode, title);
      // The user has been told why.
      if (this.towns.length === 0) return close();
      const sql = 'select fileid from layer where pac like ? and download = 1';
      const rows = await DatabaseManager.query(sql, [`${countyCode}%`]);
      this.finished = new Set(rows.map(({ fileid }) => fileid));
      this.hasFailed = false;
    } catch {
      this.hasFailed = true;
    }
    this.setState();
  };

  isDownloaded = ({ fileid }: Town): boolean => this.finished.has(fileid);

  toggle(town: Town): void {
    if (this.isDownloaded(town)) return;
    if (!hasPackage(town)) return void Alert('该地区暂无地图切片');
    this.selected = this.selected.includes(town)
      ? this.selected.filter((other) => other !== town)
      : [...this.selected, town];
    this.setState();
  }

  /** Starts the downloads, which go on without the dialog. */
  async confirm(): Promise<void> {
    if (this.selected.length > 0) await underOverlay(() => this.download(this.selected));
    this.props.close();
  }

  private async download(towns: Town[]): Promise<void> {
    // The map does without the outline of the county.
    await OfflineService.downloadLayer(towns[0]!.pac!.slice(0, 6)).catch((error) =>
      LogUtil.get().info(error),
    );
    const tasks = towns.map((town) => new DownloadTask(town));
    await DownloadManager.addTasks(tasks);
    await DownloadManager.startTasks(tasks);
    Alert('正在下载中,请前往下载中心查看');
  }
}
