import { useScreenState } from '@/provider/screen_state';
import { classNames } from '@/theme/class_names';
import { WYXStyles } from '@/theme/wyx_styles';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { PhotosGrid } from '@/widgets/photos/case_photos_widget';
import css from './adjustment_image_page.module.css';
import { AdjustmentImagePageState } from './adjustment_image_page_state';

/** The photographed documents of a case under adjustment. */
export default function AdjustmentImagePage() {
  const { registno, policyno, photos } = useScreenState(AdjustmentImagePageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="单证上传" backgroundImage={false} />
      <main className={css.content}>
        <header className={classNames(css.numbers, WYXStyles.s14_cFF333333)}>
          {[`报案号：${registno}`, `保单号：${policyno}`].map((text) => (
            <p key={text}>
              <img src="/images/workbench/icon_baoan.svg" alt="" />
              {text}
            </p>
          ))}
        </header>
        <PhotosGrid photos={photos} />
      </main>
    </div>
  );
}
