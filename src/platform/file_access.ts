// Direct access to a document, for workers: what is written is on the phone at once.
import { documents, drafts } from './folders';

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
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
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

/** Writes all of the bytes and tells where they end; a full phone may take less, without an error. */
export function writeAt(at: number, bytes: Uint8Array, file: FileAccess): number {
  if (file.write(bytes, { at }) === bytes.length) return at + bytes.length;
  throw new DOMException('The phone is full', 'QuotaExceededError');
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

/** Much longer than it takes to write a file. */
const hourMs = 3_600_000;

/** Where drafts lie. Their names tell when they were begun, and those that ended pages have left go. */
async function openDrafts(): Promise<FileSystemDirectoryHandle> {
  const folder = await drafts.directory('', true);
  for await (const name of folder.keys()) {
    if (Number.parseInt(name, 10) < Date.now() - hourMs) await drafts.delete(name);
  }
  return folder;
}

let folderOfDrafts: Promise<FileSystemDirectoryHandle> | undefined;

/** Replaces a file without `createWritable`: until it is closed, a draft lies elsewhere, and the old one stays. */
export async function replaceFile(
  folder: FileSystemDirectoryHandle,
  name: string,
): Promise<FileWriter> {
  folderOfDrafts ??= openDrafts();
  const draftName = `${Date.now()}_${crypto.randomUUID()}`;
  const parent = await folderOfDrafts;
  const draft = (await parent.getFileHandle(draftName, { create: true })) as DirectFileHandle;
  const access = await draft.createSyncAccessHandle();
  let end = 0;
  return {
    async write(bytes) {
      end = writeAt(end, bytes, access);
    },
    async close() {
      access.close();
      await draft.move(folder, name).catch(async (error) => {
        if (error.name !== 'UnknownError') throw error;
        // In iOS 16 nothing may move into the place of another file.
        await folder.removeEntry(name);
        await draft.move(folder, name);
      });
    },
    async abort() {
      access.close();
      await drafts.delete(draftName);
    },
  };
}
