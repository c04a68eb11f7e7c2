// Hands a request to the gateway and its answer back, untouched and piece by piece as they arrive.
import http, { type IncomingMessage, type ServerResponse } from 'node:http';
import https from 'node:https';
import { pipeline } from 'node:stream';
import { urlToHttpOptions } from 'node:url';

/** A gateway that hasn't taken the connection by then is down. */
const connectTimeoutMs = 10_000;

/** Headers that concern a single connection, besides those that "Connection" names. */
const hopByHop = [
  'connection',
  'keep-alive',
  'proxy-authenticate',
  'proxy-authorization',
  'proxy-connection',
  'te',
  'trailer',
  'upgrade',
];
/** They name the page's address. A gateway may refuse every change that comes from one that it doesn't know. */
const browsers = ['origin', 'referer'];
/** They tell where a body ends, and always stay. */
const framing = ['content-length', 'transfer-encoding'];

function endToEndHeaders({ headersDistinct }: IncomingMessage) {
  const headers = { ...headersDistinct };
  const named = `${headers.connection ?? ''}`.toLowerCase().split(/\s*,\s*/);
  for (const name of [...hopByHop, ...named]) {
    if (!framing.includes(name)) delete headers[name];
  }
  return headers;
}

/**
 * Forwards `request` to `path`, which brings its query, below the gateway's address. Headers named
 * in `withheld` stay here.
 */
export function forward(
  request: IncomingMessage,
  response: ServerResponse,
  gateway: string,
  path: string,
  withheld: string[] = [],
) {
  const target = new URL(gateway);
  const headers = endToEndHeaders(request);
  for (const name of ['host', ...browsers, ...withheld]) delete headers[name];
  const forwarded = (target.protocol === 'https:' ? https : http).request({
    ...urlToHttpOptions(target),
    path: target.pathname.replace(/\/$/, '') + path,
    method: request.method,
    headers,
    // The gateway may close a kept connection just when a request goes out, and a body can't be
    // sent twice.
    agent: false,
  });

  const fail = (error: Error) => {
    if (response.headersSent || response.destroyed) return;
    console.error(`${gateway}: ${error.message}`);
    response.writeHead(502).end();
  };

  const connecting = setTimeout(() => {
    forwarded.destroy(new Error('no connection'));
  }, connectTimeoutMs);
  forwarded
    .on('socket', (socket) => socket.on('connect', () => clearTimeout(connecting)))
    .on('error', fail)
    .on('close', () => {
      clearTimeout(connecting);
      fail(new Error('no answer'));
    })
    .on('response', (answer) => {
      const answered = endToEndHeaders(answer);
      delete answered['transfer-encoding'];
      // A stored file that is a web page, opened by itself, mustn't run as a page of ours.
      answered['content-security-policy'] = ['sandbox'];
      try {
        response.writeHead(answer.statusCode ?? 502, answered);
      } catch (error) {
        // Not everything that can be received can be sent.
        fail(error as Error);
        forwarded.destroy();
        return;
      }
      // An answer that breaks off breaks off for the page too.
      pipeline(answer, response, () => {});
    });

  response.on('close', () => forwarded.destroy());
  request.pipe(forwarded);
}
