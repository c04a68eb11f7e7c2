// The SQL that is timed: a long list, many small reads, and writes one after another.
import { shortest } from './shortest';

type Run = (sql: string, args?: unknown[]) => unknown;

const columns = Array.from({ length: 12 }, (_, index) => `column${index}`);
const marks = columns.map(() => '?').join(', ');
const values = (row: number) => columns.map((column) => `${column} 地块 ${row}`);

const times = <T>(count: number, make: (index: number) => T) =>
  Array.from({ length: count }, (_, i) => make(i));

export async function timeSql(run: Run) {
  const insert = `insert into plot (${columns}) values (${marks})`;
  await run('drop table if exists plot');
  await run(`create table plot (id integer primary key, ${columns})`);
  await run('begin');
  await Promise.all(times(5000, (row) => run(insert, values(row))));
  await run('commit');
  return {
    'query with 5000 rows': await shortest(8, () => run('select * from plot')),
    '2000 small queries': await shortest(8, () =>
      Promise.all(times(2000, (id) => run('select * from plot where id = ?', [id]))),
    ),
    '100 inserts, each awaited': await shortest(8, async () => {
      for (let row = 0; row < 100; row++) await run(insert, values(row));
    }),
  };
}
