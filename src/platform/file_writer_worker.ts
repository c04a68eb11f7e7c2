// Writes one file for a page that can't; only `stand_ins.ts` talks to it.
import { replaceFile } from './file_access';
import { answerTask } from './worker_task';

export interface Task {
  /** The names that lead to the file. */
  path: string[];
  content: Blob;
}

answerTask(async ({ path, content }: Task) => {
  let folder = await navigator.storage.getDirectory();
  for (const name of path.slice(0, -1)) folder = await folder.getDirectoryHandle(name);
  const file = await replaceFile(folder, path.at(-1)!);
  try {
    await file.write(new Uint8Array(await content.arrayBuffer()));
    await file.close();
  } catch (error) {
    await file.abort();
    throw error;
  }
});
