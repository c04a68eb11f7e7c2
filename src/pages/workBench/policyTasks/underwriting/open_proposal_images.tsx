import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { sharedRequest } from '@/services/common/shared_request';
import type { UploadItemImageProps } from './upload_item_image_page_new_state';

/** Opens the photographs filed with a proposal. A second tap opens no second page. */
export const openProposalImages = (proposal: UploadItemImageProps): Promise<unknown> =>
  sharedRequest('UploadItemImagePageNew', async () => {
    const { UploadItemImagePageNew } = await import('./upload_item_image_page_new');
    return RouterUtil.push(new ScreenRoute('', () => <UploadItemImagePageNew {...proposal} />));
  });
