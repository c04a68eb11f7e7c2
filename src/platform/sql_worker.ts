// The worker that runs the SQL engine and holds the database files; only `sql.ts` talks to it.
import startSqlite, {
  type Database,
  type PreparedStatement,
  type SAHPoolUtil,
  type Sqlite3Static,
  type SqlValue,
  type WasmPointer,
} from '@sqlite.org/sqlite-wasm';

export type Statement = readonly [sql: string, args?: readonly unknown[]];

export type Request =
  | { path: string; statements: readonly Statement[] }
  | { path: string; file: 'open' | 'close' | 'delete' };

/** What one statement did. The rows are one list of values, far cheaper to send than objects. */
export interface Result {
  columns: string[];
  values: SqlValue[];
  rowId: number;
  changes: number;
}

/** One result for each statement, or why the request failed and whether its file was open. */
export type Answer = Result[] | { error: string; opened: boolean };

/** Files that the pool keeps ready: three databases with their journals, and a few to spare. */
const poolFiles = 10;
const preparedStatements = 50;

let sqlite3: Sqlite3Static;
let pool: SAHPoolUtil;
const databases = new Map<string, OpenDatabase>();

class OpenDatabase {
  private readonly database: Database;
  private readonly prepared = new Map<string, PreparedStatement>();

  constructor(path: string) {
    this.database = new pool.OpfsSAHPoolDb(path);
    try {
      // Nobody else has the file, so the engine needn't look for others before each statement.
      this.database.exec('PRAGMA locking_mode = EXCLUSIVE');
      // The journal keeps its room, so that a full phone can still note what was sent, and delete.
      this.database.exec('PRAGMA journal_mode = PERSIST');
      // Every file starts at version 1, for later releases to tell what they find.
      if (this.database.selectValue('PRAGMA user_version') === 0) {
        this.database.exec('PRAGMA user_version = 1');
      }
    } catch (error) {
      this.database.close();
      throw error;
    }
  }

  /** Several statements hold together or not at all. */
  run(statements: readonly Statement[]): Result[] {
    const runAll = () => statements.map(([sql, args]) => this.runOne(sql, args));
    return statements.length > 1 ? this.database.transaction(runAll) : runAll();
  }

  close() {
    this.database.close();
  }

  private runOne(sql: string, args: readonly unknown[] = []): Result {
    const statement = this.prepare(sql);
    try {
      if (args.length > 0) statement.bind(args as SqlValue[]);
      const changesBefore = this.database.changes(true);
      let columns: string[] = [];
      const values: SqlValue[] = [];
      while (statement.step()) {
        // Not earlier: the first step still learns of columns that the table has got since.
        if (columns.length === 0) columns = statement.getColumnNames();
        const row = statement.pointer!;
        for (let column = 0; column < columns.length; column++) values.push(read(row, column));
      }
      // A statement that changes nothing leaves the engine's counts at those of the last change.
      const changed = this.database.changes(true) !== changesBefore;
      return {
        columns,
        values,
        rowId: changed ? Number(sqlite3.capi.sqlite3_last_insert_rowid(this.database)) : 0,
        changes: changed ? this.database.changes() : 0,
      };
    } finally {
      this.release(sql, statement);
    }
  }

  private prepare(sql: string): PreparedStatement {
    const statement = this.prepared.get(sql) ?? this.database.prepare(sql);
    this.prepared.delete(sql);
    return statement;
  }

  /** A statement with parameters comes again, one with its values written into it hardly ever. */
  private release(sql: string, statement: PreparedStatement) {
    if (statement.parameterCount === 0) {
      statement.finalize();
      return;
    }
    statement.resetNoThrow(true);
    this.prepared.set(sql, statement);
    if (this.prepared.size > preparedStatements) {
      const [[oldest, unused]] = this.prepared as Iterable<[string, PreparedStatement]>;
      this.prepared.delete(oldest);
      unused.finalize();
    }
  }
}

const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

