// Searches a photograph for QR codes beside the page; only `qr_codes.ts` talks to it.
import { decodeQRBatch } from 'qr/decode.js';
import type { FoundCode } from './qr_codes';
import { answerTask } from './worker_task';

/** Enough for the codes that photographs carry; more pixels only take longer. */
const longerSide = 2048;
const patienceMs = 1000;

answerTask(search);

async function search(picture: Blob): Promise<FoundCode[]> {
  const found: FoundCode[] = [];
  await decodeQRBatch([await pixelsOf(picture)], {
    timeLimit: patienceMs,
    pointsOnDetect({ boundingBox }, result) {
      if (typeof result === 'string') found.push({ rawValue: result, boundingBox });
    },
  });
  return found;
}

async function pixelsOf(picture: Blob): Promise<ImageData> {
  const bitmap = await createImageBitmap(picture);
  const scale = Math.min(1, longerSide / Math.max(bitmap.width, bitmap.height));
  const width = Math.round(bitmap.width * scale);
  const height = Math.round(bitmap.height * scale);
  const context = new OffscreenCanvas(width, height).getContext('2d', {
    willReadFrequently: true,
  })!;
  context.imageSmoothingQuality = 'high';
  context.drawImage(bitmap, 0, 0, width, height);
  return context.getImageData(0, 0, width, height);
}
