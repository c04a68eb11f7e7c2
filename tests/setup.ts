// Every test file starts on a phone that has stored nothing.
//
// Files that run at the same time have a browser profile each. Those that follow one another in a
// profile would find what the one before has left, so it is removed here.
import '@/theme/base.css';
import { inject, vi } from 'vitest';
import './support/guards';

declare module 'vitest' {
  interface ProvidedContext {
    /** How many milliseconds something may take to come true. */
    patience: number;
  }
}

/** The page of the file before may still be letting go of its files. */
async function removeFiles(attempts = 50): Promise<void> {
  const directory = await navigator.storage.getDirectory();
  try {
    for await (const name of directory.keys())
      await directory.removeEntry(name, { recursive: true });
  } catch (error) {
    if (attempts === 0) throw error;
    await new Promise((resolve) => setTimeout(resolve, 20));
    await removeFiles(attempts - 1);
  }
}

localStorage.clear();
// What opens a box later waits by itself until the old one is gone.
for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name!);
await removeFiles();

// A second, as it is by default, is short where several browsers share the machine.
const { waitFor } = vi;
vi.waitFor = (callback, options = inject('patience')) => waitFor(callback, options);
