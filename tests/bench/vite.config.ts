// Builds the pages that the benchmark puts beside the application, below "/bench/".
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';
import { sources } from '../../vite.config.ts';

export default defineConfig({
  ...sources,
  publicDir: false,
  root: import.meta.dirname,
  base: '/bench/',
  plugins: [react()],
  worker: { format: 'es' },
  build: {
    outDir: '../../dist/bench',
    emptyOutDir: true,
    target: 'chrome111',
    rolldownOptions: {
      input: ['bare.html', 'modules.html', 'season.html'].map((page) => `tests/bench/${page}`),
    },
  },
});
