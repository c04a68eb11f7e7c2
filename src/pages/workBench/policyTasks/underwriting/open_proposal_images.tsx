import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { sharedRequest } from '@/services/common/shared_request';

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

/** Opens the photographs filed with a proposal. A second tap opens no second page. */
export const openProposalImages = (proposal: UploadItemImageProps): Promise<unknown> =>
  sharedRequest('UploadItemImagePageNew', async () => {
    const { UploadItemImagePageNew } = await import('./upload_item_image_page_new');
    return RouterUtil.push(new ScreenRoute('', () => <UploadItemImagePageNew {...proposal} />));
  });
