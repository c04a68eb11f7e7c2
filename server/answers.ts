// Brings the gateway's answers to the page.
//
// A browser sends a request again by itself when a connection that it has used before breaks off without an
// answer. What changes something mustn't be done twice for that, so the page numbers its changes, and a
// repeat gets the answer to the first.
import type { IncomingMessage, OutgoingHttpHeaders, ServerResponse } from 'node:http';
import { pipeline, Readable } from 'node:stream';
import { buffer } from 'node:stream/consumers';

export interface Answer {
  status: number;
  headers: OutgoingHttpHeaders;
  /** It may still be on its way. */
  body: Readable;
}

/** Asks a gateway, with what the page has sent as the body. Fails without an answer; the signal ends it. */
type Ask = (body: Readable, signal: AbortSignal) => Promise<Answer>;

/** The header with the number of a change. Proxies use "X-Request-Id" for what they receive. */
export const changeId = 'x-change-id';

/** As long as the page waits for an answer. */
const keptMs = 300_000;
/** Each gives the answer again. */
const changes = new Map<string, Promise<() => Answer>>();

export async function answer(request: IncomingMessage, response: ServerResponse, ask: Ask) {
  try {
    const { status, headers, body } = request.headers[changeId]
      ? await askOnce(request, ask)
      : await ask(request, closing(response));
    response.writeHead(status, headers);
    // An answer that breaks off breaks off for the page too.
    pipeline(body, response, () => {});
  } catch (error) {
    if (response.headersSent || response.destroyed) return;
    // The rest of the address may tell of people.
    const [path] = (request.url ?? '').split('?', 1);
    console.error(`${request.method} ${path}: ${(error as Error).message}`);
    response.writeHead(502).end();
  }
}

/** What the page gives up ends at the gateway too. */
function closing(response: ServerResponse): AbortSignal {
  const leaving = new AbortController();
  response.on('close', () => leaving.abort());
  return leaving.signal;
}

async function askOnce(request: IncomingMessage, ask: Ask): Promise<Answer> {
  // One that breaks off halfway ends here: it was never done, and its repeat is the first.
  const body = await buffer(request);
  // The answer is for this user alone.
  const change = `${request.headers.authorization} ${request.headers[changeId]}`;
  let asked = changes.get(change);
  if (!asked) {
    asked = ask(Readable.from(body), AbortSignal.timeout(keptMs)).then(async (first) => {
      const text = await buffer(first.body);
      return () => ({ ...first, body: Readable.from(text) });
    });
    changes.set(change, asked);
    setTimeout(() => changes.delete(change), keptMs).unref();
  }
  return (await asked)();
}
