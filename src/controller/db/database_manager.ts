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
import { LogUtil } from '@/utils/log_util';
import { databasesDirectory, SqlManager } from './sql_manager';

const mapDatabase = 'gis.db';

interface Choice {
  /** "gis.db" is the map database, any other name the application database. */
  dbNmae?: string;
}

const pathOf = (dbNmae: string) =>
  `${databasesDirectory}/${dbNmae === mapDatabase ? 'gis/gis.db' : 'hesuitong.db'}`;

async function run(
  sql: string,
  args: readonly unknown[] | null,
  { dbNmae = mapDatabase }: Choice,
): Promise<Outcome> {
  const database = await DatabaseManager.getCurrentDB(dbNmae);
  try {
    return await database.run(sql, args ?? []);
  } catch (error) {
    if (error instanceof DatabaseUnavailable) throw error;
    LogUtil.get().error(sql, error);
    return { rows: [], rowId: 0, changes: 0 };
  }
}

export class DatabaseManager {
  static getCurrentDB(dbNmae: string): Promise<SqlDatabase> {
    return DatabaseManager.openDb(pathOf(dbNmae));
  }

  static openDb(path: string): Promise<SqlDatabase> {
    return openDatabase(path);
  }

  /** Creates or changes a table, and tells whether that worked. */
  static async createTab(sql: string, { dbNmae = mapDatabase }: Choice = {}): Promise<boolean> {
    try {
      const database = await DatabaseManager.getCurrentDB(dbNmae);
      await database.run(sql);
      return true;
    } catch (error) {
      LogUtil.get().error(sql, error);
      return false;
    }
  }

  static async query(
    sql: string,
    args: readonly unknown[] | null = null,
    choice: Choice = {},
  ): Promise<Row[]> {
    const { rows } = await run(sql, args, choice);
    LogUtil.get().info(sql, rows);
    return rows;
  }

  /** The id of the new row, 0 when there is none. */
  static async insert(
    sql: string,
    args: readonly unknown[] | null = null,
    choice: Choice = {},
  ): Promise<number> {
    return (await run(sql, args, choice)).rowId;
  }

  /** How many rows were deleted. */
  static async delete(
    sql: string,
    args: readonly unknown[] | null = null,
    choice: Choice = {},
  ): Promise<number> {
    return (await run(sql, args, choice)).changes;
  }

  /** How many rows of the map database were changed. */
  static async update(sql: string, args: readonly unknown[] | null = null): Promise<number> {
    return (await run(sql, args, {})).changes;
  }

  /** Closes every database; the next operation opens the one that it needs. */
  static async close(): Promise<void> {
    await Promise.all([
      closeDatabase(pathOf(mapDatabase)),
      closeDatabase(pathOf('')),
      SqlManager.close(),
    ]);
  }

  /** Deletes the map database with everything in it; the next operation makes a new one. */
  static deleteMaps(): Promise<void> {
    return deleteDatabase(pathOf(mapDatabase));
  }
}
