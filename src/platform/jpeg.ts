// Photographs as upright JPEGs without the camera's notes.
import type { Task } from './jpeg_worker';

/** Each picture has a worker of its own, whose end gives back the memory of all its pixels. */
export function toJpeg(task: Task): Promise<Blob> {
  const worker = new Worker(new URL('./jpeg_worker.ts', import.meta.url), { type: 'module' });
  return new Promise<Blob>((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Blob | string>) =>
      typeof data === 'string' ? reject(new Error(data)) : resolve(data);
    worker.onerror = ({ message }) => reject(new Error(message || 'The worker did not load'));
    worker.postMessage(task);
  }).finally(() => worker.terminate());
}