/** One value of the current row, read from the engine's memory, twice as fast as through its own getter. */
function read(statement: WasmPointer, column: number): SqlValue {
  const { capi, wasm } = sqlite3;
  const type = wasm.exports.sqlite3_column_type(statement, column);
  if (type === capi.SQLITE_NULL) return null;
  if (type === capi.SQLITE_INTEGER || type === capi.SQLITE_FLOAT) {
    return wasm.exports.sqlite3_column_double(statement, column);
  }
  const start = wasm.exports.sqlite3_column_blob(statement, column);
  const end = start + wasm.exports.sqlite3_column_bytes(statement, column);
  const bytes = wasm.heap8u().subarray(start, end);
  return type === capi.SQLITE_TEXT ? decoder.decode(bytes) : bytes.slice();
}

function open(path: string): OpenDatabase {
  let database = databases.get(path);
  if (!database) {
    database = new OpenDatabase(path);
    databases.set(path, database);
  }
  return database;
}

function close(path: string) {
  databases.get(path)?.close();
  databases.delete(path);
}

function answer(request: Request): Answer {
  const { path } = request;
  let opened = false;
  try {
    if ('file' in request && request.file !== 'open') {
      close(path);
      if (request.file === 'delete') {
        pool.unlink(path);
        pool.unlink(`${path}-journal`);
      }
      return [];
    }
    const database = open(path);
    opened = true;
    return 'statements' in request ? database.run(request.statements) : [];
  } catch (error) {
    if (error instanceof WebAssembly.RuntimeError) {
      // The engine itself broke: nothing more may run in it, and the page starts another.
      self.onmessage = null;
      throw error;
    }
    return { error: (error as Error).message, opened };
  }
}

/**
 * The browser may never answer a request for access to a file whose handle was garbage-collected
 * meanwhile, and the engine drops its handles at once. So they are kept here.
 */
function keepFileHandles() {
  type Open = (this: FileSystemFileHandle) => Promise<unknown>;
  const files = FileSystemFileHandle.prototype as unknown as { createSyncAccessHandle: Open };
  const openFile = files.createSyncAccessHandle;
  const kept: FileSystemFileHandle[] = [];
  files.createSyncAccessHandle = function () {
    kept.push(this);
    return openFile.call(this);
  };
}

/**
 * The engine first tries the browser's files on a new one. A full phone has no room for it, and what
 * has to be sent before it can be deleted lies in the databases.
 */
function skipTrialFile() {
  const folders = FileSystemDirectoryHandle.prototype;
  const { getFileHandle, removeEntry } = folders;
  const isTrial = (name: string) => name.startsWith('.opfs-sahpool-sync-check-');
  const trial = { createSyncAccessHandle: async () => ({ close() {} }) };
  folders.getFileHandle = async function (name, options) {
    return isTrial(name)
      ? (trial as unknown as FileSystemFileHandle)
      : getFileHandle.call(this, name, options);
  };
  folders.removeEntry = async function (name, options) {
    if (!isTrial(name)) await removeEntry.call(this, name, options);
  };
}

/** How Chrome and Safari say that somebody has the file. */
const inUse = ['NoModificationAllowedError', 'InvalidStateError'];

/** After a reload the old page's worker may still hold the files for a moment. */
async function openPool(attempts: number): Promise<SAHPoolUtil> {
  const options = {
    directory: 'databases',
    // Without this, the engine tries to delete every database when its start fails.
    preserveOnInitFailure: true,
    forceReinitIfPreviouslyFailed: true,
  };
  try {
    return await sqlite3.installOpfsSAHPoolVfs(options);
  } catch (error) {
    if (!inUse.includes((error as Error).name) || attempts === 0) throw error;
    await new Promise((resolve) => setTimeout(resolve, 100));
    return openPool(attempts - 1);
  }
}

async function start() {
  keepFileHandles();
  skipTrialFile();
  const sqlite3ApiConfig = {
    // Kinds of storage that need special headers.
    disable: { vfs: { opfs: true, 'opfs-vfs': true, 'opfs-wl': true } },
    // Warnings quote the statement; the page hears of what fails.
    warn: () => {},
  };
  Object.assign(self, { sqlite3ApiConfig });
  sqlite3 = await startSqlite();
  pool = await openPool(30);
  await pool.reserveMinimumCapacity(poolFiles);
  self.onmessage = ({ data }: MessageEvent<Request[]>) => postMessage(data.map(answer));
  postMessage('ready');
}

// The page hears only the text of a plain error.
start().catch((error) => reportError(new Error(String(error))));
