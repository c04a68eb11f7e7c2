import { useScreenState } from '@/provider/screen_state';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { PhotosBody, PhotosOffline } from '@/widgets/photos/case_photos_widget';
import { ClaimImagesPageState } from './claim_images_page_state';

/** The photos of a quick claim. */
export default function ClaimImagesPage() {
  const { photos, canEdit } = useScreenState(ClaimImagesPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="影像资料" />
      <PhotosBody photos={photos}>{canEdit && <PhotosOffline photos={photos} />}</PhotosBody>
    </div>
  );
}
