// Turns a picture of the camera into the photograph that is kept, with its watermark.
import type { LocationDataModel } from '@/model/common/location_data_model';
import type { UserInfo } from '@/model/user/user_info';
import { runTask } from '@/platform/worker_task';
import { EncryptUtils } from '@/utils/encrypt_utils';
import type { Stamp } from './watermark_worker';

export interface WatermarkFacts {
  location: LocationDataModel | null;
  address: string;
  /** When the photo was taken, to the minute. */
  time: string;
  user: UserInfo;
}

/**
 * The photograph as a PNG, with a white band beneath it and its watermark. The picture needs so many
 * clockwise quarter turns, and is used up.
 */
export async function stampPhoto(
  picture: VideoFrame,
  turns: number,
  { location, address, time, user }: WatermarkFacts,
): Promise<Blob> {
  const lines = [
    `经   度: ${location?.longitude ?? ''}`,
    `纬   度: ${location?.latitude ?? ''}`,
    `拍摄地址: ${address}`,
    `拍摄时间: ${time}`,
  ];
  try {
    const code = qrText(location, user);
    const logo = await drawLogo();
    const stamp: Stamp = { picture, turns, logo, lines, code };
    return await runTask<Blob>(startWorker(), stamp, { transfer: [picture, logo] });
  } finally {
    picture.close();
  }
}

const startWorker = () =>
  new Worker(new URL('./watermark_worker.ts', import.meta.url), { type: 'module' });

/** Whoever gets the photo reads its position here; the latitude in cipher proves it. */
function qrText(location: LocationDataModel | null, user: UserInfo): string {
  const lat = (location?.latitude ?? '0').slice(0, 9);
  return JSON.stringify({
    lat,
    lng: (location?.longitude ?? '').slice(0, 10),
    uc: user.usercode ?? '',
    un: user.username ?? '',
    sc: EncryptUtils.aesEncrypt(lat),
  });
}

/** Large enough for most photos. A worker can't open drawn pictures. */
async function drawLogo(): Promise<ImageBitmap> {
  const logo = new Image();
  logo.src = '/images/common/wyx_logo.svg';
  await logo.decode();
  const canvas = new OffscreenCanvas(640, 80);
  canvas.getContext('2d')!.drawImage(logo, 0, 0, canvas.width, canvas.height);
  return canvas.transferToImageBitmap();
}
