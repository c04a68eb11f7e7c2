// Access to a table of the user database that keeps one value under each code.
import type { Row, SqlDatabase } from '@/platform/sql';
import { LogUtil } from '@/utils/log_util';
import { SqlManager } from './sql_manager';

export class DbColumn {
  constructor(
    readonly name: string,
    readonly type: string,
  ) {}
}

export class DbTable {
  constructor(
    readonly idName: string,
    readonly name: string,
    readonly columns: DbColumn[],
  ) {}
}

export class SqlProvider {
  private exists = false;

  constructor(private readonly table: DbTable) {}

  static tableSqlString({ idName, name, columns }: DbTable): string {
    const listed = columns.map((column) => `${column.name}  ${column.type},`).join('');
    return `create table IF NOT EXISTS ${name} (${listed}${idName}  integer primary key autoincrement)`;
  }

  /** Runs the creation statement when the table is missing. */
  async prepare(createTable: string): Promise<void> {
    this.exists = await SqlManager.isTableExits();
    if (this.exists) return;
    const database = await SqlManager.getCurrentDatabase();
    await database.run(createTable);
  }

  /** The user database, with the table in it. */
  async open(): Promise<SqlDatabase> {
    if (!this.exists) await this.prepare(SqlProvider.tableSqlString(this.table));
    return SqlManager.getCurrentDatabase();
  }

  getDataBase(): Promise<SqlDatabase> {
    return this.open();
  }

  /** The row of the code that is the one argument, if there is any. */
  async query(args: [code: string]): Promise<Row[]> {
    LogUtil.get().info(`查询本地表数据,表明${this.table.name}`);
    const database = await this.open();
    return (await database.run(`select * from ${this.table.name} where code=? limit 1`, args)).rows;
  }

  async queryOne(args: [code: string]): Promise<Row | null> {
    const [row] = await this.query(args);
    return row ?? null;
  }

  /** Puts a row in the place of those with its code, in one step, and returns its id. */
  async insertMap({ code, val }: { code: string; val: string }): Promise<number> {
    // Without the value: it can be a person's data.
    LogUtil.get().info(`向本地缓存表${this.table.name}中插入数据:${code}`);
    const database = await this.open();
    const [, inserted] = await database.transaction([
      [`delete from ${this.table.name} where code=?`, [code]],
      [`insert into ${this.table.name} (code, val) values (?, ?)`, [code, val]],
    ]);
    return inserted!.rowId;
  }

  async delete(code: string): Promise<void> {
    const database = await this.open();
    await database.run(`delete from ${this.table.name} where code=?`, [code]);
  }
}
