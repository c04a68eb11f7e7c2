// The bare engine, with its own settings and its own way to read rows.
import startSqlite from '@sqlite.org/sqlite-wasm';
import { timeSql } from './sql_work';

const sqlite3 = await startSqlite();
const pool = await sqlite3.installOpfsSAHPoolVfs({ directory: 'bench' });
const database = new pool.OpfsSAHPoolDb('/bench.db');
const result = await timeSql((sql, args) =>
  database.exec({ sql, bind: args as string[], rowMode: 'object', returnValue: 'resultRows' }),
);
database.close();
await pool.removeVfs();
postMessage(result);
