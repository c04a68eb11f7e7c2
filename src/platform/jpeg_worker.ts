// Makes JPEGs beside the page; only `jpeg.ts` talks to it.
import { answerTask } from './worker_task';

export interface Task {
  picture: Blob;
  /** From 0 to 1. */
  quality: number;
  /** A larger picture shrinks until its shorter side has this many pixels. */
  shorterSide: number;
}

answerTask(encode);

/** Decoding turns the picture upright, and a canvas knows nothing of where and when it was taken. */
async function encode({ picture, quality, shorterSide }: Task): Promise<Blob> {
  const bitmap = await createImageBitmap(picture);
  const scale = Math.min(1, shorterSide / Math.min(bitmap.width, bitmap.height));
  const canvas = new OffscreenCanvas(
    Math.round(bitmap.width * scale),
    Math.round(bitmap.height * scale),
  );
  const context = canvas.getContext('2d')!;
  context.imageSmoothingQuality = 'high';
  context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
  bitmap.close();
  return canvas.convertToBlob({ type: 'image/jpeg', quality });
}
