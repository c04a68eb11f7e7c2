// Turns a picture of the camera into the photograph that is kept, with its watermark.
import type { LocationDataModel } from '@/model/common/location_data_model';
import type { UserInfo } from '@/model/user/user_info';
import { runTask } from '@/platform/worker_task';
import { EncryptUtils } from '@/utils/encrypt_utils';
import type { Stamp } from './watermark_worker';

const enoughWidth = 1080;

/** The picture upright; a narrow one is enlarged. */
export function uprightPhoto(picture: HTMLCanvasElement, turns: number): HTMLCanvasElement {
  const { width, height } = picture;
  const scale = width < enoughWidth && width < height ? enoughWidth / width : 1;
  const size = [Math.floor(width * scale), Math.floor(height * scale)] as const;
  const photo = document.createElement('canvas');
  [photo.width, photo.height] = turns % 2 ? [size[1], size[0]] : size;
  const context = photo.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  context.translate(photo.width / 2, photo.height / 2);
  context.rotate((turns * Math.PI) / 2);
  context.drawImage(picture, -size[0] / 2, -size[1] / 2, ...size);
  return photo;
}

export interface WatermarkFacts {
  location: LocationDataModel | null;
  address: string;
  /** When the photo was taken, to the minute. */
  time: string;
  user: UserInfo;
}

/** The photograph as a PNG, with a white band beneath it and its watermark. */
export async function stampPhoto(
  photo: HTMLCanvasElement,
  { location, address, time, user }: WatermarkFacts,
): Promise<Blob> {
  const lines = [
    `经   度: ${location?.longitude ?? ''}`,
    `纬   度: ${location?.latitude ?? ''}`,
    `拍摄地址: ${address}`,
    `拍摄时间: ${time}`,
  ];
  const code = qrText(location, user);
  const [picture, logo] = await Promise.all([
    createImageBitmap(photo),
    drawLogo(Math.min(photo.width, photo.height)),
  ]);
  const stamp: Stamp = { picture, logo, lines, code };
  const worker = new Worker(new URL('./watermark_worker.ts', import.meta.url), { type: 'module' });
  return runTask<Blob>(worker, stamp, { transfer: [picture, logo] });
}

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

/** The logo for a photo whose shorter side is given. A worker can't open drawn pictures. */
async function drawLogo(side: number): Promise<ImageBitmap> {
  const logo = new Image();
  logo.src = '/images/common/wyx_logo.svg';
  await logo.decode();
  const canvas = new OffscreenCanvas(Math.round(0.576 * side), Math.round(0.072 * side));
  canvas.getContext('2d')!.drawImage(logo, 0, 0, canvas.width, canvas.height);
  return canvas.transferToImageBitmap();
}
