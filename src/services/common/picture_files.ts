// Pictures on this phone. Their thumbnails lie in the temporary folder, below a folder for each size,
// under the picture's own path or its id in the file store.
import { documents, temporary } from '@/platform/folders';
import { LogUtil } from '@/utils/log_util';

const folder = 'photos';

export const thumbnailPath = (shorterSide: number, name: string) =>
  `${folder}/${shorterSide}/${name}`;

export async function deleteThumbnails(name: string): Promise<void> {
  try {
    const sizes = await temporary.directory(folder, true);
    for await (const size of sizes.keys()) await temporary.delete(`${folder}/${size}/${name}`);
  } catch (error) {
    LogUtil.get().warning(`Thumbnails remain: ${error}`);
  }
}

/** Deletes a picture, or a folder of them, with the thumbnails. */
export async function deletePictures(path: string): Promise<void> {
  await documents.delete(path);
  await deleteThumbnails(path);
}
