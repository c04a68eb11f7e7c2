// The way to the watermark camera and its album. Their code comes when one of them is first opened.
import type { ComponentType } from 'react';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import type { ImageModel } from '@/model/common/image_model';
import { assign } from '@/utils/assign';
import type { WatermarkPhoto } from '@/widgets/pickers/watermark_photos';

/** What happens after a photo has been stored in the album. */
export enum WatermarkCameraSelectType {
  /** The camera stays open for the next one. */
  savePhotos = 'WatermarkCameraSelectType.savePhotos',
  /** The caller gets the path of the photo. */
  selectUpload = 'WatermarkCameraSelectType.selectUpload',
  /** The caller gets the photo itself. */
  takeForGIS = 'WatermarkCameraSelectType.takeForGIS',
  /** The caller gets the photo itself, and a copy lies with the plot. */
  saveToLocal = 'WatermarkCameraSelectType.saveToLocal',
}

/** A photo for the map. */
export interface GisPhoto {
  /** Where the camera looked, in degrees. */
  angle: string;
  /** The picture as Base64. */
  image: string;
  lat: string;
  lng: string;
}

export interface PlotPhoto extends GisPhoto {
  /** Of the copy, in the folder "gis". */
  filePath: string;
}

interface Results {
  [WatermarkCameraSelectType.savePhotos]: undefined;
  [WatermarkCameraSelectType.selectUpload]: WatermarkPhoto;
  [WatermarkCameraSelectType.takeForGIS]: GisPhoto;
  [WatermarkCameraSelectType.saveToLocal]: PlotPhoto;
}

export interface WatermarkCameraParameters {
  /** The name of the place that is to be photographed; shown in place of the address. */
  name?: string;
  /** Where that place is; the user is warned far from it, and the caller gets it back. */
  lat?: string;
  lng?: string;
  /** The folder of a plot's photos: proposal number, "/" and plot. */
  id?: string;
  /** Written on the photo when the position gives no address. */
  address?: string;
}

/** Opens the camera, also for a user who isn't signed in; nothing when it is left without a photo. */
export const openWatermarkCamera = <T extends WatermarkCameraSelectType>(
  selectType: T,
  parameters: WatermarkCameraParameters = {},
) =>
  open(() => import('./watermark_camera_page'), { ...parameters, selectType }) as Promise<
    Results[T] | undefined
  >;

/** Opens the album, where photos can be looked at and deleted. */
export const openAlbum = () => open(() => import('./album_page'), {});

/** Lets the user choose photos of the album, and gives their paths in the documents folder. */
export async function chooseWatermarkPhotos(): Promise<string[]> {
  const chosen = await open(() => import('./album_page'), { isSelect: true });
  return ((chosen as ImageModel[] | undefined) ?? []).map((photo) => photo.fileAbsolutePath ?? '');
}

const open = (
  load: () => Promise<{ default: ComponentType }>,
  map: Record<string, unknown>,
): Promise<unknown> =>
  RouterUtil.pushLoaded(async () => assign(new ScreenRoute('', (await load()).default), { map }));
