// Photos as small as their tiles. A photograph takes 50 MB and a tenth of a second to decode, so that
// happens once, and the temporary folder keeps the result.
import type { ResponseMaterialDto } from '@/model/common/response_material_dto';
import { documents, temporary } from '@/platform/folders';
import { toJpeg } from '@/platform/jpeg';
import { netUtils } from '@/services/api/net_utils';
import { storeAddress } from '@/services/common/file_upload_service';
import { thumbnailPath } from '@/services/common/picture_files';
import { decodeBase64 } from '@/utils/base64';
import { LogUtil } from '@/utils/log_util';

interface Source {
  read: () => Promise<Blob>;
  /** Stands for this very picture, for good. */
  name?: string;
}

/** The same photo, also after it has moved from this phone to the file store. */
const known = new WeakMap<ResponseMaterialDto, Blob>();

/** Large enough to cover `tile`. */
export async function smallPhoto(
  photo: ResponseMaterialDto,
  tile: Element,
  signal: AbortSignal,
): Promise<Blob> {
  const make = async () => keptOrMade(await sourceOf(photo, signal), tile, signal);
  const { fileId } = photo;
  const small =
    known.get(photo) ??
    (await make().catch((error) => {
      // Meanwhile it may have moved to the file store.
      if (photo.fileId === fileId) throw error;
      return make();
    }));
  known.set(photo, small);
  return small;
}

async function sourceOf(
  { fileId, base64Image, filePath }: ResponseMaterialDto,
  signal: AbortSignal,
): Promise<Source> {
  if (fileId) return { read: () => download(fileId, signal), name: fileId };
  if (base64Image) return { read: async () => new Blob([decodeBase64(base64Image)]) };
  const file = await documents.read(filePath ?? '');
  if (!file) throw new Error('The photo is not on this phone');
  // Another photo may take the place of this one.
  return { read: async () => file, name: `${filePath}/${file.lastModified}` };
}

async function download(fileId: string, signal: AbortSignal): Promise<Blob> {
  const response = await netUtils.fetch(storeAddress(fileId), { signal });
  if (!response.ok) throw new Error(`The file store answers ${response.status}`);
  return response.blob();
}

async function keptOrMade(
  { read, name }: Source,
  tile: Element,
  signal: AbortSignal,
): Promise<Blob> {
  const shorterSide = Math.ceil(tile.clientWidth * devicePixelRatio);
  // The same photo has tiles of several sizes.
  const path = name && thumbnailPath(shorterSide, name);
  const kept = path && (await temporary.read(path));
  if (kept) return kept;
  const picture = await read();
  try {
    const small = await inTurn(async () => {
      signal.throwIfAborted();
      return toJpeg({ picture, quality: 0.8, shorterSide });
    });
    if (path) keep(path, small);
    return small;
  } catch {
    signal.throwIfAborted();
    // Fails where the file has gone. The page shows kinds of pictures that can't be converted.
    await picture.slice(0, 1).arrayBuffer();
    return picture;
  }
}

const keep = (path: string, small: Blob) =>
  temporary.write(path, small).catch((error) => LogUtil.get().warning(`Not kept: ${error}`));

const lanes = Array.from({ length: 3 }, () => Promise.resolve());

/** Few at a time, so that many photos don't fill the phone's memory. */
function inTurn<T>(task: () => Promise<T>): Promise<T> {
  const result = lanes.shift()!.then(task);
  const end = () => {};
  lanes.push(result.then(end, end));
  return result;
}
