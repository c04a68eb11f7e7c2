import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { UploadItemImageProps } from './upload_item_image_page_new';

/** Opens the photographs filed with a proposal. */
export async function openProposalImages(proposal: UploadItemImageProps): Promise<unknown> {
  const { UploadItemImagePageNew } = await import('./upload_item_image_page_new');
  return RouterUtil.push(new ScreenRoute('', () => <UploadItemImagePageNew {...proposal} />));
}
