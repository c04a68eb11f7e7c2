// The signed-in user's record as JSON text, in its row of the user database.
import { DbColumn, DbTable, SqlProvider } from './sql_provider';

const userCode = 'USER_INFO';

const provider = new SqlProvider(
  new DbTable('id', 't_base_config', [new DbColumn('code', 'text'), new DbColumn('val', 'text')]),
);

export class LocalStorage {
  static async get(): Promise<string | null> {
    const row = await provider.queryOne([userCode]);
    return (row?.val as string | undefined) ?? null;
  }

  /** The old record stays until the new one is stored. */
  static async replace(text: string): Promise<void> {
    await provider.insertMap({ code: userCode, val: text });
  }

  static remove(): Promise<void> {
    return provider.delete(userCode);
  }
}
