// Raw SQL on the map database and the application database.
//
// A statement that fails gives an empty result and a log line; only a database that can't be used
// at all is an error for the caller.
import {
  closeDatabase,
  DatabaseUnavailable,
  deleteDatabase,
  type Outcome,
  openDatabase,
  type Row,
  type SqlDatabase,
} from '@/platform/sql';
import { Alert } from '@/utils/alert';
import { LogUtil } from '@/utils/log_util';
import { printable } from '@/utils/secrets';
import { isStorageFull, storageFull } from '@/utils/storage_full';
import { databasesDirectory, SqlManager } from './sql_manager';

const mapDatabase = `${databasesDirectory}/gis/gis.db`;
const applicationDatabase = `${databasesDirectory}/hesuitong.db`;

export interface Choice {
  /** "gis.db", as when it is left out, or any other name for the application database. */
  dbNmae?: string;
}

type Arguments = readonly unknown[] | null;

/** A release prints none, and rows can be long. */
function logRows(sql: string, rows: Row[]): void {
  if (import.meta.env.DEV) LogUtil.get().info(sql, printable(rows));
}

async function run(sql: string, args: Arguments = null, choice?: Choice): Promise<Outcome> {
  const database = await DatabaseManager.getCurrentDB(choice?.dbNmae);
  try {
    return await database.run(sql, args ?? []);
  } catch (error) {
    if (error instanceof DatabaseUnavailable) throw error;
    LogUtil.get().error(sql, error);
    // The caller can only say that it didn't work.
    if (isStorageFull(error)) Alert(storageFull);
    return { rows: [], rowId: 0, changes: 0 };
  }
}

export class DatabaseManager {
  static getCurrentDB(dbNmae = 'gis.db'): Promise<SqlDatabase> {
    return DatabaseManager.openDb(dbNmae === 'gis.db' ? mapDatabase : applicationDatabase);
  }

  static openDb(path: string): Promise<SqlDatabase> {
    return openDatabase(path);
  }

  /** Creates or changes a table, and tells whether that worked. */
  static async createTab(sql: string, choice?: Choice): Promise<boolean> {
    try {
      const database = await DatabaseManager.getCurrentDB(choice?.dbNmae);
      await database.run(sql);
      return true;
    } catch (error) {
      LogUtil.get().error(sql, error);
      return false;
    }
  }

  static async query(sql: string, args?: Arguments, choice?: Choice): Promise<Row[]> {
    const { rows } = await run(sql, args, choice);
    logRows(sql, rows);
    return rows;
  }

  /** Runs any statement on the map database. Unlike the others, it fails rather than do nothing. */
  static async runOrFail(sql: string, args: readonly unknown[]): Promise<Outcome> {
    const outcome = await (await DatabaseManager.getCurrentDB()).run(sql, args);
    logRows(sql, outcome.rows);
    return outcome;
  }

  /** The id of the new row, 0 when there is none. */
  static async insert(sql: string, args?: Arguments, choice?: Choice): Promise<number> {
    return (await run(sql, args, choice)).rowId;
  }

  /** How many rows were deleted. */
  static async delete(sql: string, args?: Arguments, choice?: Choice): Promise<number> {
    return (await run(sql, args, choice)).changes;
  }

  /** How many rows of the map database were changed. */
  static async update(sql: string, args?: Arguments): Promise<number> {
    return (await run(sql, args)).changes;
  }

  /** Closes every database; the next operation opens the one that it needs. */
  static async close(): Promise<void> {
    await Promise.all([
      closeDatabase(mapDatabase),
      closeDatabase(applicationDatabase),
      SqlManager.close(),
    ]);
  }

  /** Deletes the map database with everything in it; the next operation makes a new one. */
  static deleteMaps(): Promise<void> {
    return deleteDatabase(mapDatabase);
  }
}
