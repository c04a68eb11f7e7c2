import { useScreenState } from '@/provider/screen_state';
import { TabPages } from '@/widgets/controls/tab_pages';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import css from './download_page.module.css';
import { DownloadPageState } from './download_page_state';
import { DownloadItem } from './widgets/download_item';

/** The map packages on their way to the phone, and those that are there. */
export default function DownloadPage() {
  const state = useScreenState(DownloadPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="下载管理" />
      <TabPages
        titles={['下载中', '下载完成']}
        selected={state.tab}
        onSelected={state.select}
        draw={(tab) => (
          <div className={css.list}>
            {tab === 0 ? (
              <DownloadItem type={0} tasks={state.tasksOf(0)} onRefresh={state.init} />
            ) : (
              <DownloadItem type={1} tasks={state.tasksOf(1)} onDelete={state.init} />
            )}
          </div>
        )}
      />
    </div>
  );
}
