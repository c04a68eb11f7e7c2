// Writes the files of the sample package as fast as the browser can.
import { documents } from '@/platform/folders';
import { sampleTiles, tileFolders } from './tiles';

const tiles = Object.entries(sampleTiles());

self.onmessage = async () => {
  const folders = await Promise.all(
    Array.from({ length: tileFolders }, (_, name) => documents.directory(`direct/${name}`, true)),
  );
  const remaining = tiles.values();
  const lanes = Array.from({ length: 8 }, async () => {
    for (const [path, picture] of remaining) {
      const [folder = '', name = ''] = path.split('/');
      const file = await folders[Number(folder)]!.getFileHandle(name, { create: true });
      const writable = await file.createWritable();
      await writable.write(picture);
      await writable.close();
    }
  });
  await Promise.all(lanes);
  postMessage('written');
};
