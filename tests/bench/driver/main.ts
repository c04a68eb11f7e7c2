// Prints how fast the application is on a slow phone, beside the goals.
//
// Each file of screens/ measures from outside what a user waits for; each file of modules/ runs in a
// page and measures code beside the bare engine. A further file there needs no other change.
// `npm run bench start sql` runs these two only.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, join } from 'node:path';
import { type BrowserContext, chromium } from 'playwright';
import { launchOptions } from '../../../scripts/chromium.mjs';
import { agree, signIn, tab } from '../../journeys/steps';
import type { Row } from '../row';
import { Phone, slowdown } from './phone';
import { Site } from './site';

/** What the files of screens/ work with. */
export interface Bench {
  /** A user is signed in there, and the application is kept on the phone. */
  phone: Phone;
  application: Site;
  /** A page of React alone: the button "第一页" leads to the heading "第二页". */
  barePage: string;
}

type Screens = Record<string, () => Promise<{ default: (bench: Bench) => Promise<Row[]> }>>;

const wanted = process.argv.slice(2);
const isWanted = (path: string) => wanted.length === 0 || wanted.includes(basename(path, '.ts'));
const screens = Object.entries(import.meta.glob('../screens/*.ts') as Screens);
const modules = Object.keys(import.meta.glob('../modules/*.ts'));

const application = await Site.application();
const bare = await Site.bare();
const profile = mkdtempSync(join(tmpdir(), 'phone-'));

/** Runs `work` in a browser that stores on disk, as a phone does; private windows don't. */
async function inBrowser(work: (browser: BrowserContext) => Promise<void>) {
  const browser = await chromium.launchPersistentContext(profile, {
    ...launchOptions,
    baseURL: application.url,
    viewport: { width: 375, height: 667 },
    hasTouch: true,
    isMobile: true,
  });
  await work(browser).finally(() => browser.close());
}

async function measureModules(browser: BrowserContext) {
  for (const path of modules.filter(isWanted)) {
    const page = await browser.newPage();
    const session = await browser.newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
    await page.goto(`${bare.url}/bench/modules.html`);
    print(await page.evaluate((name) => window.measure(name), basename(path, '.ts')));
    await page.close();
  }
}

async function signInOnce(browser: BrowserContext) {
  const page = await browser.newPage();
  await agree(page);
  await tab(page, '我的').tap();
  await signIn(page, 'lihua', 'Hesui@2026');
  await tab(page, '首页').waitFor();
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  // What comes after a start comes once.
  await page.waitForTimeout(3000);
}

async function measureScreens() {
  const phone = new Phone(profile);
  try {
    for (const [path, load] of screens) {
      if (!isWanted(path)) continue;
      const { default: measure } = await load();
      print(await measure({ phone, application, barePage: `${bare.url}/bench/bare.html` }));
    }
  } finally {
    await phone.close();
  }
}

function print(rows: Row[]): void {
  for (const { what, measured, beside, atMost, unit = 'ms' } of rows) {
    const show = (value: number) => `${value.toFixed(value < 10 && unit ? 1 : 0)} ${unit}`.trim();
    const bare = beside === undefined ? '' : `, beside ${show(beside)}`;
    const sign = measured > atMost ? '✘' : '✔';
    console.log(`${sign} ${what}: ${show(measured)}, at most ${show(atMost)}${bare}`);
  }
}

console.log(`Processor slowed ${slowdown} times; "beside" is the bare page or engine.\n`);
try {
  if (screens.some(([path]) => isWanted(path))) {
    await inBrowser(signInOnce);
    await measureScreens();
  }
  await inBrowser(measureModules);
} finally {
  application.close();
  bare.close();
  rmSync(profile, { recursive: true, force: true });
}
