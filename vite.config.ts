import { execSync } from 'node:child_process';
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join, relative, sep } from 'node:path';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { compress } from './scripts/compress_plugin.ts';
import { serviceWorker } from './scripts/service_worker_plugin.ts';
import { gatewayInDevelopment } from './server/development.ts';

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));

/** The map application, built before; offline it is copied on the phone file by file. */
const mapFolder = 'assets/dist_outline';
if (!existsSync(mapFolder)) execSync('npm run map');
const mapFiles = readdirSync(mapFolder, { recursive: true, withFileTypes: true })
  .filter((entry) => entry.isFile() && !entry.name.startsWith('.DS_'))
  .map((entry) => relative(mapFolder, join(entry.parentPath, entry.name)).replaceAll(sep, '/'));

/** What the application's sources need wherever they run, in tests too. */
export const sources = {
  resolve: { alias: { '@': `${import.meta.dirname}/src` } },
  define: {
    __APP_VERSION__: JSON.stringify(version),
    __MAP_FILES__: JSON.stringify(mapFiles),
  },
  publicDir: 'assets',
};

/** A screen's part of the application: "survey_assisant" of pages/workBench/claimTasks/survey_assisant/. */
const partOf = (module: string) =>
  /\/src\/pages\/(?:workBench\/)?(?:(?:policy|claim)Tasks\/)?([^/]+)\//.exec(module)?.[1] ?? null;

/**
 * A few large files in place of one for every screen and shared module: the phone keeps them all, and
 * on a weak signal each costs a moment. A module goes to the first group that takes it, with all it
 * imports; so no two files need each other, and one that is only ever imported lazily stays alone.
 */
const codeSplitting = {
  groups: [
    { name: 'start', tags: ['$initial' as const] },
    { name: 'kit', test: /\/src\/(?!pages|(?:model|services)\/workbench)/, minShareCount: 2 },
    { name: 'workbench', test: /\/src\/(?:model|services)\/workbench\//, minShareCount: 2 },
    { name: partOf },
  ],
};

export default defineConfig(({ command }) => {
  // The shell may say otherwise, and React's development code is large and slow.
  if (command === 'build') process.env.NODE_ENV = 'production';
  return {
    ...sources,
    plugins: [react(), serviceWorker('src/sw.ts'), compress(), gatewayInDevelopment()],
    // A path without a file is not found, rather than answered with the page.
    appType: 'mpa',
    // A build has hundreds of files, whose names would hide what matters.
    logLevel: command === 'build' ? 'warn' : 'info',
    build: {
      outDir: 'dist/client',
      target: ['chrome111', 'ios16.4'],
      assetsInlineLimit: 0,
      rolldownOptions: { output: { codeSplitting }, checks: { pluginTimings: false } },
    },
    worker: { format: 'es', rolldownOptions: { checks: { pluginTimings: false } } },
    optimizeDeps: {
      // What only a worker needs would be found late, and the page loaded again in the middle of its work.
      entries: ['index.html', 'kit/index.html', 'src/**/*_worker.ts'],
      exclude: ['@sqlite.org/sqlite-wasm'],
    },
    server: { port: 8764 },
  };
});
