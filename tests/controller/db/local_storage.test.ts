import { afterEach, expect, test, vi } from 'vitest';
import { LocalStorage } from '@/controller/db/local_storage';
import { SqlManager } from '@/controller/db/sql_manager';
import { openDatabase } from '@/platform/sql';

afterEach(() => LocalStorage.remove());

const storedRows = async () => {
  const database = await openDatabase('/databaseshesuitong.db');
  return (await database.run('select code, val from t_base_config')).rows;
};

test('a fresh installation has no record; a record replaces the one before', async () => {
  expect(await LocalStorage.get()).toBeNull();
  await LocalStorage.replace('{"userCode":"u1"}');
  await LocalStorage.replace('{"userCode":"u2"}');
  await SqlManager.close();
  expect(await LocalStorage.get()).toBe('{"userCode":"u2"}');
  expect(await storedRows()).toEqual([{ code: 'USER_INFO', val: '{"userCode":"u2"}' }]);
  await LocalStorage.remove();
  expect(await storedRows()).toEqual([]);
});

test('the old record stays when the new one cannot be stored', async () => {
  await LocalStorage.replace('old');
  const database = await SqlManager.getCurrentDatabase();
  await database.run(
    `create trigger full before insert on t_base_config when new.val = 'new'
     begin select raise(abort, 'no room'); end`,
  );
  await expect(LocalStorage.replace('new')).rejects.toThrow('no room');
  expect(await LocalStorage.get()).toBe('old');
});

test('no log line holds the record', async () => {
  const info = vi.spyOn(console, 'info').mockReturnValue();
  await LocalStorage.replace('{"password":"geheim"}');
  await LocalStorage.get();
  expect(info).toHaveBeenCalled();
  expect(JSON.stringify(info.mock.calls)).not.toContain('geheim');
});
