import { type Choice, DatabaseManager } from './database_manager';

/** Puts a row into a table, in the place of one with its key; tells whether it did. */
export async function insertRow(
  table: string,
  row: Record<string, unknown>,
  choice?: Choice,
): Promise<boolean> {
  const columns = Object.keys(row);
  const rowId = await DatabaseManager.insert(
    `insert or replace into ${table} (${columns.join()}) values (${columns.map(() => '?').join()})`,
    Object.values(row),
    choice,
  );
  return rowId > 0;
}
