// SQL through the application beside the same work of the bare engine in a worker.
import { deleteDatabase, openDatabase } from '@/platform/sql';
import type { Row } from '../row';
import { timeSql } from '../sql_work';

type Times = Awaited<ReturnType<typeof timeSql>>;

export default async function measureSql(): Promise<Row[]> {
  const path = '/databases/bench.db';
  const database = await openDatabase(path);
  const application = await timeSql((sql, args) => database.run(sql, args));
  await deleteDatabase(path);

  const worker = new Worker(new URL('../sql_engine_worker.ts', import.meta.url), {
    type: 'module',
  });
  const engine = await new Promise<Times>((resolve, reject) => {
    worker.onmessage = ({ data }) => resolve(data);
    worker.onerror = ({ message }) => reject(new Error(message));
  });
  worker.terminate();
  return (Object.keys(engine) as (keyof Times)[]).map((work) => ({
    what: `SQL: ${work}`,
    measured: application[work],
    beside: engine[work],
    atMost: 1.5 * engine[work],
  }));
}
