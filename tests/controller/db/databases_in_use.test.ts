// In a file of its own: a page that has had the databases keeps them.
import { expect, test } from 'vitest';
import { DatabaseManager } from '@/controller/db/database_manager';

test('a database that another tab has is an error until that tab lets go', async () => {
  let letGo = () => {};
  const busy = new Promise<void>((resolve) => {
    letGo = resolve;
  });
  navigator.locks.request('databases', () => busy);
  const refused = [
    DatabaseManager.query('select 1'),
    DatabaseManager.createTab('create table a (b)'),
  ];
  await expect(refused[0]).rejects.toThrow('Another tab');
  expect(await refused[1]).toBe(false);
  letGo();
  expect(await DatabaseManager.query('select 1 as one')).toEqual([{ one: 1 }]);
});
