// Runs everything that must hold before a change lands, and stops at the first failure.
import { spawnSync } from 'node:child_process';

// Whatever the shell says, tests run with React's development code.
const { NODE_ENV: _, ...others } = process.env;
const env = { ...others, ALL_TESTS: 'true' };

for (const command of [
  'biome ci --error-on-warnings',
  'tsc',
  'tsc -p tsconfig.worker.json',
  'tsc -p tsconfig.node.json',
  'npm run map',
  'vitest run',
  'npm run build',
  'playwright test',
]) {
  console.log(`\n> ${command}`);
  const { status } = spawnSync(command, { shell: true, stdio: 'inherit', env });
  if (status !== 0) process.exit(1);
}
