// Builds the service worker beside the page and tells it which files belong to the build.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, join, sep } from 'node:path';
import { build, type Plugin, type ResolvedConfig, type Rolldown } from 'vite';

/** PDFs come from the network, and so may the large code that reads them. */
const fetchedWhenUsed = /\/pdfjs-dist\//;

export function serviceWorker(source: string): Plugin {
  let config: ResolvedConfig;
  return {
    name: 'service-worker',
    configResolved(resolved) {
      config = resolved;
    },
    configureServer(server) {
      server.middlewares.use('/sw.js', async (_, response, next) => {
        try {
          const worker = await server.transformRequest(`/${source}`);
          const nothing = '{ id: "development", files: [], drawings: [] }';
          response.setHeader('Content-Type', 'text/javascript');
          response.end(worker?.code.replace('__BUILD__', nothing));
        } catch (error) {
          next(error);
        }
      });
    },
    generateBundle: {
      order: 'post',
      async handler(_, bundle) {
        const contents = new Map<string, string | Uint8Array>();
        const later = new Set<string>();
        const folders: Record<string, Record<string, string>> = {};
        const folder = config.publicDir;
        for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' }).sort()) {
          const file = join(folder, name);
          if (!statSync(file).isFile()) continue;
          const path = name.replaceAll(sep, '/');
          contents.set(path, readFileSync(file));
          if (!path.startsWith('images/') || !path.endsWith('.svg')) continue;
          later.add(path);
          folders[dirname(path)] ??= {};
          folders[dirname(path)]![encodeURI(`/${path}`)] = readFileSync(file, 'utf8');
        }
        // The drawings of a folder in one file: on a weak network each request costs a moment.
        const drawings = Object.entries(folders).map(([folder, texts]) => {
          const name = `${folder.replaceAll('/', '-')}.json`;
          const emitted = this.emitFile({ type: 'asset', name, source: JSON.stringify(texts) });
          return `/${this.getFileName(emitted)}`;
        });

        for (const [name, output] of Object.entries(bundle)) {
          contents.set(name, output.type === 'chunk' ? output.code : output.source);
          const sources = output.type === 'chunk' ? output.moduleIds : output.originalFileNames;
          if (sources.some((source) => fetchedWhenUsed.test(source))) later.add(name);
        }

        const worker = await buildWorker(source, config);
        contents.set('sw.js', worker);
        const id = createHash('sha256');
        const files: string[] = [];
        // In a fixed order, so that the same files are the same build.
        for (const name of [...contents.keys()].sort()) {
          id.update(name).update(contents.get(name) ?? '');
          if (name !== 'sw.js' && !later.has(name))
            files.push(name === 'index.html' ? '/' : encodeURI(`/${name}`));
        }
        const kept = { id: id.digest('hex').slice(0, 16), files, drawings };
        this.emitFile({
          type: 'asset',
          fileName: 'sw.js',
          source: worker.replace('__BUILD__', () => JSON.stringify(kept)),
        });
      },
    },
  };
}

/** On its own, so that it shares no file with the page. */
async function buildWorker(
  input: string,
  { define, resolve, build: { target } }: ResolvedConfig,
): Promise<string> {
  const result = await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    define,
    resolve: { alias: resolve.alias },
    build: { write: false, target, rolldownOptions: { input } },
  });
  const [worker] = (result as Rolldown.RolldownOutput).output;
  return worker.code;
}
