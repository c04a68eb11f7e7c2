import { useScreenState } from '@/provider/screen_state';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { BatchButton, PhotosBody } from '@/widgets/photos/case_photos_widget';
import type { UploadItemImageProps } from './open_proposal_images';
import { UploadItemImagePageNewSate } from './upload_item_image_page_new_state';

/** The photographs filed with a proposal. */
export function UploadItemImagePageNew(props: UploadItemImageProps) {
  const { photos } = useScreenState(UploadItemImagePageNewSate, props);
  return (
    <div className="page">
      <WYXAppBarWidget
        title="影像资料"
        action={!photos.options.isReadOnly && <BatchButton photos={photos} />}
      />
      <PhotosBody photos={photos} moveText="批量修改类型" />
    </div>
  );
}
