// Builds the service worker beside the page and tells it which files belong to the build.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join, sep } from 'node:path';
import type { Plugin, ResolvedConfig } from 'vite';

/** PDFs come from the network, and so may the large code that reads them. */
const fetchedWhenUsed = /\/pdfjs-dist\//;

export function serviceWorker(source: string): Plugin {
  let config: ResolvedConfig;
  return {
    name: 'service-worker',
    config: () => ({
      build: {
        rolldownOptions: {
          input: { index: 'index.html', sw: source },
          output: {
            entryFileNames: ({ name }) => (name === 'sw' ? 'sw.js' : 'assets/[name]-[hash].js'),
          },
        },
      },
    }),
    configResolved(resolved) {
      config = resolved;
    },
    configureServer(server) {
      server.middlewares.use('/sw.js', async (_, response, next) => {
        try {
          const worker = await server.transformRequest(`/${source}`);
          response.setHeader('Content-Type', 'text/javascript');
          response.end(worker?.code.replace('__BUILD__', '{ id: "development", files: [] }'));
        } catch (error) {
          next(error);
        }
      });
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const folder = config.publicDir;
        const contents = new Map<string, string | Uint8Array>();
        const later = new Set<string>();
        for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
          const file = join(folder, name);
          if (statSync(file).isFile()) contents.set(name.replaceAll(sep, '/'), readFileSync(file));
        }
        for (const [name, output] of Object.entries(bundle)) {
          contents.set(name, output.type === 'chunk' ? output.code : output.source);
          const sources = output.type === 'chunk' ? output.moduleIds : output.originalFileNames;
          if (sources.some((source) => fetchedWhenUsed.test(source))) later.add(name);
        }

        const worker = bundle['sw.js'];
        if (worker.type !== 'chunk') return;

        const id = createHash('sha256');
        const files: string[] = [];
        // In a fixed order, so that the same files are the same build.
        for (const name of [...contents.keys()].sort()) {
          id.update(name).update(contents.get(name) ?? '');
          if (name !== 'sw.js' && !later.has(name))
            files.push(name === 'index.html' ? '/' : encodeURI(`/${name}`));
        }
        worker.code = worker.code.replace(
          '__BUILD__',
          JSON.stringify({ id: id.digest('hex').slice(0, 16), files }),
        );
      },
    },
  };
}
