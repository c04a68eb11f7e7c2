// Every test starts on a phone that has stored nothing, with nobody signed in and nothing on the screen.
//
// Files that run at the same time have a browser profile each. Those that follow one another in a
// profile would find what the one before has left, as would the tests of one file.
import { afterEach, beforeEach, vi } from 'vitest';
import { page } from 'vitest/browser';
// It takes down what is drawn, before anything else is put back.
import 'vitest-browser-react';
import {
  cacheBox,
  dataBox,
  imageBox,
  offlineBox,
  policyBox,
  userBox,
} from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { LocalStorage } from '@/controller/db/local_storage';
import { databasesDirectory } from '@/controller/db/sql_manager';
import { navigator as screens } from '@/controller/router/navigator';
import { AuthService } from '@/controller/session/auth_service';
import { ConfigList } from '@/model/common/config_data';
import { Box } from '@/platform/boxes';
import { deleteDatabase } from '@/platform/sql';
import { Config } from '@/services/api/config';
import { LocationManager } from '@/services/common/location_manager';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import styles from '@/utils/alert.module.css';

/** Who has had the files may still be letting go of them. */
async function removeFiles(kept?: string, attempts = 50): Promise<void> {
  const directory = await navigator.storage.getDirectory();
  try {
    for await (const name of directory.keys()) {
      if (name !== kept) await directory.removeEntry(name, { recursive: true });
    }
  } catch (error) {
    if (attempts === 0) throw error;
    await new Promise((resolve) => setTimeout(resolve, 20));
    await removeFiles(kept, attempts - 1);
  }
}

localStorage.clear();
// What opens a box later waits by itself until the old one is gone.
for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name!);
await removeFiles();

const { innerWidth: width, innerHeight: height } = window;
const boxes = [userBox, dataBox, cacheBox, offlineBox, policyBox, imageBox];

// The clock stands still, lest "today" be another day for the end of a test than for its start.
const now = Date.now();
vi.setSystemTime(now);
afterEach(() => vi.useRealTimers().setSystemTime(now));

beforeEach(async () => {
  for (const toast of document.querySelectorAll(`.${styles.toast}`)) toast.remove();
  for (const screen of screens.open) screen.close();
  screens.screens = [];
  LocationManager.stopLocation();
  LocationManager.listener = null;
  // An empty list would change nothing.
  Config.refresh([new ConfigList()]);

  if (innerWidth !== width || innerHeight !== height) await page.viewport(width, height);

  // Who has used the databases holds them. The others needn't start the engine.
  const { held } = await navigator.locks.query();
  if (held?.some(({ name }) => name === 'databases')) {
    await AuthService.loginOut();
    await LocalStorage.remove();
    await DownloadManager.clear();
    await DatabaseManager.deleteMaps();
    await deleteDatabase(`${databasesDirectory}/hesuitong.db`);
  }
  await Promise.all(boxes.map((name) => Box.opened(name)?.clear()));
  localStorage.clear();
  await removeFiles('databases');
});
