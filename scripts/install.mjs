// Installs what a fresh clone is missing: the packages and, with --browser, Chromium.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';

// 20.19 and 22.12 have brought this. For an older Node, npm leaves out the build tool's own program, and the build
// then blames npm.
if (!process.features.require_module) {
  console.error(`Node ${process.versions.node} is too old: 20.19, 22.12 or newer is needed.`);
  process.exit(1);
}

/** @param {string} command */
function run(command) {
  const { status } = spawnSync(command, { shell: true, stdio: 'inherit' });
  if (status !== 0) process.exit(1);
}

/** @param {string} file */
const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);

// npm writes the first file when it has installed everything that the second one lists.
if (changed('node_modules/.package-lock.json') < changed('package-lock.json')) {
  run('npm ci --include=dev --no-audit --no-fund --loglevel=error');
}

// Only now are the packages there that the module needs.
if (process.argv.includes('--browser') && !(await import('./chromium.mjs')).installedChromium()) {
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    run(
      'apt-get update -qq && apt-get install -y -qq --no-install-recommends chromium fonts-noto-cjk',
    );
  } else {
    run('npx playwright install chromium --no-shell');
  }
}
