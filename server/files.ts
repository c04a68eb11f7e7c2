// Hands out the built application from memory: a build made meanwhile can't mix with it.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join, sep } from 'node:path';
import { lookup } from 'mrmime';

function readFiles(folder: string) {
  const files = new Map<string, { content: Buffer; tag: string }>();
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    const file = join(folder, name);
    if (!statSync(file).isFile()) continue;
    const content = readFileSync(file);
    const tag = `W/"${createHash('sha1').update(content).digest('base64url')}"`;
    files.set(encodeURI(`/${name.replaceAll(sep, '/')}`), { content, tag });
  }
  return files;
}

const protection = {
  'X-Content-Type-Options': 'nosniff',
  // The map is a frame of the application. Nobody else may lay one over what the user taps.
  'Content-Security-Policy': "frame-ancestors 'self'",
  // The insurer's pages may want to know who opens them, but not where in the application.
  'Referrer-Policy': 'strict-origin',
};

export function fileHandler(folder: string) {
  const files = readFiles(folder);

  return (request: IncomingMessage, response: ServerResponse) => {
    const [asked] = (request.url ?? '').split('?', 1);
    const path = asked === '/' ? '/index.html' : asked;
    const file = files.get(path);
    if (!file) {
      response.writeHead(404).end();
      return;
    }

    const type = lookup(path) ?? 'application/octet-stream';
    response.setHeader('Content-Type', type.startsWith('text/') ? `${type}; charset=utf-8` : type);
    for (const [name, value] of Object.entries(protection)) response.setHeader(name, value);
    response.setHeader('Vary', 'Accept-Encoding');
    response.setHeader('ETag', file.tag);
    // The name of a file below assets/ changes with its content; every other file may change.
    const forever = path.startsWith('/assets/');
    response.setHeader('Cache-Control', forever ? 'max-age=31536000, immutable' : 'no-cache');

    // The build leaves a compressed copy beside each file that gets smaller by it.
    const compressed = /\bbr\b/.test(`${request.headers['accept-encoding']}`)
      ? files.get(`${path}.br`)
      : undefined;
    if (request.headers['if-none-match'] === file.tag) {
      response.writeHead(304).end();
    } else if (compressed) {
      response.setHeader('Content-Encoding', 'br');
      response.end(compressed.content);
    } else {
      response.end(file.content);
    }
  };
}
