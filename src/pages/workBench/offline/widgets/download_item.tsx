// The map packages of one tab of the download manager, county by county.
import { useEffect } from 'react';
import { underOverlay } from '@/controller/event/loading_event';
import { useNotifier } from '@/provider/screen_state';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import type { DownloadTask } from '@/services/workbench/offline/download_task';
import { WYXStyles } from '@/theme/wyx_styles';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import css from './download_item.module.css';

interface Props {
  /** 0 lists what is being downloaded, 1 what is finished. */
  type: 0 | 1;
  tasks: DownloadTask[];
  /** One of the packages was finished. */
  onRefresh?: () => void;
  /** The package of a file id was deleted. */
  onDelete?: (fileid: string) => void;
}

export function DownloadItem({ type, tasks, onRefresh, onDelete }: Props) {
  if (tasks.length === 0) return <ProductSearchNoContentPage message="暂无数据" />;
  const counties = new Set(tasks.map(({ town }) => town.pacName));
  return [...counties].map((county) => (
    <section key={county} className={css.county}>
      <ImageTitleWidget title={county} />
      <ul>
        {tasks
          .filter(({ town }) => town.pacName === county)
          .map((task) =>
            type === 0 ? (
              <Running key={task.town.fileid} task={task} onRefresh={onRefresh} />
            ) : (
              <Finished key={task.town.fileid} task={task} onDelete={onDelete} />
            ),
          )}
      </ul>
    </section>
  ));
}

function Running({ task, onRefresh }: { task: DownloadTask; onRefresh?: () => void }) {
  const { town, received, status } = useNotifier(task);
  useEffect(
    () =>
      task.addListener(() => {
        if (task.town.download === 1) onRefresh?.();
      }),
    [task, onRefresh],
  );
  const percentage = ((received * 100) / (town.filesize || 1)).toFixed(2);
  return (
    <li className={css.row}>
      <Name text={town.name} bytes={town.filesize} />
      <span>{percentage === '100.00' ? '解压中' : `${percentage}%`}</span>
      {status === 1 ? (
        <button type="button" className={WYXStyles.s14_cFF31D493} onClick={() => task.stop()}>
          下载中
          <img src="/images/workbench/icon_stop.svg" alt="暂停" />
        </button>
      ) : (
        <button
          type="button"
          className={WYXStyles.s14_cFFFF6363}
          onClick={() => task.startDownload()}
        >
          {'  暂停'}
          <img src="/images/workbench/icon_download.svg" alt="继续" />
        </button>
      )}
    </li>
  );
}

function Finished({ task, onDelete }: { task: DownloadTask; onDelete?: (id: string) => void }) {
  const { town } = task;
  const remove = async () => {
    try {
      await underOverlay(() => DownloadManager.deleteTask(task));
      onDelete?.(town.fileid!);
    } catch (error) {
      LogUtil.get().debug(`${error}`);
      Alert('删除失败，请重试');
    }
  };
  return (
    <li className={css.row}>
      <Name text={town.name} bytes={town.decodesize} />
      <button
        type="button"
        onClick={() => ShowDialogPage.showCommonDialog('是否删除该地图切片？', remove)}
      >
        <img src="/images/workbench/icon_delete.svg" alt="删除" />
      </button>
    </li>
  );
}

const Name = ({ text, bytes }: { text: string | null; bytes: number | null }) => (
  <p className={WYXStyles.s14_cFF333333}>
    {text}
    <small>{` (${((bytes ?? 0) / 1024 / 1024).toFixed(1)}M)`}</small>
  </p>
);
