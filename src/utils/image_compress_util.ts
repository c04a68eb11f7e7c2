// Makes large photographs small enough to be kept on the phone and sent from the field.
import { temporary } from '@/platform/folders';
import { toJpeg } from '@/platform/jpeg';
import { dayMs } from './date_util';
import { LogUtil } from './log_util';

const enoughBytes = 2 * 1024 * 1024;
const qualities = [85, 75, 65, 55, 45];
const shorterSide = 1920;

export class ImageCompressUtil {
  /** A photo of at most 2 MB as it is, else a smaller one from the temporary folder. */
  static async compressImage(photo: File): Promise<File> {
    LogUtil.get().debug(`原始图片大小: ${readableSize(photo.size)}`);
    if (photo.size <= enoughBytes) return photo;
    try {
      return await store(await shrink(photo), photo.name);
    } catch (error) {
      // Better a large photo than none.
      LogUtil.get().error(`图片压缩异常: ${error}`);
      return photo;
    }
  }

  static quickCompress(photo: File): Promise<File> {
    return ImageCompressUtil.compressImage(photo);
  }
}

/** Lowers the quality step by step until the picture is small enough. */
async function shrink(photo: File): Promise<Blob> {
  let picture: Blob = photo;
  for (const quality of qualities) {
    try {
      picture = await toJpeg({ picture, quality: quality / 100, shorterSide });
    } catch (error) {
      // What the step before has made will do.
      if (picture !== photo) break;
      throw error;
    }
    LogUtil.get().debug(`压缩质量: ${quality}，压缩后大小: ${readableSize(picture.size)}`);
    if (picture.size <= enoughBytes) break;
  }
  return picture;
}

/** When the last photo was stored; two of the same moment would replace each other. */
let lastTime = 0;

/**
 * Nobody else empties the folder, and photos soon fill a phone. Whoever asked for a smaller one has kept
 * a copy long before a day is over.
 */
async function deleteOutdated(): Promise<void> {
  for await (const name of (await temporary.directory('', true)).keys()) {
    const time = Number(/^compressed_(\d+)/.exec(name)?.[1]);
    if (time < Date.now() - dayMs) await temporary.delete(name);
  }
}

async function store(picture: Blob, originalName: string): Promise<File> {
  lastTime = Math.max(Date.now(), lastTime + 1);
  const extension = /\.[^./]*$/.exec(originalName)?.[0] ?? '.jpg';
  const name = `compressed_${lastTime}${extension}`;
  await deleteOutdated().catch((error) => LogUtil.get().warning(error));
  await temporary.write(name, picture);
  return (await temporary.read(name))!;
}

function readableSize(bytes: number): string {
  if (bytes < 1024) return `${bytes} B`;
  const [unit, name] = bytes < 1024 * 1024 ? [1024, 'KB'] : [1024 * 1024, 'MB'];
  return `${(bytes / unit).toFixed(2)} ${name}`;
}
