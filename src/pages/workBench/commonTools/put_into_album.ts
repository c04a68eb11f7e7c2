// The way of a watermarked photograph into the album, and back to whoever asked for it.
import { AuthService } from '@/controller/session/auth_service';
import type { ImageModel } from '@/model/common/image_model';
import type { LocationDataModel } from '@/model/common/location_data_model';
import { documents } from '@/platform/folders';
import { AlbumService } from '@/services/common/album_service';
import { Alert } from '@/utils/alert';
import { fileToBase64 } from '@/utils/base64';
import { type WatermarkCameraParameters, WatermarkCameraSelectType } from './watermark_camera';

interface Facts {
  /** Where the photo was taken. */
  location: LocationDataModel | null;
  /** Where the camera looked, in degrees. */
  angle: string;
  /** Of the camera's view. */
  aspectRatio?: number;
}

/** What the camera was opened for. */
interface Purpose {
  selectType: WatermarkCameraSelectType;
  parameters: WatermarkCameraParameters;
}

/** The photo in the album, and what the caller gets; null, after a message, when it isn't kept. */
export async function putIntoAlbum(
  picture: Blob,
  facts: Facts,
  purpose: Purpose,
): Promise<{ stored: ImageModel; result: object | undefined } | null> {
  const user = await AuthService.getUserInfo();
  const stored = await AlbumService.write(picture, user.usercode ?? '');
  const discard = () => documents.delete(stored.fileAbsolutePath!);
  const result = await resultOf(picture, facts, purpose, stored).catch(async (error) => {
    await discard();
    throw error;
  });
  const isListed = await AlbumService.list(stored, rowOf(facts), user);
  Alert(isListed ? '保存成功' : '保存失败');
  if (isListed || result) return { stored, result };
  // Nobody would find the file again, and the picture is still there to be saved.
  await discard();
  return null;
}

/** What the album notes of it. */
const rowOf = ({ location, angle, aspectRatio: ratio }: Facts) => ({
  latitude: location?.latitude ?? '',
  longitude: location?.longitude ?? '',
  directionangle: angle,
  // As of a view that lies on its side.
  aspectRatio: ratio ? String(Math.max(ratio, 1 / ratio)) : '1.77777',
});

/** Nothing when the camera stays open. */
async function resultOf(
  picture: Blob,
  { location, angle }: Facts,
  { selectType, parameters: { id = '', ...target } }: Purpose,
  stored: ImageModel,
): Promise<object | undefined> {
  const lat = target.lat ?? location?.latitude ?? '';
  const lng = target.lng ?? location?.longitude ?? '';
  switch (selectType) {
    case WatermarkCameraSelectType.savePhotos:
      return;
    case WatermarkCameraSelectType.selectUpload:
      return { path: stored.fileAbsolutePath, lat, lng, directionangle: angle };
    case WatermarkCameraSelectType.takeForGIS:
      return { angle, image: await fileToBase64(picture), lat, lng };
    case WatermarkCameraSelectType.saveToLocal: {
      const filePath = `images/${id}/${stored.fileName}`;
      await documents.write(`gis/${filePath}`, picture);
      return { angle, image: await fileToBase64(picture), lat, lng, filePath };
    }
  }
}
