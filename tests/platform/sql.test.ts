import { afterEach, beforeEach, expect, test } from 'vitest';
import {
  closeDatabase,
  DatabaseUnavailable,
  deleteDatabase,
  openDatabase,
  type SqlDatabase,
} from '@/platform/sql';

const path = '/databases/test.db';
let database: SqlDatabase;

beforeEach(async () => {
  database = await openDatabase(path);
});
afterEach(() => deleteDatabase(path));

/** The values of all rows in one list. */
const values = async (sql: string) =>
  (await database.run(sql)).rows.flatMap((row) => Object.values(row));

test('statements run in the order in which they were issued', async () => {
  database.run('create table note (line)');
  for (let line = 0; line < 50; line++) database.run('insert into note values (?)', [line]);
  const before = values('select count(*) from note');
  database.run('delete from note where line >= 10');
  closeDatabase(path);
  const after = openDatabase(path).then(() => values('select count(*) from note'));
  expect([await before, await after]).toEqual([[50], [10]]);

  await deleteDatabase(path);
  await expect(values('select count(*) from note')).rejects.toThrow('no such table');
});

test('a value comes back as it was stored', async () => {
  const stored = ['保险🌾', '\uFEFFa\0b', '', 0, -1.5, 2 ** 40, null, new Uint8Array([0, 255])];
  await database.run('create table kept (value)');
  for (const value of [...stored, true]) await database.run('insert into kept values (?)', [value]);
  expect(await values('select value from kept')).toEqual([...stored, 1]);
});

test('a statement tells its own new row and number of changed rows, not those of earlier ones', async () => {
  await database.run('create table plot (id integer primary key, code text unique)');
  const insert = 'insert or ignore into plot (code) values (?)';
  expect(await database.run(insert, ['a'])).toMatchObject({ rowId: 1, changes: 1 });
  expect(await database.run(insert, ['b'])).toMatchObject({ rowId: 2, changes: 1 });
  expect(await database.run(insert, ['b'])).toMatchObject({ rowId: 0, changes: 0 });
  expect(await database.run("update plot set code = code || '!'")).toMatchObject({ changes: 2 });
  expect(await database.run('create table other (id)')).toMatchObject({ changes: 0 });
});

test('a repeated query follows a changed table', async () => {
  const query = () => database.run('select * from layer where pac = ?', ['370000']);
  await database.run('create table layer (pac text)');
  await database.run("insert into layer values ('370000')");
  await query();
  await database.run('alter table layer add column minzoom text');
  expect((await query()).rows).toEqual([{ pac: '370000', minzoom: null }]);
});

test('of a transaction all statements hold, or none', async () => {
  await database.run('create table user (name text not null)');
  await database.run("insert into user values ('李')");
  const replaceBy = (name: string | null) =>
    database.transaction([['delete from user'], ['insert into user values (?)', [name]]]);
  await expect(replaceBy(null)).rejects.toThrow('NOT NULL');
  expect(await values('select name from user')).toEqual(['李']);
  await replaceBy('王');
  expect(await values('select name from user')).toEqual(['王']);
});

test('a file that cannot be opened is an error, not a database in memory', async () => {
  const tooLong = `/databases/${'x'.repeat(600)}.db`;
  await expect(openDatabase(tooLong)).rejects.toThrow(DatabaseUnavailable);
});

test('a value that no statement can have disturbs none under way', async () => {
  await database.run('create table number (value)');
  const underWay = database.run(
    `with recursive counted(value) as (select 1 union all select value + 1 from counted limit 50000)
     insert into number select value from counted`,
  );
  // The next call goes out with a message of its own.
  await new Promise((next) => setTimeout(next));
  await expect(database.run('select ?', [() => {}])).rejects.toThrow(DatabaseUnavailable);
  expect(await underWay).toMatchObject({ changes: 50_000 });
  expect(await values('select count(*) from number')).toEqual([50_000]);
});
