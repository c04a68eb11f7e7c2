import { areaName } from '@/model/common/administration_model';
import { useNotifier, useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { BatchBar, BatchButton, PhotosGrid } from '@/widgets/photos/case_photos_widget';
import css from './offline_info_page.module.css';
import { OfflineInfoPageState } from './offline_info_page_state';
import { PlotSection } from './widgets/plot_section';

/** The plots and photos of a proposal that was just entered offline. */
export default function OfflineInfoPage() {
  const state = useScreenState(OfflineInfoPageState);
  const { record, collected } = state;
  const { isBatch } = useNotifier(collected.photos);
  return (
    <div className="page">
      <WYXAppBarWidget title="投保信息" action={<BatchButton photos={collected.photos} />} />
      <main className={css.content}>
        <section className={css.record}>
          <CommonLabel.common title="投保行政区划" value={areaName(record)} />
          <CommonLabel.common title="险种" value={record.riskname} />
          <CommonLabel.common title="投保人" value={record.appliname} bottomLine={false} />
        </section>
        <PlotSection collected={collected} record={record} />
        <PhotosGrid photos={collected.photos} />
      </main>
      <BatchBar photos={collected.photos} moveText="批量修改类型" />
      {!isBatch && (
        <BottomBar>
          <PrimaryButton text="完成" onPressed={() => state.finish()} />
        </BottomBar>
      )}
    </div>
  );
}
