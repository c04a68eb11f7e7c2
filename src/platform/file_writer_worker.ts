// Writes one file for a page that can't; only `stand_ins.ts` talks to it.
import { writeDirectly } from './file_access';
import { answerTask } from './worker_task';

export interface Task {
  /** The names that lead to the file. */
  path: string[];
  content: Blob;
}

interface MovableFileHandle extends FileSystemFileHandle {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
}

answerTask(async ({ path, content }: Task) => {
  const bytes = new Uint8Array(await content.arrayBuffer());
  const root = await navigator.storage.getDirectory();
  let folder = root;
  for (const name of path.slice(0, -1)) folder = await folder.getDirectoryHandle(name);
  const name = path.at(-1)!;

  // The old file stays until the new one is written.
  const temporary = await root.getDirectoryHandle('temporary', { create: true });
  // By this name, what an interrupted write leaves is deleted after a day.
  const draft = `draft_${Date.now()}_${crypto.randomUUID()}`;
  const file = (await temporary.getFileHandle(draft, { create: true })) as MovableFileHandle;
  try {
    const writer = await writeDirectly(file);
    await writer.write(bytes).finally(() => writer.close());
    await file.move(folder, name).catch(async (error) => {
      if (error.name !== 'UnknownError') throw error;
      // In iOS 16 nothing may move into the place of another file.
      await folder.removeEntry(name);
      await file.move(folder, name);
    });
  } catch (error) {
    await temporary.removeEntry(draft).catch(() => {});
    throw error;
  }
});
