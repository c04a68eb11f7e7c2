// Reads the QR codes in a photograph: by the phone's own means where it has them, else by a library
// that is only loaded then.
import { runTask } from './worker_task';

/** As the browser describes a code that it has found. */
export interface FoundCode {
  rawValue: string;
  boundingBox: { y: number };
}

interface Detector {
  new (options: { formats: string[] }): { detect(picture: ImageBitmap): Promise<FoundCode[]> };
  getSupportedFormats(): Promise<string[]>;
}

/** Their texts, from the top of the picture to its bottom. */
export async function readQrCodes(picture: Blob): Promise<string[]> {
  const found = (await detect(picture)) ?? (await search(picture));
  return found
    .sort((one, other) => one.boundingBox.y - other.boundingBox.y)
    .map(({ rawValue }) => rawValue);
}

/** Nothing where the browser has no detector, or one that lacks its part of the system. */
async function detect(picture: Blob): Promise<FoundCode[] | undefined> {
  const { BarcodeDetector } = globalThis as { BarcodeDetector?: Detector };
  if (!(await BarcodeDetector?.getSupportedFormats())?.includes('qr_code')) return;
  const bitmap = await createImageBitmap(picture);
  try {
    return await new BarcodeDetector!({ formats: ['qr_code'] }).detect(bitmap);
  } finally {
    bitmap.close();
  }
}

const search = (picture: Blob) =>
  runTask<FoundCode[]>(
    new Worker(new URL('./qr_codes_worker.ts', import.meta.url), { type: 'module' }),
    picture,
  );
