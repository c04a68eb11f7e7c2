import { useNotifier, useScreenState } from '@/provider/screen_state';
import { BottomBar } from '@/widgets/controls/bottom_bar';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { PrimaryButton } from '@/widgets/controls/primary_button';
import { ProductSearchNoContentPage } from '@/widgets/controls/product_search_no_content_page';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import {
  BatchButton,
  PhotosGrid,
  PhotosOffline,
  PhotosUpload,
} from '@/widgets/photos/case_photos_widget';
import { SurveyForm } from '../widgets/survey_form';
import css from './survey_detail_page.module.css';
import { SurveyDetailPageState } from './survey_detail_page_state';

/** What a surveyor finds where a loss was reported: facts, plots and photographs. */
export default function SurveyDetailPage() {
  const state = useScreenState(SurveyDetailPageState);
  const { form, photos, isEditable } = state;
  return (
    <div className="page">
      <WYXAppBarWidget title="查勘" action={isEditable && <BatchButton photos={photos} />} />
      {isEditable && <PhotosUpload photos={photos} />}
      <main className={css.content}>
        {isEditable && <PhotosOffline photos={photos} />}
        <Report state={state} />
        <section className={css.section}>
          <ImageTitleWidget
            icon="/images/workbench/icon_baseinfo.svg"
            title="查勘信息"
            isGradient
            rightWidget={
              <PrimaryButton
                small
                text={isEditable ? '绘制地块' : '查看地块'}
                onPressed={state.openPlots}
              />
            }
          />
          {form && <SurveyForm form={form} />}
          {state.hasFailed && (
            <ProductSearchNoContentPage message="查勘信息加载失败" onRetry={state.load} />
          )}
        </section>
        <PhotosGrid photos={photos} />
      </main>
      {isEditable && <Actions state={state} />}
    </div>
  );
}

interface Props {
  state: SurveyDetailPageState;
}

/** What is known from the report. */
function Report({ state: { task } }: Props) {
  const rows = {
    投保人名称: task.appliname,
    承保产品: task.riskname,
    报案人名称: task.reportorname,
    报案时间: `${task.reportdate ?? ''} ${(task.reporthour ?? '').slice(0, 5)}`,
    出险地点: task.damageaddress,
    灾害事件: task.oldCatastropheName,
    出险时间: task.oldCauseDateTime,
    出险原因: task.oldCauseName,
    受损标的: task.oldDamagedSubjectName,
  };
  return (
    <section className={css.section}>
      <ImageTitleWidget icon="/images/workbench/icon_baseinfo.svg" title="报案信息" isGradient />
      <div className={css.rows}>
        {Object.entries(rows).map(([title, value]) => (
          <CommonLabel.common_14_333 key={title} title={title} value={value} />
        ))}
      </div>
    </section>
  );
}

function Actions({ state }: Props) {
  const photos = useNotifier(state.photos);
  if (photos.isBatch) {
    return (
      <BottomBar>
        <PrimaryButton outlined text="批量删除" onPressed={photos.askToDelete} />
        <PrimaryButton text="批量调整类型" onPressed={photos.askToMove} />
      </BottomBar>
    );
  }
  // There is nothing to save yet.
  if (!state.form) return null;
  return (
    <BottomBar>
      <PrimaryButton outlined text="暂存" onPressed={state.saveDraft} />
      <PrimaryButton text="提交" onPressed={state.askToSubmit} />
    </BottomBar>
  );
}
