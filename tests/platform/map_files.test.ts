import { expect, test } from 'vitest';
import { documents } from '@/platform/folders';
import { answerFromDocuments } from '@/platform/map_files';
import { TypeResolver } from '@/platform/type_resolver';

/** What the address answers while the server is started: its content, type and policy. */
const answer = (path: string) =>
  navigator.locks.request('/gis/', async () => {
    const response = await answerFromDocuments(path);
    const { status, headers } = response;
    expect(status).toBe(200);
    const policy = headers.get('Content-Security-Policy');
    return [await response.text(), headers.get('Content-Type'), ...(policy ? [policy] : [])];
  });

const missing = ['', null];

test('addresses below /gis/ are files of the documents directory', async () => {
  const files = {
    'gis/index.html': 'page',
    'gis/js/MAP.JS': 'script',
    'gis/v1.2/README': 'text',
    'gis/tile.pbf': 'tile',
    'gis/images/T1/标的 1.jpg': 'photo',
    'gis/images/T1/%41.jpg': 'escaped',
    'gis/layer/320832/evil.html': 'foreign',
    'secret.txt': 'secret',
  };
  for (const [path, content] of Object.entries(files)) await documents.write(path, content);

  const answers: Record<string, unknown[]> = {
    '/gis/': ['page', 'text/html'],
    '/gis/js/MAP.JS': ['script', 'application/javascript'],
    '/gis/v1.2/README': ['text', 'text/html'],
    '/gis/tile.pbf': ['tile', 'text/html'],
    '/gis/images/T1/%E6%A0%87%E7%9A%84%201.jpg': ['photo', 'image/jpeg', 'sandbox'],
    '/gis/images/T1/%41.jpg': ['escaped', 'image/jpeg', 'sandbox'],
    '/gis/layer/320832/evil.html': ['foreign', 'text/html', 'sandbox'],
    '/gis//%6Cayer/320832/evil.html': ['foreign', 'text/html', 'sandbox'],
    '/gis/none.png': missing,
    '/gis/js': missing,
    '/gis/js/': missing,
    '/gis/%2E%2E/secret.txt': missing,
    '/gis/..%2Fsecret.txt': missing,
    '/gis/js%2FMAP.JS': missing,
    '/gis/%5Csecret.txt': missing,
    '/gis/%FF.png': missing,
  };
  for (const [path, expected] of Object.entries(answers)) {
    expect([path, ...(await answer(path))]).toEqual([path, ...expected]);
  }
  expect((await answerFromDocuments('/gis/')).type).toBe('error');
});

test('the type of a file follows from its extension', () => {
  const types = {
    'a.json': 'application/json',
    'a.b.PNG': 'image/png',
    'a.woff2': 'font/woff2',
    'a.ico': 'image/x-icon',
    'a.wmz': 'application/x-msmetafile',
    'a.sub': 'text/vnd.dvb.subtitle',
    'a.123': 'application/vnd.lotus-1-2-3',
    'a.mjs': '',
    'a.': '',
    a: '',
  };
  for (const [name, type] of Object.entries(types)) {
    expect([name, TypeResolver.lookup(name)]).toEqual([name, type]);
  }
});
