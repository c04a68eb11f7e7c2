import { once } from 'node:events';
import http, { type IncomingMessage, type RequestListener, type RequestOptions } from 'node:http';
import type { AddressInfo } from 'node:net';
import { buffer, text } from 'node:stream/consumers';
import { gzipSync } from 'node:zlib';
import { test as base, expect, startServer } from '../journeys/application';

interface Fixtures {
  /** A gateway whose behaviour the test sets; it keeps the addresses that it was asked for. */
  gateway: { url: string; asked: string[]; answer: RequestListener };
  /** Sends a request to the server in front of it, with the path exactly as it is given. */
  send: (path: string, options?: RequestOptions) => http.ClientRequest;
}

const test = base.extend<Fixtures>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from it what a fixture needs
  gateway: async ({}, use) => {
    const gateway: Fixtures['gateway'] = { url: '', asked: [], answer: (_, reply) => reply.end() };
    const server = http.createServer((request, reply) => {
      gateway.asked.push(request.url ?? '');
      gateway.answer(request, reply);
    });
    await once(server.listen(0), 'listening');
    gateway.url = `http://localhost:${(server.address() as AddressInfo).port}`;
    await use(gateway);
    server.closeAllConnections();
    server.close();
  },
  send: async ({ gateway }, use) => {
    const server = await startServer({
      GATEWAY_URL: gateway.url,
      GATEWAY_URL_UAT: `${gateway.url}/acceptance/`,
      AES_KEY: '0123456789abcdef',
      CONTENT_URL: 'https://content.example',
      GIS_URL: `${gateway.url}/maps/`,
      GIS_TOKEN: '0F1E2D3C-0001-0002-0003-0123456789AB',
    });
    await use((path, options) => http.request(server.url, { path, agent: false, ...options }));
    await server.stop();
  },
});

async function answerTo(request: http.ClientRequest, body?: string | Buffer) {
  const [answer] = (await once(request.end(body), 'response')) as [IncomingMessage];
  return answer;
}

test('hands a call and its answer on as they are', async ({ gateway, send }) => {
  const photo = Buffer.from(Array.from({ length: 70_000 }, (_, index) => index % 251));
  const packed = gzipSync('{"rtnCode":"0000"}');
  let received: { method?: string; headers: http.IncomingHttpHeaders; body: Buffer } | undefined;
  gateway.answer = async (request, reply) => {
    received = { method: request.method, headers: request.headers, body: await buffer(request) };
    reply.writeHead(401, {
      'Set-Cookie': ['a=1; Path=/', 'b=2'],
      'Content-Encoding': 'gzip',
      Location: 'https://elsewhere.example/',
      Connection: 'close, X-Hop',
      'X-Hop': '1',
    });
    reply.end(packed);
  };

  const path = '/temp/api/v1/file/upload?name=%E7%A8%BB%2F%20a+b&x=[1]&x=..%2f';
  const answer = await answerTo(
    send(path, {
      method: 'PUT',
      headers: {
        Authorization: 'token',
        'Content-Type': 'image/jpeg',
        TE: 'trailers',
        Origin: 'https://phone.example',
        Referer: 'https://phone.example/',
      },
    }),
    photo,
  );

  expect(gateway.asked).toEqual([path]);
  expect(received?.method).toBe('PUT');
  expect(received?.body.equals(photo)).toBe(true);
  expect(received?.headers).toMatchObject({
    host: new URL(gateway.url).host,
    authorization: 'token',
    'content-type': 'image/jpeg',
  });
  // A gateway may know no other pages than its own.
  for (const name of ['te', 'origin', 'referer'])
    expect(received?.headers).not.toHaveProperty(name);
  expect(answer.statusCode).toBe(401);
  expect(answer.headers).toMatchObject({
    'set-cookie': ['a=1; Path=/', 'b=2'],
    'content-encoding': 'gzip',
    location: 'https://elsewhere.example/',
    'content-security-policy': 'sandbox',
  });
  expect(answer.headers['x-hop']).toBeUndefined();
  expect((await buffer(answer)).equals(packed)).toBe(true);
});

test('passes every piece on when it arrives', async ({ gateway, send }) => {
  // An echo: nothing comes back unless both directions flow before either side has finished.
  gateway.answer = (request, reply) => request.pipe(reply);
  const request = send('/api/echo', {
    method: 'DELETE',
    headers: { 'Transfer-Encoding': 'chunked' },
  });
  request.write('first');
  const [answer] = (await once(request, 'response')) as [IncomingMessage];
  expect(String((await once(answer, 'data'))[0])).toBe('first');
  request.end('last');
  expect(await text(answer)).toBe('last');
});

test('a body stays one, whatever the connection is told', async ({ gateway, send }) => {
  const body = 'GET /admin HTTP/1.1\r\nHost: gateway\r\n\r\n';
  gateway.answer = async (request, reply) => reply.end(await text(request));
  const headers = { Connection: 'content-length', 'Content-Length': body.length };
  const answer = await answerTo(send('/api/v1/a', { method: 'DELETE', headers }), body);
  expect(await text(answer)).toBe(body);
  expect(gateway.asked).toEqual(['/api/v1/a']);
});

