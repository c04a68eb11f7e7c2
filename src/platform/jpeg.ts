// Photographs as upright JPEGs without the camera's notes.
import type { Task } from './jpeg_worker';
import { runTask } from './worker_task';

export const toJpeg = (task: Task) =>
  runTask<Blob>(new Worker(new URL('./jpeg_worker.ts', import.meta.url), { type: 'module' }), task);
