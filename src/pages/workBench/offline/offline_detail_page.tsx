import { RouterUtil } from '@/controller/router/router_util';
import { useNotifier, useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { BatchBar, BatchButton, PhotosGrid } from '@/widgets/photos/case_photos_widget';
import { TemporaryForm } from '../policyTasks/temporary/temporary_form';
import css from '../policyTasks/temporary/temporary_form.module.css';
import { OfflineDetailPageState } from './offline_detail_page_state';
import { PlotSection } from './widgets/plot_section';

/** A proposal that was collected offline, to look at or to change before its upload. */
export default function OfflineDetailPage() {
  const state = useScreenState(OfflineDetailPageState);
  const { form, collected, canEdit } = state;
  const { photos } = collected;
  const { isBatch } = useNotifier(photos);
  return (
    <div className="page">
      <WYXAppBarWidget title="投保信息" action={canEdit && <BatchButton photos={photos} />} />
      {state.isMissing && <ProductSearchNoContentPage message="暂无数据" />}
      {form && (
        <>
          <main className={css.content}>
            <TemporaryForm form={form} enableEdit={canEdit} />
            <PlotSection collected={collected} record={form.record} />
            <PhotosGrid photos={photos} />
          </main>
          <BatchBar photos={photos} moveText="批量修改类型" />
          {!isBatch && (
            <BottomBar>
              {canEdit ? (
                <PrimaryButton text="保存" onPressed={state.save} />
              ) : (
                <PrimaryButton text="返回" onPressed={() => RouterUtil.pop()} />
              )}
            </BottomBar>
          )}
        </>
      )}
    </div>
  );
}
