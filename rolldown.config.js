import { existsSync } from 'node:fs';
import { defineConfig } from 'rolldown';

export default defineConfig({
  input: ['server/main.ts', 'server/bench.ts'].filter(existsSync),
  platform: 'node',
  output: { dir: 'dist/server', cleanDir: true },
});
