// Direct access to a document, for workers: what is written is on the phone at once.
import { documents } from './folders';

/** What we use of the browser's own access handle, whose types only workers know. */
export interface FileAccess {
  /** How many bytes were there to read. */
  read(bytes: Uint8Array, place: { at: number }): number;
  write(bytes: Uint8Array, place: { at: number }): number;
  truncate(size: number): void;
  getSize(): number;
  close(): void;
}

interface DirectFileHandle extends FileSystemFileHandle {
  createSyncAccessHandle(): Promise<FileAccess>;
}

/** The browser may never answer for a handle that was garbage-collected meanwhile. */
const opened: FileSystemFileHandle[] = [];

/** Opens a file for this worker alone, until it is closed; a missing one is made only when asked for. */
export async function openFile(path: string, create = false): Promise<FileAccess> {
  const file = await fileAt(path, create);
  opened.push(file);
  return file.createSyncAccessHandle();
}

async function fileAt(path: string, create = false): Promise<DirectFileHandle> {
  const end = path.lastIndexOf('/') + 1;
  const directory = await documents.directory(path.slice(0, end), create);
  return (await directory.getFileHandle(path.slice(end), { create })) as DirectFileHandle;
}

/** What we use of the browser's own stream into a file. */
export interface FileWriter {
  write(bytes: Uint8Array<ArrayBuffer>): Promise<void>;
  close(): Promise<void>;
  abort(): Promise<void>;
}

/**
 * Whether `createWritable` is there and can be relied on. Safari has it since iOS 26, but it leaves a copy
 * of every file behind, and cuts off what a full phone has no room for without an error. What tells such a
 * browser is that it lacks `remove`, too.
 */
export const replacesFiles = 'remove' in (globalThis.FileSystemFileHandle?.prototype ?? {});

/** Does without it, but an interrupted write leaves half a file. */
export async function writeDirectly(file: FileSystemFileHandle): Promise<FileWriter> {
  const access = await (file as DirectFileHandle).createSyncAccessHandle();
  access.truncate(0);
  let at = 0;
  return {
    async write(bytes) {
      // On a full phone less may be written, without an error.
      if (access.write(bytes, { at }) !== bytes.length) {
        throw new DOMException('The phone is full', 'QuotaExceededError');
      }
      at += bytes.length;
    },
    close: async () => access.close(),
    async abort() {
      access.truncate(0);
      access.close();
    },
  };
}
