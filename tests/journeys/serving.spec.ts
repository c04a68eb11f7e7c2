import { once } from 'node:events';
import { cpSync, readFileSync, writeFileSync } from 'node:fs';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Page } from 'playwright/test';
import { fileHandler } from '../../server/files';
import {
  activateNewerBuild,
  newerBuildWaits,
  startServiceWorker,
} from '../../src/platform/app_update';
import { test as base, expect } from './application';
import { button } from './steps';

/** An address at which a test changes what is served. */
interface Site {
  url: string;
  answer: RequestListener;
  /** Serves the application as another build, of this name. */
  deploy: (name: string) => void;
}

const settingsOf = (build: string) => JSON.stringify({ build, aesKey: '0123456789abcdef' });

const test = base.extend<{ site: Site }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from it what a fixture needs
  site: async ({}, use, info) => {
    const site: Site = {
      url: '',
      answer: () => {},
      deploy(name) {
        const folder = info.outputPath(name);
        cpSync('dist/client', folder, { recursive: true, filter: (file) => !file.endsWith('.br') });
        const change = (file: string, from: RegExp, to: string) => {
          const text = readFileSync(`${folder}/${file}`, 'utf8');
          expect(text).toMatch(from);
          writeFileSync(`${folder}/${file}`, text.replace(from, to));
        };
        const own = [`/assets/${name}.txt`, `/images/${name}.txt`];
        for (const file of own) writeFileSync(folder + file, name);
        change('sw.js', /"id":"\w+","files":\[/, `"id":"${name}","files":["${own.join('","')}",`);
        change('index.html', /<head>/, `<head><meta name="build" content="${name}">`);
        const files = fileHandler(folder);
        site.answer = (request, reply) => {
          if (request.url === '/settings.json') reply.end(settingsOf(name));
          else files(request, reply);
        };
      },
    };
    site.deploy('first');
    const server = createServer((request, reply) => site.answer(request, reply));
    await once(server.listen(0), 'listening');
    site.url = `http://localhost:${(server.address() as AddressInfo).port}`;
    await use(site);
    server.closeAllConnections();
    server.close();
  },
});

/** Opens the application and waits until it is kept on the device. */
async function install(page: Page, url: string) {
  await page.goto(url);
  await page.evaluate(startServiceWorker);
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
}

async function expectBuild(page: Page, name: string) {
  await expect(page.locator('meta[name=build]')).toHaveAttribute('content', name);
}

test('starts without a network after the first visit', async ({ page, site }) => {
  await install(page, site.url);
  const settings = () => page.evaluate(async () => (await fetch('/settings.json')).text());

  const answers: RequestListener[] = [
    // A WLAN that asks for a login first, and then no network at all.
    (_, reply) => reply.setHeader('Content-Type', 'text/html').end('<h1>Login</h1>'),
    (request) => request.socket.destroy(),
    // One that takes the request and never answers.
    () => {},
  ];
  for (const answer of answers) {
    site.answer = answer;
    await page.goto(`${site.url}/?from=home`);
    await expect(button(page, '同意')).toBeVisible();
    expect(await settings()).toBe(settingsOf('first'));
  }
});

test('newer settings serve the next start', async ({ page, site }) => {
  await install(page, site.url);
  const { answer } = site;
  site.answer = (request, reply) =>
    request.url === '/settings.json' ? reply.end(settingsOf('newer')) : answer(request, reply);
  const seen = async () => {
    const [response] = await Promise.all([page.waitForResponse('**/settings.json'), page.reload()]);
    return response.text();
  };
  expect(await seen()).toBe(settingsOf('first'));
  await expect.poll(seen).toBe(settingsOf('newer'));
});

test('starts on a phone that is full', async ({ page, context, site }) => {
  await install(page, site.url);
  site.deploy('second');
  expect(await page.evaluate(newerBuildWaits)).toBe(true);
  const browser = await context.newCDPSession(page);
  await browser.send('Storage.overrideQuotaForOrigin', { origin: site.url, quotaSize: 1 });
  await page.reload();
  await expectBuild(page, 'first');
  await expect(button(page, '同意')).toBeVisible();
});

test('can be added to the home screen', async ({ page, context, site }) => {
  await install(page, site.url);
  const browser = await context.newCDPSession(page);
  const { installabilityErrors } = await browser.send('Page.getInstallabilityErrors');
  // Nothing but what every test has: it runs in a private window.
  expect(installabilityErrors.map(({ errorId }) => errorId)).toEqual(['in-incognito']);
});

test('says so when it cannot be loaded', async ({ page, site, browser }) => {
  await page.route('**/*.js', (route) => route.abort());
  const withoutScripts = await browser.newPage({ javaScriptEnabled: false });
  for (const window of [page, withoutScripts]) {
    await window.goto(site.url);
    await expect(window.getByText('禾穗通没有加载成功')).toBeVisible();
  }
});

test('a newer build waits until a page asks for it', async ({ page, context, site }) => {
  await install(page, site.url);
  expect(await page.evaluate(newerBuildWaits)).toBe(false);
  site.deploy('second');
  const { answer } = site;
  for (const lost of ['/sw.js', '/assets/second.txt']) {
    site.answer = (request, reply) =>
      request.url === lost ? request.socket.destroy() : answer(request, reply);
    expect(await page.evaluate(newerBuildWaits)).toBe(null);
  }
  site.answer = answer;
  expect(await page.evaluate(newerBuildWaits)).toBe(true);
  const other = await context.newPage();
  await other.goto(site.url);
  await page.reload();
  for (const window of [page, other]) await expectBuild(window, 'first');

  // Nobody waits for its end, since the page reloads then.
  await page.evaluate(`void (${activateNewerBuild})()`);
  await expectBuild(page, 'second');
  expect(await page.evaluate(newerBuildWaits)).toBe(false);

  // The other window goes on with the build it began with, whose files the server no longer has.
  await expectBuild(other, 'first');
  const file = await other.evaluate(async () => (await fetch('/assets/first.txt')).text());
  expect(file).toBe('first');
});

test('a reload brings the newer build when no other window is open', async ({ page, site }) => {
  await install(page, site.url);
  for (const name of ['second', 'third']) {
    site.deploy(name);
    expect(await page.evaluate(newerBuildWaits)).toBe(true);
    await page.reload();
    await expectBuild(page, name);
  }
  site.answer = (request) => request.socket.destroy();
  const picture = await page.evaluate(async () => (await fetch('/images/third.txt')).text());
  expect(picture).toBe('third');
  expect(await page.evaluate(() => caches.has('first'))).toBe(false);
});
