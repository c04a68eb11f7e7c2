// Unpacking a map package of many small files, beside a worker that writes the same files directly.
import { zipSync } from 'fflate';
import { Wyxarchive } from '@/packages/wyxarchive/wyxarchive';
import { documents } from '@/platform/folders';
import type { Row } from '../row';
import { shortest } from '../shortest';
import { sampleTiles } from '../tiles';

async function unpack(): Promise<void> {
  const isUnpacked = await Wyxarchive.extractZipToDisk('tiles.zip', 'unpacked');
  if (!isUnpacked) throw new Error('The sample package is damaged');
}

export default async function measureUnpacking(): Promise<Row[]> {
  await documents.write('tiles.zip', zipSync(sampleTiles()) as Uint8Array<ArrayBuffer>);
  const worker = new Worker(new URL('../tiles_worker.ts', import.meta.url), { type: 'module' });
  const write = () =>
    new Promise((resolve, reject) => {
      worker.onmessage = resolve;
      worker.onerror = ({ message }) => reject(new Error(message));
      worker.postMessage('write');
    });

  // In turn, since the disk has faster and slower minutes.
  let beside = Number.POSITIVE_INFINITY;
  let measured = Number.POSITIVE_INFINITY;
  for (let run = 0; run < 3; run++) {
    beside = Math.min(beside, await shortest(1, write));
    measured = Math.min(measured, await shortest(1, unpack));
  }
  worker.terminate();
  await documents.clear();
  return [{ what: 'unpacking 5000 map tiles', measured, beside, atMost: 2 * beside }];
}
