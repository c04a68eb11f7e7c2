// The phone's folders for the application's own files, in the origin's private file system.

/** A file or folder that lies at a path. */
type Entry = FileSystemFileHandle | FileSystemDirectoryHandle;

const isMissing = (error: unknown) =>
  error instanceof DOMException && ['NotFoundError', 'TypeMismatchError'].includes(error.name);

/** Whether a text is a path such as "gis/images/T1/a.jpg", which doesn't lead out of its folder. */
export const isPath = (text: string) =>
  !text.includes('\\') && !text.split('/').some((name) => name === '.' || name === '..');

function namesOf(path: string): string[] {
  if (!isPath(path)) throw new Error(`Not a path of this folder: ${path}`);
  return path.split('/').filter((name) => name !== '');
}

class Folder {
  constructor(private readonly name: string) {}

  /** The folder at a path; a missing one is made only when asked for. */
  async directory(path = '', create = false): Promise<FileSystemDirectoryHandle> {
    let directory = await navigator.storage.getDirectory();
    for (const name of [this.name, ...namesOf(path)]) {
      directory = await directory.getDirectoryHandle(name, { create });
    }
    return directory;
  }

  /** The file at a path; null when there is none, or nothing in it. */
  async read(path: string): Promise<File | null> {
    try {
      const [directory, name] = await this.locate(path);
      const file = await (await directory.getFileHandle(name)).getFile();
      // A first write that was interrupted leaves an empty file.
      return file.size > 0 ? file : null;
    } catch (error) {
      if (isMissing(error)) return null;
      throw error;
    }
  }

  /** Replaces a file whole: until everything is written the old one stays. */
  async write(path: string, content: FileSystemWriteChunkType): Promise<void> {
    const [directory, name] = await this.locate(path, true);
    const file = await directory.getFileHandle(name, { create: true });
    const writable = await file.createWritable();
    try {
      await writable.write(content);
      await writable.close();
    } catch (error) {
      await writable.abort().catch(() => {});
      throw error;
    }
  }

  /** Deletes a file or a folder with all that is in it; what is gone already is fine. */
  async delete(path: string): Promise<void> {
    try {
      const [directory, name] = await this.locate(path);
      await directory.removeEntry(name, { recursive: true });
    } catch (error) {
      if (!isMissing(error)) throw error;
    }
  }

  /** Deletes everything. */
  async clear(): Promise<void> {
    const directory = await this.directory('', true);
    for await (const name of directory.keys()) {
      await directory.removeEntry(name, { recursive: true });
    }
  }

  /** The bytes of a file, or of all files in a folder. `known` has those of folders in it, such as "/maps". */
  async size(path = '', known = new Map<string, number>()): Promise<number> {
    try {
      if (namesOf(path).length === 0) return await sizeOf(await this.directory(), known);
      const [directory, name] = await this.locate(path);
      const file = await directory.getFileHandle(name).catch(() => null);
      return await sizeOf(file ?? (await directory.getDirectoryHandle(name)), known);
    } catch (error) {
      if (isMissing(error)) return 0;
      throw error;
    }
  }

  private async locate(path: string, create = false): Promise<[FileSystemDirectoryHandle, string]> {
    const names = namesOf(path);
    const name = names.pop();
    if (!name) throw new Error('A path names a file or a folder');
    return [await this.directory(names.join('/'), create), name];
  }
}

async function sizeOf(entry: Entry, known: Map<string, number>, path = ''): Promise<number> {
  if (entry.kind === 'file') return (await entry.getFile()).size;
  const bytes = known.get(path);
  if (bytes !== undefined) return bytes;
  // Side by side: one after the other, the thousands of files of a map take seconds.
  const sizes: Promise<number>[] = [];
  for await (const inner of entry.values()) {
    sizes.push(sizeOf(inner as Entry, known, `${path}/${inner.name}`));
  }
  return (await Promise.all(sizes)).reduce((sum, size) => sum + size, 0);
}

/** What exists nowhere else: photos, map packages, the offline map. */
export const documents = new Folder('documents');

/** What may be deleted at any time. */
export const temporary = new Folder('temporary');

/** Files on their way to another folder, where the browser can't replace them there. */
export const drafts = new Folder('drafts');
