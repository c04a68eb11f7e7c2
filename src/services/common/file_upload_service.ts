// Puts files into the gateway's file store.
import type { FileUploadReq } from '@/model/common/file_upload_req';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { printable, printableAddress } from '@/utils/secrets';
import { Api } from '../api/api';
import { netUtils } from '../api/net_utils';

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

export class FileUploadService {
  static async fileUploadInfo(
    request: FileUploadReq,
    { showLoading = true } = {},
  ): Promise<StoredFile> {
    return upload(Api.FILE_UPLOAD, request, showLoading, ['fileId', 'fileUrl']);
  }

  /** Also lets the store make a reduced copy. */
  static async fileUpload_thumbnail(request: FileUploadReq): Promise<StoredPicture> {
    return upload(Api.UPLOADIMG, request, true, ['fileId', 'fileUrl', 'zipFileId', 'zipFileUrl']);
  }
}

/** Only a file with an id is stored; any other answer is shown to the user. */
async function upload(
  url: string,
  request: FileUploadReq,
  showLoading: boolean,
  keys: (keyof StoredPicture)[],
): Promise<StoredPicture> {
  const { data } = await netUtils.post(url, request, { showLoading });
  LogUtil.get().info(`上传返参：${printable(data)}`);
  if (data?.fileId) return Object.fromEntries(keys.map((key) => [key, data[key] ?? null]));
  Alert(data?.rtnMsg || '服务异常!');
  LogUtil.get().info(`请求URL:${printableAddress(url)}`);
  return {};
}
