// What a first visit costs on a weak signal.
import { chromium } from 'playwright';
import { launchOptions } from '../../../scripts/chromium.mjs';
import { Site } from '../driver/site';
import type { Row } from '../row';

export default async function measureSizes(): Promise<Row[]> {
  const site = await Site.application();
  const browser = await chromium.launch(launchOptions);
  try {
    const page = await browser.newPage();
    await page.goto(site.url);
    await page.getByRole('dialog').waitFor();
    const script = await page.evaluate(() =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name }) => name.endsWith('.js'))
        .reduce((sum, { encodedBodySize }) => sum + encodedBodySize / 1024, 0),
    );
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
    return [
      { what: 'script before the first screen', measured: script, atMost: 120, unit: 'kB' },
      {
        what: 'requests to install the service worker',
        measured: site.workerRequests,
        atMost: 200,
        unit: '',
      },
    ];
  } finally {
    await browser.close();
    site.close();
  }
}
