// The user database.
import { closeDatabase, openDatabase, type SqlDatabase } from '@/platform/sql';

export const databasesDirectory = '/databases';

/** Beside the directory, not in it: that is where the user's record has always been. */
const userDatabase = `${databasesDirectory}hesuitong.db`;

export class SqlManager {
  /** Opens the database unless it is open. */
  static init(): Promise<SqlDatabase> {
    return openDatabase(userDatabase);
  }

  static getCurrentDatabase(): Promise<SqlDatabase> {
    return SqlManager.init();
  }

  static async isTableExits(): Promise<boolean> {
    const database = await SqlManager.getCurrentDatabase();
    const { rows } = await database.run(
      "select * from Sqlite_master where type = 'table' and name = 't_base_config'",
    );
    return rows.length > 0;
  }

  static close(): Promise<void> {
    return closeDatabase(userDatabase);
  }
}
