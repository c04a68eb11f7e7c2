// Unpacks zip packages within the documents directory, while the page goes on.
import { runTask } from '@/platform/worker_task';
import type { Task } from './wyxarchive_worker';

export class Wyxarchive {
  /**
   * Whether the package is now unpacked; false when it is damaged or would write outside of
   * `destinationPath`. A full storage, or `signal`, ends it with an error.
   */
  static extractZipToDisk(
    zipPath: string,
    destinationPath: string,
    signal?: AbortSignal,
  ): Promise<boolean> {
    const task: Task = { zipPath, destinationPath };
    const worker = new Worker(new URL('./wyxarchive_worker.ts', import.meta.url), {
      type: 'module',
    });
    return runTask(worker, task, { signal });
  }
}
