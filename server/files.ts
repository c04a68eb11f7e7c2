// The built application, read into memory at the start: a build made meanwhile can't mix with it.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { join, sep } from 'node:path';
import { lookup } from 'mrmime';

/** Hands out the files below `folder`, compressed where the build left a `.br` copy beside one. */
export function fileHandler(folder: string) {
  const files = new Map(
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((name) => statSync(join(folder, name)).isFile())
      .map((name) => [`/${name.replaceAll(sep, '/')}`, readFileSync(join(folder, name))]),
  );

  return (request: IncomingMessage, response: ServerResponse) => {
    let path = request.url?.split('?', 1)[0] ?? '';
    if (path === '/') path = '/index.html';
    if (path.includes('%')) path = decode(path);
    const content = files.get(path);
    response.setHeader('X-Content-Type-Options', 'nosniff');
    if (!content) {
      response.writeHead(404).end();
      return;
    }

    const type = lookup(path) ?? 'application/octet-stream';
    const tag = `W/"${createHash('sha1').update(content).digest('base64url')}"`;
    response.setHeader(
      'Content-Type',
      /^text|script|json/.test(type) ? `${type}; charset=utf-8` : type,
    );
    response.setHeader('ETag', tag);
    response.setHeader('Vary', 'Accept-Encoding');
    // The names of files below assets/ change with their contents.
    response.setHeader(
      'Cache-Control',
      path.startsWith('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache',
    );
    if (request.headers['if-none-match'] === tag) {
      response.writeHead(304).end();
      return;
    }
    const compressed =
      /\bbr\b/.test(`${request.headers['accept-encoding']}`) && files.get(`${path}.br`);
    if (compressed) response.setHeader('Content-Encoding', 'br');
    response.end(compressed || content);
  };
}

function decode(path: string) {
  try {
    return decodeURIComponent(path);
  } catch {
    return '';
  }
}
