import { useScreenState } from '@/provider/screen_state';
import { WYXAppBarWidget } from '@/widgets/controls/wyx_app_bar_widget';
import { PhotosBody } from '@/widgets/photos/case_photos_widget';
import { ImageDataPageState } from './image_data_page_state';

/** The photographs of a claim, to be looked at. */
export default function ImageDataPage() {
  const { photos } = useScreenState(ImageDataPageState);
  return (
    <div className="page">
      <WYXAppBarWidget title="影像资料" />
      <PhotosBody photos={photos} />
    </div>
  );
}
