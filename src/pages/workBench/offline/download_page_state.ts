import { ScreenState } from '@/provider/screen_state';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import type { DownloadTask } from '@/services/workbench/offline/download_task';

export class DownloadPageState extends ScreenState {
  tab = 0;
  private tasks: DownloadTask[] = [];

  override initState(): void {
    this.init();
  }

  /** A finished or deleted package changes its tab. */
  init = async (): Promise<void> => {
    this.tasks = await DownloadManager.allTasks();
    this.setState();
  };

  /** 0 for what is being downloaded, 1 for what is finished. */
  tasksOf(download: number): DownloadTask[] {
    return this.tasks.filter(({ town }) => town.download === download);
  }

  select = (tab: number): void => {
    this.tab = tab;
    this.setState();
  };
}
