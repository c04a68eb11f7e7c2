// Unpacking a map package of many small files, beside a worker that writes the same files directly.
import { zipSync } from 'fflate';
import { Wyxarchive } from '@/packages/wyxarchive/wyxarchive';
import { documents } from '@/platform/folders';
import { shortest } from './shortest';
import { sampleTiles } from './tiles';

async function unpack(): Promise<void> {
  const isUnpacked = await Wyxarchive.extractZipToDisk('tiles.zip', 'unpacked');
  if (!isUnpacked) throw new Error('The sample package is damaged');
}

export async function measureUnpacking(): Promise<{ application: number; engine: number }> {
  await documents.write('tiles.zip', zipSync(sampleTiles()) as Uint8Array<ArrayBuffer>);
  const worker = new Worker(new URL('./tiles_worker.ts', import.meta.url), { type: 'module' });
  const write = () =>
    new Promise((resolve, reject) => {
      worker.onmessage = resolve;
      worker.onerror = ({ message }) => reject(new Error(message));
      worker.postMessage('write');
    });

  // In turn, since the disk has faster and slower minutes.
  const times = { application: Number.POSITIVE_INFINITY, engine: Number.POSITIVE_INFINITY };
  for (let run = 0; run < 3; run++) {
    times.engine = Math.min(times.engine, await shortest(1, write));
    times.application = Math.min(times.application, await shortest(1, unpack));
  }
  worker.terminate();
  await documents.clear();
  return times;
}