test('each environment has its gateway, and nothing but services is forwarded', async ({
  gateway,
  send,
}) => {
  const cases: [path: string, forwarded: string | undefined][] = [
    ['/api/v1/a', '/api/v1/a'],
    ['/uat/temp/api/v1/a?b', '/acceptance/temp/api/v1/a?b'],
    ['/api/v1/a%2Fb..c/%E7%A8%BB', '/api/v1/a%2Fb..c/%E7%A8%BB'],
    // No gateway is set for the test environment, and the sample one must not stand in.
    ['/test/api/v1/a', undefined],
    ['/app/common/activity/', undefined],
    ['/temp/other', undefined],
    ['/api/../admin', undefined],
    ['/api/%2e%2E/admin', undefined],
    ['/api/..%2fadmin', undefined],
    ['/api/x%2f..%2f..%5cadmin', undefined],
    ['/api/%252e%252e%252fadmin', undefined],
    ['/api/..;/admin', undefined],
    ['//elsewhere.example/api/v1/a', undefined],
    ['http://elsewhere.example/api/v1/a', undefined],
  ];
  for (const [path, forwarded] of cases) {
    gateway.asked.length = 0;
    const { statusCode } = await answerTo(send(path));
    expect({ path, statusCode, asked: gateway.asked }).toEqual({
      path,
      statusCode: forwarded ? 200 : 404,
      asked: forwarded ? [forwarded] : [],
    });
  }
});

test('the map-data service learns its own token and nothing of the sign-in', async ({
  gateway,
  send,
}) => {
  const headers = { Authorization: 'token', Cookie: 'session=1', Range: 'bytes=4-' };
  gateway.answer = (request, reply) => {
    const { authorization, cookie, range } = request.headers;
    reply.writeHead(206, { 'Content-Range': 'bytes 4-8/9' });
    reply.end(JSON.stringify({ authorization, cookie, range }));
  };
  const towns = '/jssc_data/outNoEncrypt/get-county-cascading-menu/320832';
  const packages = '/jssc_data/storage/resumeDownload/M320832101';
  for (const path of [towns, packages]) {
    const answer = await answerTo(send(`/gis-data${path}?token=other`, { headers }));
    expect([answer.statusCode, answer.headers['content-range']]).toEqual([206, 'bytes 4-8/9']);
    expect(JSON.parse(await text(answer))).toEqual({ range: 'bytes=4-' });
  }
  expect((await answerTo(send('/gis-data/admin'))).statusCode).toBe(404);
  expect(gateway.asked).toEqual([
    `/maps${towns}?token=0F1E2D3C-0001-0002-0003-0123456789AB`,
    `/maps${packages}`,
  ]);
});

test('a gateway that fails ends the call and nothing else', async ({ gateway, send }) => {
  const answers = [
    '',
    'HTTP/1.1 099 Odd\r\n\r\n',
    'HTTP/1.1 101 Other\r\nConnection: upgrade\r\nUpgrade: x\r\n\r\n',
  ];
  for (const said of answers) {
    gateway.answer = ({ socket }) => socket.end(said);
    expect((await answerTo(send('/api/breaks-off'))).statusCode, said).toBe(502);
  }

  gateway.answer = (request, reply) => {
    reply.write('half', () => request.socket.destroy());
  };
  await expect(answerTo(send('/api/breaks-off-later')).then(text)).rejects.toThrow('aborted');

  gateway.answer = (_, reply) => reply.end('fine');
  expect(await text(await answerTo(send('/api/next')))).toBe('fine');
});

test('a call that the page gives up ends at the gateway too', async ({ gateway, send }) => {
  const ended = new Promise((done) => {
    gateway.answer = (request, reply) => {
      reply.on('close', done);
      call.destroy();
      request.resume();
    };
  });
  const call = send('/api/slow').on('error', () => {});
  call.end();
  await ended;
});

test('a change that the browser sends again reaches the gateway once', async ({
  gateway,
  send,
}) => {
  const save = (user: string) =>
    send('/api/save', {
      method: 'POST',
      headers: { Authorization: user, 'X-Change-Id': '1', 'Content-Length': 4 },
    }).on('error', () => {});
  const done: string[] = [];
  let lost: http.ClientRequest | undefined;
  gateway.answer = async (request, reply) => {
    const body = await text(request).catch(() => '');
    if (body.length < 4) return;
    done.push(body);
    // The phone has lost its signal meanwhile.
    lost?.destroy();
    setTimeout(() => reply.end(`${done.length}`), 50);
  };

  // One that breaks off halfway was never done.
  const half = save('lihua');
  half.write('ab', () => half.destroy());
  lost = save('lihua');
  lost.end('abcd');
  await expect.poll(() => done).toEqual(['abcd']);
  for (const [user, answer] of [
    ['lihua', '1'],
    ['lihua', '1'],
    ['zhouping', '2'],
  ] as const) {
    expect(await text(await answerTo(save(user), 'abcd'))).toBe(answer);
  }
});
