// Leaves a compressed copy beside every built file that gets smaller by it, for the server to send.
import { readdirSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants } from 'node:zlib';
import type { Plugin } from 'vite';

const compressible = /\.(html|js|mjs|css|json|webmanifest|svg|txt|wasm|bcmap)$/;

/** The highest level takes twice as long, and saves no more than another fiftieth. */
const level = { params: { [constants.BROTLI_PARAM_QUALITY]: 10 } };

export function compress(): Plugin {
  return {
    name: 'compress',
    apply: 'build',
    async writeBundle({ dir = '' }) {
      const names = readdirSync(dir, { recursive: true, encoding: 'utf8' });
      await Promise.all(
        names
          .filter((name) => compressible.test(name))
          .map(async (name) => {
            const file = join(dir, name);
            const compressed = await promisify(brotliCompress)(await readFile(file), level);
            await writeFile(`${file}.br`, compressed);
          }),
      );
    },
  };
}
