// Runs everything that must hold before a change lands, and stops at the first failure.
import { execSync } from 'node:child_process';

// A build that inherits the test environment would contain React's development code.
const { NODE_ENV: _, ...env } = process.env;

for (const command of [
  'biome ci --error-on-warnings',
  'tsc',
  'tsc -p tsconfig.worker.json',
  'tsc -p tsconfig.node.json',
  'vitest run',
  'npm run build',
  'playwright test',
]) {
  console.log(`\n> ${command}`);
  try {
    execSync(command, { stdio: 'inherit', env });
  } catch {
    process.exit(1);
  }
}
