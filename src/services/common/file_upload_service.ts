// Puts files into the gateway's file store.
import type { FileUploadReq } from '@/model/common/file_upload_req';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';
import { reportFailure } from '../api/report_failure';

/** Where the store keeps a file; empty when the upload failed. */
export interface StoredFile {
  fileId?: string;
  fileUrl?: string | null;
}

/** The reduced copy, too, if the store made one. */
export interface StoredPicture extends StoredFile {
  zipFileId?: string | null;
  zipFileUrl?: string | null;
}

/** The address of a stored file. */
export const storeAddress = (fileId: string) => Api.FILE_VIEW + fileId;

export class FileUploadService {
  static async fileUploadInfo(
    request: FileUploadReq,
    { showLoading = true } = {},
  ): Promise<StoredFile> {
    const { data } = await netUtils.post(Api.FILE_UPLOAD, request, { showLoading });
    return stored(Api.FILE_UPLOAD, data, ['fileId', 'fileUrl']);
  }

  /** Also lets the store make a reduced copy. */
  static async fileUpload_thumbnail(
    request: FileUploadReq,
    { showLoading = true } = {},
  ): Promise<StoredPicture> {
    const { data } = await netUtils.post(Api.UPLOADIMG, request, { showLoading });
    LogUtil.get().info(`缩略图返参：${printable(data)}`);
    return stored(Api.UPLOADIMG, data, ['fileId', 'fileUrl', 'zipFileId', 'zipFileUrl']);
  }
}

/** What the reply says of the file. One without an id was not stored, and the user is told so. */
function stored(
  url: string,
  reply: Record<string, string> | null,
  keys: (keyof StoredPicture)[],
): StoredPicture {
  if (reply?.fileId) return Object.fromEntries(keys.map((key) => [key, reply[key] ?? null]));
  reportFailure(url, reply?.rtnMsg);
  return {};
}
