// What happens to a photo between the camera or the album and the screen that keeps it.
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import type { ImageDataModel } from '@/model/common/image_data_model';
import { readQrCodes } from '@/platform/qr_codes';
import { Config } from '@/services/api/config';
import { assign } from '@/utils/assign';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { ImageCompressUtil } from '@/utils/image_compress_util';
import { safeStr } from '@/utils/json_analytic';
import { LogUtil } from '@/utils/log_util';
import { CupertinoPick, PickerType } from '@/widgets/pickers/cupertino_pick';

/** A photo that the user has added. */
export interface DataModel {
  /** The group that it was added to. */
  imageDataModel: ImageDataModel;
  file: File;
  /** Where it was taken; empty when that is not known for sure. */
  latitude: string;
  longitude: string;
  /** Where the camera looked; empty for photos from an album. */
  directionangle: string;
}

/** Asks for photos of a group, and hands them over all at once. */
export function addPhotos(group: ImageDataModel, save: (photos: DataModel[]) => void): void {
  CupertinoPick.pickImage(
    async (files) => {
      showLoading();
      try {
        const photos: DataModel[] = [];
        // One by one: a photograph takes much memory while it is read.
        for (const file of files) photos.push(await photoFromAlbum(group, file));
        save(photos);
      } finally {
        closeLoading();
      }
    },
    {
      multipleFlag: true,
      pickType: PickerType.watermark,
      latlngCallback: async (photo, latitude, longitude, directionangle) => {
        const file = await fitted(group, photo);
        save([{ imageDataModel: group, file, latitude, longitude, directionangle }]);
      },
    },
  );
}

async function photoFromAlbum(group: ImageDataModel, file: File): Promise<DataModel> {
  const photo = { imageDataModel: group, file, ...nowhere, directionangle: '' };
  try {
    assign(photo, await positionIn(file));
    photo.file = await fitted(group, file);
  } catch (error) {
    LogUtil.get().debug(`A photo from the album is added as it is: ${error}`);
  }
  return photo;
}

const nowhere = { latitude: '', longitude: '' };

/** The watermark camera writes the position into a QR code, with the latitude once more in cipher. */
async function positionIn(file: File): Promise<typeof nowhere> {
  const code = (await readQrCodes(file)).at(-1);
  if (code === undefined) return nowhere;
  const { sc, secrect, lat, latitude, lng, longitude } = JSON.parse(code || '{}');
  const check = safeStr(sc ?? secrect);
  const position = {
    latitude: safeStr(lat ?? latitude),
    longitude: safeStr(lng ?? longitude),
  };
  // What can't be decrypted comes back as it is, and would prove any latitude.
  const isProven =
    check !== position.latitude && EncryptUtils.aesDecrypt(check) === position.latitude;
  return isProven ? position : nowhere;
}

/** Photos of some material types are made smaller. */
async function fitted(group: ImageDataModel, photo: File): Promise<File> {
  const isLimited = Config.needCompressImageType.includes(group.typeCode);
  return isLimited ? ImageCompressUtil.quickCompress(photo) : photo;
}
