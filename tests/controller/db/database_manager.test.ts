import { expect, test, vi } from 'vitest';
import { DatabaseManager } from '@/controller/db/database_manager';

const application = { dbNmae: 'hesuitong.db' };

test('a statement that fails gives an empty result', async () => {
  expect(await DatabaseManager.query('select * from missing')).toEqual([]);
  expect(await DatabaseManager.insert('insert into missing values (1)')).toBe(0);
  expect(await DatabaseManager.update('update missing set a = 1')).toBe(0);
  expect(await DatabaseManager.delete('delete from missing')).toBe(0);
});

test('rows go in and out; a table that cannot be changed leaves them as they are', async () => {
  expect(
    await DatabaseManager.createTab('create table layer (id integer primary key, pac text)'),
  ).toBe(true);
  expect(await DatabaseManager.insert('insert into layer (pac) values (?)', ['370000'])).toBe(1);
  expect(await DatabaseManager.insert('insert into layer (pac) values (?)', ['370001'])).toBe(2);
  expect(await DatabaseManager.createTab('alter table layer add column pac text')).toBe(false);
  expect(await DatabaseManager.update('update layer set pac = ? where id > ?', ['1', 0])).toBe(2);
  expect(await DatabaseManager.delete('delete from layer where id = ?', [1])).toBe(1);
  expect(await DatabaseManager.query('select * from layer')).toEqual([{ id: 2, pac: '1' }]);
});

test('the log shows rows without the numbers of people', async () => {
  const info = vi.spyOn(console, 'info').mockReturnValue();
  await DatabaseManager.createTab('create table people (name, mobile)', application);
  await DatabaseManager.insert("insert into people values ('a', '13800001234')", null, application);
  await DatabaseManager.query('select * from people', null, application);
  expect(info).toHaveBeenCalledWith('select * from people', '[{"name":"a"}]');
  await DatabaseManager.runOrFail("select 'a' as name, '13800001234' as mobile", []);
  expect(info).toHaveBeenLastCalledWith(expect.anything(), '[{"name":"a"}]');
});

test('every name but "gis.db" means the application database', async () => {
  await DatabaseManager.createTab('create table only_here (id)', application);
  const find = "select name from sqlite_master where name = 'only_here'";
  expect(await DatabaseManager.query(find, null, { dbNmae: 'any' })).toHaveLength(1);
  expect(await DatabaseManager.query(find)).toEqual([]);
});

test('what was closed opens again with the next operation; deleted maps begin anew', async () => {
  await DatabaseManager.createTab('create table plot (id)');
  await DatabaseManager.insert('insert into plot values (1)');
  await DatabaseManager.close();
  expect(await DatabaseManager.query('select * from plot')).toEqual([{ id: 1 }]);

  await DatabaseManager.deleteMaps();
  await DatabaseManager.close();
  expect(await DatabaseManager.query('select * from sqlite_master')).toEqual([]);
});
