import { useScreenState } from '@/provider/screen_state';
import { CommonLabel } from '@/widgets/controls/common_label';
import { ImageTitleWidget } from '@/widgets/controls/image_title_widget';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { BatchButton, PhotosBody, PhotosOffline } from '@/widgets/photos/case_photos_widget';
import css from './check_standard_detail_page.module.css';
import { CheckStandardDetailPageState } from './check_standard_detail_page_state';

/** The photos of what a proposal insures, taken where it stands, with or without a network. */
export default function CheckStandardDetailPage() {
  const { photos, proposal } = useScreenState(CheckStandardDetailPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="验标" action={<BatchButton photos={photos} />} />
      <PhotosBody photos={photos} moveText="批量调整类型">
        <PhotosOffline photos={photos} />
        <section className={css.proposal}>
          <ImageTitleWidget
            icon="/images/workbench/icon_baseinfo.svg"
            title="投保单基本信息"
            isGradient
          />
          <CommonLabel.common title="投保人名称" value={proposal.appliname} />
          <CommonLabel.common title="承保产品" value={proposal.riskname} />
          <CommonLabel.common title="投保地址" value={proposal.addressname} bottomLine={false} />
        </section>
      </PhotosBody>
    </div>
  );
}
