// Unpacks one zip package beside the page; only `wyxarchive.ts` talks to it.
import { type FileEntry, ZipReader } from '@zip.js/zip.js/lib/zip-core-reader.js';
import { Inflate, inflateSync } from 'fflate';
import {
  type FileAccess,
  type FileWriter,
  openFile,
  replaceFile,
  replacesFiles,
} from '@/platform/file_access';
import { documents } from '@/platform/folders';
import { answerTask } from '@/platform/worker_task';
import { crc32 } from './crc32';

export interface Task {
  zipPath: string;
  destinationPath: string;
}

/** Files written side by side, since the browser takes a while to open and close each. */
const lanes = 8;
/** Files up to this size are unpacked in one go, which takes a third of the time. */
const smallBytes = 1 << 20;
/** Larger ones go through memory in such pieces; packed, one may hold a thousand times as much. */
const pieceBytes = 1 << 16;

const localHeaderBytes = 30;
const stored = 0;
const deflated = 8;

answerTask((task: Task, signal) =>
  extract(task, signal).catch((error) => {
    // The storage fails with a DOMException; every other error is the package's own.
    if (error instanceof DOMException) throw error;
    return false;
  }),
);

async function extract({ zipPath, destinationPath }: Task, signal: AbortSignal): Promise<boolean> {
  const zip = await openFile(zipPath);
  try {
    // A name that leads out of the destination fails here, before anything is written.
    for await (const _ of listEntries(zip));

    const entries = listEntries(zip);
    const work = Array.from({ length: lanes }, async () => {
      for await (const entry of entries) {
        signal.throwIfAborted();
        if (!entry.directory) await unpack(zip, entry, destinationPath);
      }
    });
    await Promise.allSettled(work);
    await Promise.all(work);
    return true;
  } finally {
    zip.close();
  }
}

function listEntries(zip: FileAccess) {
  // As much of a source as it takes to read the list.
  const source = {
    size: zip.getSize(),
    readUint8Array: async (at: number, length: number) => read(zip, at, length),
  };
  return new ZipReader(source as never, {
    // Names that are not in UTF-8 were written on a Chinese Windows.
    decodeText: (name, encoding) =>
      encoding === 'cp437' ? new TextDecoder('gbk').decode(name) : undefined,
    normalizeFilename: (name) => name.replaceAll('\\', '/'),
  }).getEntriesGenerator();
}

async function unpack(zip: FileAccess, entry: FileEntry, destinationPath: string): Promise<void> {
  const file = await createFile(`${destinationPath}/${entry.filename}`);
  try {
    let sum = 0;
    for (const bytes of contentOf(zip, entry)) {
      sum = crc32(bytes, sum);
      await file.write(bytes);
    }
    if (sum !== entry.crc32) throw new Error(`${entry.filename} is damaged`);
    await file.close();
  } catch (error) {
    await file.abort();
    throw error;
  }
}

/** The unpacked bytes of a file, in pieces when it is large. */
function* contentOf(zip: FileAccess, entry: FileEntry): Generator<Uint8Array<ArrayBuffer>> {
  const { filename, offset, compressedSize, uncompressedSize, compressionMethod: method } = entry;
  if (entry.encrypted || (method !== stored && method !== deflated)) {
    throw new Error(`${filename} can't be read`);
  }
  const header = new DataView(read(zip, offset, localHeaderBytes).buffer);
  let at = offset + localHeaderBytes + header.getUint16(26, true) + header.getUint16(28, true);
  const end = at + compressedSize;

  if (method === deflated && Math.max(compressedSize, uncompressedSize) <= smallBytes) {
    yield inflateSync(read(zip, at, compressedSize), { out: new Uint8Array(uncompressedSize) });
    return;
  }
  let inflated = new Uint8Array();
  const inflate = new Inflate((bytes) => {
    inflated = bytes as typeof inflated;
  });
  while (at < end) {
    const piece = read(zip, at, Math.min(pieceBytes, end - at));
    at += piece.length;
    if (method === deflated) inflate.push(piece, at === end);
    yield method === deflated ? inflated : piece;
  }
}

function read(zip: FileAccess, at: number, length: number): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(length);
  if (zip.read(bytes, { at }) < length) throw new Error('The package ends too early');
  return bytes;
}

/** The folders that files were written into: looking one up takes as long as writing a file. */
const folders = new Map<string, Promise<FileSystemDirectoryHandle>>();

async function createFile(path: string): Promise<FileWriter> {
  const end = path.lastIndexOf('/');
  const parent = path.slice(0, end);
  let folder = folders.get(parent);
  if (!folder) {
    folder = documents.directory(parent, true);
    folders.set(parent, folder);
  }
  const name = path.slice(end + 1);
  if (!replacesFiles) return replaceFile(await folder, name);
  return (await (await folder).getFileHandle(name, { create: true })).createWritable();
}
