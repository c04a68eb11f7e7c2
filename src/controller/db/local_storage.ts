// The signed-in user's record as JSON text, in its row of the user database.
import { DbColumn, DbTable, SqlProvider } from './sql_provider';

const userCode = 'USER_INFO';

const provider = new SqlProvider(
  new DbTable('id', 't_base_config', [new DbColumn('code', 'text'), new DbColumn('val', 'text')]),
);

/** What the row holds, once it has been read or written: every screen asks for it. */
let known: string | null | undefined;

export class LocalStorage {
  static async get(): Promise<string | null> {
    if (known === undefined) {
      const row = await provider.queryOne([userCode]);
      known ??= (row?.val as string | undefined) ?? null;
    }
    return known;
  }

  /** The old record stays until the new one is stored. */
  static async replace(text: string): Promise<void> {
    await provider.insertMap({ code: userCode, val: text });
    known = text;
  }

  static async remove(): Promise<void> {
    await provider.delete(userCode);
    known = null;
  }
}
