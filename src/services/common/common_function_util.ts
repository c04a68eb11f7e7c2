// What the photo screens and the update check share.
import { CacheManager } from '@/controller/cache/cache_manager';
import { FileUploadReq } from '@/model/common/file_upload_req';
import { FileList } from '@/model/workbench/policyTasks/file_list';
import { temporary } from '@/platform/folders';
import { accessState, pickPhotos, takePhoto } from '@/platform/photos';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { ObjectUtil } from '@/utils/object_util';
import { PermissionsUtil } from '@/utils/permissions_util';
import { FileUploadService } from './file_upload_service';

interface LoadOptions {
  /** Runs when the request itself failed. */
  errorCallback?: () => void;
  /** The folder in the file store; that of the day unless given. */
  filePath?: string;
  /** The kind of business that the file store notes. */
  busType?: string;
  showLoading?: boolean;
}

type PhotosCallback = (photos: File[]) => void;

export class CommonFunctionUtil {
  /** Removes the temporary files and the cached answers. What the user entered or downloaded stays. */
  static async clearCache(): Promise<void> {
    try {
      await temporary.clear();
    } catch (error) {
      LogUtil.get().error(`Temporary files remain: ${error}`);
    }
    await CacheManager.openCache().clear();
  }

  /** The birth date in an identity number; empty when the number is too short. */
  static computedBir(number: string): string {
    if (number.length < 14) return '';
    // Older numbers, of 15 characters, leave out the century.
    const full = number.length === 15 ? `${number.slice(0, 6)}19${number.slice(6)}` : number;
    return `${full.slice(6, 10)}-${full.slice(10, 12)}-${full.slice(12, 14)}`;
  }

  /** Uploads one photo, given as Base64; null when it is not in the file store. */
  static async fileLoad(
    fileTypeCode: string,
    fileTypeName: string,
    directionangle: string,
    fileBase64: string,
    fileName: string,
    latitude: string,
    longitude: string,
    { errorCallback, filePath, busType = 'prpall', showLoading }: LoadOptions = {},
  ): Promise<FileList | null> {
    const request = FileUploadReq.with({ fileBase64, fileName, busType });
    if (filePath) request.filePath = filePath;
    const stored = await FileUploadService.fileUploadInfo(request, { showLoading }).catch(() => {
      errorCallback?.();
      return null;
    });
    if (!stored?.fileId) {
      Alert(`${fileTypeName}图片上传失败,请重新上传`);
      return null;
    }
    const hasPosition = ObjectUtil.isNotEmpty(latitude) && ObjectUtil.isNotEmpty(longitude);
    return FileList.with({
      ...stored,
      fileName,
      fileTypeCode,
      latitude,
      longitude,
      directionangle,
      origin: hasPosition ? 'APP' : null,
    });
  }

  /** Lets the user choose photos from the album; cancelling calls nothing. */
  static async pickImageMulti(callback: PhotosCallback, { maxCount = 9 } = {}): Promise<void> {
    if ((await PermissionsUtil.checkPhotoPermission()) === 'denied') {
      Alert('无法访问相册，请在设置中打开相册权限');
      return;
    }
    const photos = await readable(await pickPhotos(maxCount > 1));
    // The browser's album sets no limit of its own.
    if (photos.length > maxCount) Alert(`一次最多选择${maxCount}张图片，其余的未添加`);
    if (photos.length) callback(photos.slice(0, maxCount));
  }

  /** Takes one photo with the phone's own camera; cancelling calls nothing. */
  static async camera(callback: PhotosCallback, access = accessState('camera')): Promise<void> {
    if ((await access) === 'denied') {
      Alert('无法访问相机，请在设置中打开相机权限');
      return;
    }
    const photos = await readable(await takePhoto());
    if (photos.length) callback(photos);
  }
}

/** How the files of pictures begin: JPEG, PNG, GIF, BMP, TIFF, WebP, and those that phones call HEIC. */
const pictures =
  /^(\xff\xd8\xff|\x89PNG|GIF8|BM|II\*\0|MM\0\*|RIFF.{4}WEBP|.{4}ftyp(he[iv]|mif1|avif))/s;

/**
 * Leaves out what is no picture, which some albums offer too, and photos that would arrive empty: some lie
 * elsewhere or are gone, and a camera that ran out of memory hands over nothing.
 */
async function readable(photos: File[]): Promise<File[]> {
  const beginnings = await Promise.all(
    photos.map((photo) =>
      photo
        .slice(0, 12)
        .arrayBuffer()
        .then((bytes) => String.fromCharCode(...new Uint8Array(bytes)))
        .catch(() => ''),
    ),
  );
  const found = photos.filter((_, index) => pictures.test(beginnings[index]!));
  if (found.length < photos.length) {
    Alert(`${photos.length - found.length}张图片无法读取，未添加`);
  }
  return found;
}
