import { expect, startServer, test } from '../journeys/application';

const GATEWAY_URL = 'http://localhost:9';
const AES_KEY = '0123456789abcdef';
const CONTENT_URL = 'https://content.example';

test('refuses to start with settings that cannot work', async ({ baseURL }) => {
  const cases: [variables: Record<string, string>, named: string][] = [
    [{ GATEWAY_URL }, 'AES_KEY'],
    [{ GATEWAY_URL, AES_KEY: 'hesuitong-sample' }, 'AES_KEY'],
    [{ GATEWAY_URL, AES_KEY: 'short' }, 'AES_KEY'],
    [{ GATEWAY_URL, AES_KEY: '十六个字符的密钥一二三四五六七八' }, 'AES_KEY'],
    [{ GATEWAY_URL: 'gateway.example', AES_KEY }, 'GATEWAY_URL'],
    [{ GATEWAY_URL: 'http://user:secret@localhost', AES_KEY }, 'GATEWAY_URL'],
    [{ GATEWAY_URL, AES_KEY }, 'CONTENT_URL'],
    [{ GATEWAY_URL, AES_KEY, CONTENT_URL, ENVIRONMENT: '3' }, 'GATEWAY_URL_UAT'],
    [{ GIS_URL: 'https://maps.example:8000' }, 'GIS_TOKEN'],
    [{ CRASH_URL: 'crashes.example/report' }, 'CRASH_URL'],
    [{ ENVIRONMENT: 'production' }, 'ENVIRONMENT'],
    [{ PORT: 'http' }, 'PORT'],
    [{ PORT: new URL(`${baseURL}`).port }, 'PORT'],
  ];
  for (const [variables, named] of cases) {
    const { exitCode, output } = await startServer(variables);
    expect({ variables, exitCode }).toEqual({ variables, exitCode: 1 });
    expect(output).toMatch(new RegExp(`^[^\n]*\\b${named}\\b[^\n]*\\.\n$`));
    expect(output).not.toContain('secret');
  }
});

test('tells the page its settings', async ({ request }) => {
  const server = await startServer({
    GATEWAY_URL: 'https://gateway.example/',
    GATEWAY_URL_TEST: 'https://test.example/base/',
    AES_KEY,
    ENVIRONMENT: '1',
    CONTENT_URL,
    CRASH_ID: 'a',
    CRASH_ID_TEST: 'b',
    SERVICE_PHONE: '400',
  });
  const answer = await request.get(`${server.url}/settings.json`);
  await server.stop();
  expect(answer.headers()['cache-control']).toBe('no-store');
  expect(await answer.json()).toEqual({
    environment: 1,
    aesKey: AES_KEY,
    webUrl: { production: 'https://gateway.example', uat: '', test: 'https://test.example/base' },
    contentUrl: CONTENT_URL,
    crashUrl: '',
    crashId: { production: 'a', other: 'b' },
    businessLine: 'AGRICULTURE',
    servicePhone: '400',
    makerNotice: '青岚财产保险股份有限公司',
  });
});

test('hands out the built files and nothing else', async ({ request }) => {
  const page = await request.get('/?from=home');
  const headers = page.headers();
  expect(headers).toMatchObject({
    'content-type': 'text/html; charset=utf-8',
    'content-encoding': 'br',
    'cache-control': 'no-cache',
    'x-content-type-options': 'nosniff',
    'content-security-policy': "frame-ancestors 'self'",
    'referrer-policy': 'strict-origin',
  });
  const unchanged = await request.get('/', { headers: { 'If-None-Match': headers.etag } });
  expect(unchanged.status()).toBe(304);

  const [script] = (await page.text()).match(/\/assets\/[^"]+\.js/) ?? [];
  const { 'cache-control': caching } = (await request.get(`${script}`)).headers();
  expect(caching).toContain('immutable');
  expect((await request.get('/sw.js')).headers()['cache-control']).toBe('no-cache');

  for (const path of [
    '/user',
    '/..%2fserver/main.js',
    '/%2e%2e/server/main.js',
    '/assets/',
    '/%',
  ]) {
    expect((await request.get(path)).status(), path).toBe(404);
  }
});

test('a sample web page does not reach what the application stores', async ({ page }) => {
  await page.goto('/app/proposal/fieldline-web/apps/#/clause');
  expect(await page.evaluate(() => origin)).toBe('null');
  await expect(page.evaluate(() => localStorage.length)).rejects.toThrow('SecurityError');
});
