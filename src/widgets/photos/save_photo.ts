import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { saveToAlbum } from '@/platform/album';
import { isIPhone } from '@/platform/application';
import { netUtils } from '@/services/api/net_utils';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { userAgrees } from '@/widgets/base/answer_to';
import type { Photo } from './img_model';
import { photoAddress, releaseAddress } from './photo_address';

const timeoutMs = 300_000;

/** Puts a photo into the phone's album, and says whether that worked. */
export async function savePhoto(photo: Photo): Promise<void> {
  const isAway = typeof photo !== 'string' && Boolean(photo.fileId);
  if (isAway) showLoading();
  const saved = await save(photo).catch((error) => {
    LogUtil.get().warning('The photo was not saved', error);
    return false;
  });
  if (isAway) closeLoading();
  Alert(saved ? '成功保存到相册中' : '保存失败');
}

async function save(photo: Photo): Promise<boolean> {
  const address = await photoAddress(photo);
  try {
    const response = await netUtils.fetch(address, { signal: AbortSignal.timeout(timeoutMs) });
    const name = (typeof photo !== 'string' && photo.fileName) || '照片';
    if (!response.ok) return false;
    const picture = await response.blob();
    // An iPhone takes it only within seconds of a tap, and a weak network needs longer.
    const isLate = isIPhone() && !navigator.userActivation.isActive;
    if (isLate && !(await userAgrees('图片已下载，是否保存到相册？'))) return false;
    return await saveToAlbum(picture, name);
  } finally {
    releaseAddress(address);
  }
}
