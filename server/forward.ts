// Hands a request to the gateway and its answer back, untouched and piece by piece as they arrive.
import http, { type IncomingMessage } from 'node:http';
import https from 'node:https';
import type { Readable } from 'node:stream';
import { urlToHttpOptions } from 'node:url';
import { type Answer, changeId } from './answers';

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
 * Forwards `request` with this body to `path`, which brings its query, below the gateway's address.
 * Headers named in `withheld` stay here.
 */
export function forward(
  request: IncomingMessage,
  body: Readable,
  signal: AbortSignal,
  gateway: string,
  path: string,
  withheld: string[] = [],
): Promise<Answer> {
  const target = new URL(gateway);
  const headers = endToEndHeaders(request);
  for (const name of ['host', changeId, ...browsers, ...withheld]) delete headers[name];
  const forwarded = (target.protocol === 'https:' ? https : http).request({
    ...urlToHttpOptions(target),
    path: target.pathname.replace(/\/$/, '') + path,
    method: request.method,
    headers,
    signal,
    // The gateway may close a kept connection just when a request goes out, and a body can't be
    // sent twice.
    agent: false,
  });
  const connecting = setTimeout(() => {
    forwarded.destroy(new Error('no connection'));
  }, connectTimeoutMs);
  body.pipe(forwarded);
  return new Promise((resolve, reject) => {
    forwarded
      .on('socket', (socket) => socket.on('connect', () => clearTimeout(connecting)))
      .on('error', reject)
      .on('close', () => {
        clearTimeout(connecting);
        reject(new Error('no answer'));
      })
      .on('response', (answer) => {
        const answered = endToEndHeaders(answer);
        delete answered['transfer-encoding'];
        // A stored file that is a web page, opened by itself, mustn't run as a page of ours.
        answered['content-security-policy'] = ['sandbox'];
        resolve({ status: answer.statusCode ?? 502, headers: answered, body: answer });
      });
  });
}
