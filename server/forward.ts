// Hands a request to the gateway and its answer back, both untouched and while they arrive.
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import https from 'node:https';
import { pipeline } from 'node:stream';
import { urlToHttpOptions } from 'node:url';

/** A gateway that hasn't taken the connection by then is down. */
const CONNECT_TIMEOUT = 10_000;

/** Headers that concern one connection only. */
const HOP_BY_HOP = ['connection', 'keep-alive', 'proxy-authorization', 'proxy-authenticate'];

function endToEnd({ headersDistinct }: IncomingMessage, more: string[]) {
  const headers = { ...headersDistinct };
  const named = headers.connection?.flatMap((value) => value.toLowerCase().split(/\s*,\s*/)) ?? [];
  for (const name of [...HOP_BY_HOP, ...more, ...named]) delete headers[name];
  return headers;
}

/** Forwards `request` to `path` (with its query) below the gateway's address. */
export function forward(
  request: IncomingMessage,
  response: ServerResponse,
  gateway: string,
  path: string,
) {
  const target = urlToHttpOptions(new URL(gateway));
  const forwarded = (target.protocol === 'https:' ? https : http).request({
    ...target,
    // Joined as text: a parsed address would come out written differently.
    path: new URL(gateway).pathname.replace(/\/$/, '') + path,
    method: request.method,
    // The length of a body sent in chunks is unknown here too, so that header goes along.
    headers: endToEnd(request, ['host', 'upgrade']),
    // A kept connection may close under a request, which then can't be sent a second time.
    agent: false,
  });

  const unreachable = setTimeout(() => {
    forwarded.destroy(new Error('no connection'));
  }, CONNECT_TIMEOUT);
  forwarded.on('socket', (socket) => socket.on('connect', () => clearTimeout(unreachable)));
  forwarded.on('close', () => clearTimeout(unreachable));

  const fail = (error: Error) => {
    if (response.destroyed) return;
    console.error(`${request.method} ${path.split('?')[0]}: ${error.message}`);
    if (response.headersSent) response.destroy();
    else response.writeHead(502).end();
  };

  forwarded.on('error', fail);
  forwarded.on('response', (answer) => {
    try {
      response.writeHead(
        answer.statusCode ?? 502,
        answer.statusMessage,
        endToEnd(answer, ['transfer-encoding']),
      );
    } catch (error) {
      forwarded.destroy(error as Error);
      return;
    }
    pipeline(answer, response, () => {});
  });
  response.on('close', () => forwarded.destroy());
  request.pipe(forwarded);
}
