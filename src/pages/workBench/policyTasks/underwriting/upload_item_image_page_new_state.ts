import { ScreenState } from '@/provider/screen_state';
import { photoName } from '@/services/workbench/offline/phone_photos';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { proposalPhotos } from '../proposal_photos';
import { UploadImagUIType, type UploadItemImageProps } from './open_proposal_images';

export class UploadItemImagePageNewSate extends ScreenState<UploadItemImageProps> {
  readonly isEditable =
    this.props.canEdit && (this.props.mode ?? UploadImagUIType.normal) === UploadImagUIType.normal;
  readonly photos = new CasePhotos({
    number: this.props.proposalno,
    archive: proposalPhotos(this.props.proposalno),
    canEdit: ({ flag }) => this.isEditable && flag !== '1',
    isReadOnly: !this.isEditable,
    hidesEmpty: this.props.mode === UploadImagUIType.view,
    isOffline: false,
    // They are numbered within their type.
    nameIn: ({ typeName, imageList }) => {
      const next = (imageList?.length ?? 0) + 1;
      return (attempt) => photoName(`${typeName}图片`, next + attempt);
    },
  });

  override initState(): void {
    this.photos.load();
  }
}
