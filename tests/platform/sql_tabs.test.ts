// The databases as several tabs see them, or one tab after another.
import { expect, onTestFinished, test } from 'vitest';
import type * as Sql from '@/platform/sql';

const path = '/databases/test.db';

/** A page of the application with its own memory and worker; closing it ends both. */
async function openTab() {
  const frame = document.body.appendChild(document.createElement('iframe'));
  onTestFinished(async () => {
    frame.remove();
    await navigator.locks.request('databases', () => {});
  });
  const page = frame.contentWindow as unknown as typeof globalThis;
  const sql: typeof Sql = await page.eval("import('/src/platform/sql.ts')");
  return { ...sql, page, close: () => frame.remove() };
}

test('a second tab is refused while the first is open, and then finds what that one stored', async () => {
  const first = await openTab();
  const photos = await first.openDatabase(path);
  await photos.run('create table photo (name text)');
  await photos.run('insert into photo values (?)', ['麦田.jpg']);

  const second = await openTab();
  expect(await second.claimDatabases()).toBe(false);

  // As in a reload: the new page asks before the old one has let go.
  const claim = second.claimDatabases();
  first.close();
  expect(await claim).toBe(true);
  const { rows } = await (await second.openDatabase(path)).run('select * from photo');
  expect(rows).toEqual([{ name: '麦田.jpg' }]);
});

test('files that a closing page still holds are waited for, and lose nothing', async () => {
  const first = await openTab();
  await (await first.openDatabase(path)).run('create table kept (id)');
  first.close();

  const holder = new Worker(URL.createObjectURL(new Blob([`(${holdFile})()`])));
  await new Promise((held) => {
    holder.onmessage = held;
  });
  const database = await (await openTab()).openDatabase(path);
  expect((await database.run('select name from sqlite_master')).rows).toContainEqual({
    name: 'kept',
  });
});

/** Runs in a worker: takes one of the database files and lets go of it half a second later. */
async function holdFile() {
  const root = await navigator.storage.getDirectory();
  const pool = await (await root.getDirectoryHandle('databases')).getDirectoryHandle('.opaque');
  for await (const file of pool.values()) {
    // biome-ignore lint/suspicious/noExplicitAny: the types of a page lack what only workers have
    const access = await (file as any).createSyncAccessHandle();
    postMessage('held');
    setTimeout(() => access.close(), 500);
    return;
  }
}

test('a start of the engine that fails fails the calls under way, and the next call tries again', async () => {
  const { page, openDatabase, DatabaseUnavailable } = await openTab();
  const expectFailure = async (reason = '') => {
    const calls = [openDatabase(path), openDatabase('/databases/other.db')];
    for (const call of calls) {
      const error = await call.catch((error) => error);
      expect(error).toBeInstanceOf(DatabaseUnavailable);
      expect(error.message).toContain(reason);
    }
  };

  const { Worker } = page;
  page.Worker = class extends Worker {
    constructor() {
      super('/no-such-script.js');
    }
  };
  await expectFailure();
  page.Worker = Worker;

  // A file where the engine's folder belongs.
  const root = await navigator.storage.getDirectory();
  await root.removeEntry('databases', { recursive: true }).catch(() => {});
  await root.getFileHandle('databases', { create: true });
  await expectFailure('TypeMismatchError');
  await root.removeEntry('databases');

  const database = await openDatabase(path);
  expect((await database.run('select 1 as one')).rows).toEqual([{ one: 1 }]);
});
