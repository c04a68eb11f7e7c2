// Installs what a fresh clone is missing: the packages and, with --browser, Chromium.
import { execSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { chromiumPath } from './chromium.mjs';

/** @param {string} command */
const run = (command) => execSync(command, { stdio: 'inherit' });
/** @param {string} file */
const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);

if (changed('node_modules/.package-lock.json') < changed('package-lock.json')) {
  run('npm ci --include=dev');
}

if (process.argv.includes('--browser') && !chromiumPath()) {
  if (process.getuid?.() === 0 && existsSync('/etc/debian_version')) {
    run('apt-get update -qq && apt-get install -y -qq --no-install-recommends chromium');
  } else {
    console.error('The tests need Chromium: install it, or name its program in CHROMIUM_PATH.');
    process.exit(1);
  }
}
