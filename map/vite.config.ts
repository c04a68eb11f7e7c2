// Builds the map application, which runs in a frame of its own: online from the built files, offline
// from the phone. Its addresses are therefore relative to its page.
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vite';

// The shell may say otherwise, and React's development code is large and slow.
process.env.NODE_ENV = 'production';

const root = `${import.meta.dirname}/..`;

export default defineConfig({
  root: import.meta.dirname,
  base: './',
  publicDir: false,
  logLevel: 'warn',
  resolve: { alias: { '@': `${root}/src` } },
  plugins: [react()],
  build: {
    outDir: `${root}/assets/dist_outline`,
    emptyOutDir: true,
    target: ['chrome111', 'ios16.4'],
    // It comes from the phone.
    chunkSizeWarningLimit: 1000,
  },
});
