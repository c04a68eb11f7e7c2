// Prints how fast the application is on a slow phone, always beside the bare engine in the same run.
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { chromium } from 'playwright';
import { preview } from 'vite';
import { chromiumPath } from './chromium.mjs';

/** How much slower the processor of a field phone is. */
const slowdown = 4;
/** The welcome picture stands this long by design. */
const welcomeMs = 300;
const runs = 5;

/** @typedef {import('playwright').Page} Page */

/** @type {{ what: string, measured: string, beside: string, ratio: string, 'at most': string }[]} */
const table = [];

/**
 * @param {string} what
 * @param {string} unit
 * @param {number} measured
 * @param {number} bare
 * @param {string} limit
 */
function line(what, unit, measured, bare, limit) {
  const show = (/** @type {number} */ value) => `${value.toFixed(value < 10 ? 1 : 0)} ${unit}`;
  const ratio = (measured / bare).toFixed(2);
  table.push({ what, measured: show(measured), beside: show(bare), ratio, 'at most': limit });
}

const application = spawn(process.execPath, ['dist/server/main.js'], {
  env: { PORT: '0' },
  stdio: ['ignore', 'pipe', 'inherit'],
});
const [greeting] = await once(application.stdout, 'data');
const applicationUrl = String(greeting).match(/http:\S+/)?.[0] ?? '';

const bareServer = await preview({
  configFile: false,
  logLevel: 'error',
  build: { outDir: 'dist/bench' },
  preview: { port: 0 },
});
const bareUrl = bareServer.resolvedUrls?.local[0] ?? '';

const browser = await chromium.launch({ executablePath: chromiumPath() });

const newPhone = () =>
  browser.newContext({ viewport: { width: 375, height: 667 }, hasTouch: true, isMobile: true });

/** @param {import('playwright').BrowserContext} phone @param {string} url */
async function openPage(phone, url) {
  const page = await phone.newPage();
  const session = await phone.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await page.goto(url);
  return page;
}

/** @param {Page} page @param {string} text  Milliseconds from the page's start until it is painted. */
const shownAfter = (page, text) => page.evaluate(whenPainted, { text, sinceTap: false });

/** @param {Page} page @param {string} button @param {string} text  Milliseconds from tap to paint. */
async function paintedAfterTap(page, button, text) {
  const painted = page.evaluate(whenPainted, { text, sinceTap: true });
  await page.getByRole('button', { name: button, exact: true }).tap();
  return painted;
}

/** Runs in the page. @param {{ text: string, sinceTap: boolean }} what @returns {Promise<number>} */
async function whenPainted({ text, sinceTap }) {
  let start = 0;
  if (sinceTap) {
    const tap = await new Promise((resolve) => {
      addEventListener('click', resolve, { once: true, capture: true });
    });
    start = /** @type {Event} */ (tap).timeStamp;
  }
  const frame = () => new Promise((resolve) => requestAnimationFrame(resolve));
  const find = () => document.evaluate(`//*[text()='${text}']`, document, null, 9).singleNodeValue;
  while (!find()) await frame();
  // The frame after the one in which it was drawn begins when that one is on the screen.
  await frame();
  return performance.now() - start;
}

/** Kilobytes of script as they came over the network. @param {Page} page */
const scriptSize = (page) =>
  page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .filter(({ name }) => name.endsWith('.js'))
      .reduce((sum, entry) => sum + /** @type {any} */ (entry).encodedBodySize / 1024, 0),
  );

/** @type {Record<string, number[]>} */
const times = { start: [], 工作台: [], 我的: [], bareStart: [], bareTap: [] };
/** @param {string} what */
const median = (what) => times[what]?.sort((a, b) => a - b)[Math.floor(runs / 2)] ?? 0;

try {
  for (let run = 0; run < runs; run++) {
    const phone = await newPhone();
    const first = await openPage(phone, applicationUrl);
    await first.getByRole('button', { name: '同意', exact: true }).tap();
    await first.getByRole('button', { name: '我的' }).tap();
    await first.getByText('欢迎登录').waitFor();
    // Later visits get the script from the phone.
    if (run === 0)
      line('script before the sign-in screen', 'kB', await scriptSize(first), 120, '120 kB');
    await first.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    await first.close();

    const page = await openPage(phone, applicationUrl);
    times.start?.push((await shownAfter(page, '首页')) - welcomeMs);
    // The user looks at a screen before the next tap.
    await page.waitForTimeout(1000);
    times.工作台?.push(await paintedAfterTap(page, '工作台', '常用工具'));
    times.我的?.push(await paintedAfterTap(page, '我的', '欢迎登录'));
    await phone.close();

    const otherPhone = await newPhone();
    const bare = await openPage(otherPhone, `${bareUrl}bare.html`);
    times.bareStart?.push(await shownAfter(bare, '第一页'));
    await bare.waitForTimeout(1000);
    times.bareTap?.push(await paintedAfterTap(bare, '第一页', '第二页'));
    await otherPhone.close();
  }
  const toSignIn = median('start') + median('我的');
  line('cold start to the sign-in screen', 'ms', toSignIn, median('bareStart'), '2 ×');
  for (const tab of ['工作台', '我的']) {
    line(`tap on ${tab} to painted screen`, 'ms', median(tab), median('bareTap'), '100 ms');
  }

  // Not a private window like the others: those keep files in memory, which a phone doesn't.
  const phone = await chromium.launchPersistentContext('', { executablePath: chromiumPath() });
  const modules = await openPage(phone, `${bareUrl}modules.html`);
  /** @param {string} name @returns {Promise<any>} */
  const measure = (name) =>
    modules.evaluate((measurement) => /** @type {any} */ (window)[measurement](), name);
  const records = await measure('measureRecords');
  line('JSON to records', 'ms', records.application, records.engine, '4 ×');
  const sql = await measure('measureSql');
  for (const [work, time] of Object.entries(sql.application)) {
    line(`SQL: ${work}`, 'ms', Number(time), sql.engine[work], '1.5 ×');
  }
  const unpacking = await measure('measureUnpacking');
  line('unpacking 5000 map tiles', 'ms', unpacking.application, unpacking.engine, '2 ×');
  await phone.close();
  console.log(`\nProcessor slowed ${slowdown} times; "beside" is the bare page or engine.\n`);
  console.table(table);
} finally {
  await browser.close();
  application.kill();
  await bareServer.close();
}
