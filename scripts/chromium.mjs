// The Chromium that the tests and the benchmark drive.
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright';

const names = ['chromium', 'chromium-browser', 'google-chrome-stable', 'google-chrome'];

/** @returns {string | undefined} where the machine has one of its own */
export function installedChromium() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH;
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      const file = join(folder, name);
      try {
        accessSync(file, constants.X_OK);
        return file;
      } catch {}
    }
  }
}

/** A made-up camera stands in for the phone's, and needs no permission. */
export const launchOptions = {
  executablePath: installedChromium() ?? chromium.executablePath(),
  // Without a language it can't read photos from a folder with a Chinese name.
  env: { ...process.env, LC_ALL: 'C.UTF-8' },
  args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
};
