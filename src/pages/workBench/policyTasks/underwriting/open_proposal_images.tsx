import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';

export enum UploadImagUIType {
  normal,
  bottomLastStep,
  /** Without the types that have no photos. */
  view,
}

export interface UploadItemImageProps {
  proposalno: string;
  canEdit: boolean;
  mode?: UploadImagUIType;
}

/** Opens the photographs filed with a proposal. */
export const openProposalImages = (proposal: UploadItemImageProps): Promise<unknown> =>
  RouterUtil.pushLoaded(async () => {
    const { UploadItemImagePageNew } = await import('./upload_item_image_page_new');
    return new ScreenRoute('', () => <UploadItemImagePageNew {...proposal} />);
  });
