// The phone's SQL databases: files that one worker holds, for one tab at a time.
//
// Statements on a file run in the order in which they were issued. The engine loads at the first
// use; when it fails, every call under way fails with it and the next call starts it anew.
import type { Answer, Request, Result, Statement } from './sql_worker';

/** From column name to value. */
export type Row = Record<string, unknown>;

export interface Outcome {
  rows: Row[];
  /** The id of the row that the statement inserted; 0 when it inserted none. */
  rowId: number;
  /** How many rows it inserted, changed or deleted. */
  changes: number;
}

/** The statement never ran: its file can't be opened, another tab has it, or the engine failed. */
export class DatabaseUnavailable extends Error {}

export class SqlDatabase {
  constructor(private readonly path: string) {}

  /** Runs one statement; `args` are the values of its question marks. */
  async run(sql: string, args?: readonly unknown[]): Promise<Outcome> {
    const [result] = await ask({ path: this.path, statements: [[sql, args]] });
    return outcome(result!);
  }

  /** Runs all of the statements, or none when one fails. */
  async transaction(statements: readonly Statement[]): Promise<Outcome[]> {
    return (await ask({ path: this.path, statements })).map(outcome);
  }
}

const open = new Map<string, Promise<SqlDatabase>>();

/** Opens the file unless it is open, and creates it when it is missing. */
export function openDatabase(path: string): Promise<SqlDatabase> {
  let database = open.get(path);
  if (!database) {
    database = ask({ path, file: 'open' }).then(() => new SqlDatabase(path));
    open.set(path, database);
    database.catch(() => open.delete(path));
  }
  return database;
}

export async function closeDatabase(path: string): Promise<void> {
  if (open.delete(path)) await ask({ path, file: 'close' });
}

/** Deletes the file, also while it is open. */
export async function deleteDatabase(path: string): Promise<void> {
  open.delete(path);
  await ask({ path, file: 'delete' });
}

let claim: Promise<boolean> | undefined;

/**
 * Makes this page the one that may use the databases, for as long as it lives; false when another
 * tab is. Before a reload the page had them itself, and gets a moment to let go.
 */
export function claimDatabases(): Promise<boolean> {
  claim ??= new Promise<boolean>((resolve, reject) => {
    const pageEnds = new Promise(() => {});
    const keep = () => {
      resolve(true);
      return pageEnds;
    };
    navigator.locks.request('databases', { signal: AbortSignal.timeout(2000) }, keep).catch(reject);
  }).catch((error) => {
    claim = undefined;
    if (error.name === 'TimeoutError') return false;
    throw error;
  });
  return claim;
}

interface Call {
  request: Request;
  resolve(results: Result[]): void;
  reject(error: Error): void;
}

let worker: Worker | undefined;
let engine: Promise<Worker> | undefined;
/** Calls that go out with the next message. */
let waiting: Call[] = [];
/** The calls of each message that has no answer yet. */
let sent: Call[][] = [];

function ask(request: Request): Promise<Result[]> {
  return new Promise((resolve, reject) => {
    waiting.push({ request, resolve, reject });
    if (waiting.length === 1) send();
  });
}

/** What was asked in one go travels in one message: a message costs more than most statements. */
async function send() {
  let ready: Worker;
  try {
    engine ??= startEngine();
    ready = await engine;
  } catch (error) {
    fail(error as Error);
    return;
  }
  const calls = waiting;
  waiting = [];
  try {
    ready.postMessage(calls.map(({ request }) => request));
    sent.push(calls);
  } catch (error) {
    // A value that can't be sent is no failure of the engine, which goes on with earlier calls.
    rejectAll(calls, error as Error);
  }
}

function receive({ data }: MessageEvent<Answer[]>) {
  const calls = sent.shift()!;
  for (const [index, answer] of data.entries()) {
    const { resolve, reject } = calls[index]!;
    if (Array.isArray(answer)) resolve(answer);
    else reject(answer.opened ? new Error(answer.error) : new DatabaseUnavailable(answer.error));
  }
}

async function startEngine(): Promise<Worker> {
  if (!(await claimDatabases())) throw new Error('Another tab has the databases');
  const started = new Worker(new URL('./sql_worker.ts', import.meta.url), { type: 'module' });
  worker = started;
  const onError = (event: ErrorEvent) => {
    // The calls under way tell of it.
    event.preventDefault();
    fail(new Error(event.message || 'The SQL engine did not load'));
  };
  started.addEventListener('error', onError, { once: true });
  return new Promise((resolve) => {
    // Its first message says that it is ready.
    started.onmessage = () => {
      started.onmessage = receive;
      resolve(started);
    };
  });
}

function fail(cause: Error) {
  const calls = [...sent.flat(), ...waiting];
  worker?.terminate();
  worker = undefined;
  engine = undefined;
  sent = [];
  waiting = [];
  rejectAll(calls, cause);
}

function rejectAll(calls: Call[], cause: Error) {
  for (const { reject } of calls) reject(new DatabaseUnavailable(cause.message, { cause }));
}

function outcome({ columns, values, rowId, changes }: Result): Outcome {
  const rows: Row[] = [];
  for (let next = 0; next < values.length; ) {
    const row: Row = {};
    for (const column of columns) row[column] = values[next++];
    rows.push(row);
  }
  return { rows, rowId, changes };
}
