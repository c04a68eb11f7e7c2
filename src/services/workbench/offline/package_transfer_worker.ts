// Receives one map package beside the page; only `download_task.ts` talks to it.
import { openFile, writeAt } from '@/platform/file_access';
import { answerTask } from '@/platform/worker_task';

export interface Transfer {
  url: string;
  /** The file that the bytes go into, after those that are there. */
  path: string;
  /** The bytes of the whole package. */
  size: number;
}

/** Often enough for a number that moves. */
const reportMs = 100;

/** Gives the size that the package has; with another one than was expected nothing is received. */
answerTask(receive);

async function receive(
  { url, path, size }: Transfer,
  signal: AbortSignal,
  report: (received: number) => void,
): Promise<number> {
  const file = await openFile(path, true);
  try {
    let at = file.getSize();
    if (at === size) return size;
    if (at > size) at = 0;
    const response = await fetch(url, {
      headers: { Range: `bytes=${at}-${size - 1}` },
      credentials: 'omit',
      cache: 'no-store',
      signal,
    });
    const present = presentSize(response);
    if (present && present !== size) {
      // What is there belongs to an older package.
      file.truncate(0);
      return present;
    }
    at = startOf(response, at, size);
    file.truncate(at);

    const body = response.body!.getReader();
    let reportedAt = Number.NEGATIVE_INFINITY;
    for (let next = await body.read(); !next.done; next = await body.read()) {
      at = writeAt(at, next.value, file);
      if (performance.now() < reportedAt + reportMs) continue;
      reportedAt = performance.now();
      report(at);
    }
    if (at !== size) throw new Error(`${at} bytes came instead of ${size}`);
    report(at);
    return size;
  } finally {
    file.close();
  }
}

/** The bytes of the whole package, where the answer tells them. */
const presentSize = ({ headers }: Response): number =>
  Number(/^bytes .+\/(\d+)$/.exec(headers.get('Content-Range') ?? '')?.[1]);

/** Where the answer begins: at the byte asked for, or at the first one. */
function startOf({ status, headers }: Response, asked: number, size: number): number {
  const range = headers.get('Content-Range');
  if (status === 206 && range?.startsWith(`bytes ${asked}-`)) return asked;
  // Some services send their errors as if all were well.
  const isText = /text|json/.test(headers.get('Content-Type') ?? '');
  const isWhole = Number(headers.get('Content-Length') ?? size) === size;
  if (status === 200 && !isText && isWhole) return 0;
  throw new Error(`Asked for byte ${asked}, got ${status} ${range}`);
}
