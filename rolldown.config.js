import { defineConfig } from 'rolldown';

export default defineConfig({
  input: 'server/main.ts',
  platform: 'node',
  output: { dir: 'dist/server', cleanDir: true },
});
