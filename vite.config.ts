import { readFileSync } from 'node:fs';
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { compress } from './scripts/compress_plugin.ts';
import { serviceWorker } from './scripts/service_worker_plugin.ts';
import { gatewayInDevelopment } from './server/development.ts';

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));

export default defineConfig({
  plugins: [react(), serviceWorker('src/sw.ts'), compress(), gatewayInDevelopment()],
  resolve: { alias: { '@': `${import.meta.dirname}/src` } },
  define: { __APP_VERSION__: JSON.stringify(version) },
  publicDir: 'assets',
  build: { outDir: 'dist/client', target: 'chrome111', assetsInlineLimit: 0 },
  worker: { format: 'es' },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  server: { port: 8764 },
});
