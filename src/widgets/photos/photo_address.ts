// Where the picture of a photo lies: in the file store, in its record, or in a file of this phone.
import { documents } from '@/platform/folders';
import { storeAddress } from '@/services/common/file_upload_service';
import type { Photo } from './img_model';

const inText = (base64: string) => `data:image/jpeg;base64,${base64}`;

/** Loads as little as an address that can't be reached. */
const nowhere = 'data:,';

/** An address for one reader, who gives it back with `releaseAddress`. */
export async function photoAddress(photo: Photo): Promise<string> {
  if (typeof photo === 'string') return inText(photo);
  if (photo.fileId) return storeAddress(photo.fileId);
  if (photo.base64Image) return inText(photo.base64Image);
  const file = await documents.read(photo.filePath ?? '').catch(() => null);
  return file ? URL.createObjectURL(file) : nowhere;
}

export function releaseAddress(address: string): void {
  // A whole picture in an address takes time to read, also in vain.
  if (address.startsWith('blob:')) URL.revokeObjectURL(address);
}
