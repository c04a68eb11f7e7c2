// The offline map's address, which the service worker answers from the files on the phone.
import type { Page } from 'playwright/test';
import { createServer, type ViteDevServer } from 'vite';
import { expect, test as journey } from './application';
import { button, tap } from './steps';

/**
 * Gives status, type and text of an answer, or one word when the fetch fails. A relative path is
 * resolved against the page's address: from /gis/, 'images/T1/标的.jpg' becomes
 * /gis/images/T1/标的.jpg.
 */
const content = (page: Page, path: string) =>
  page.evaluate(async (path) => {
    try {
      const response = await fetch(path);
      return [response.status, response.headers.get('Content-Type'), await response.text()];
    } catch {
      return 'unreachable';
    }
  }, path);

journey('the map opens from the phone while its server is started', async ({ page, context }) => {
  await page.goto('/');
  await page.evaluate(async () => {
    await navigator.serviceWorker.ready;
    const root = await navigator.storage.getDirectory();
    const write = async (path: string[], name: string, text: string) => {
      let folder = root;
      // Each turn goes one folder deeper and creates what is missing, so a file can be written
      // without preparing its parents.
      for (const part of path) folder = await folder.getDirectoryHandle(part, { create: true });
      const file = await (await folder.getFileHandle(name, { create: true })).createWritable();
      await file.write(text);
      // What was written becomes visible in the file only once the stream is closed.
      await file.close();
    };
    // The script renames the heading from 地图 to 'ran', so the heading tells whether scripts were
    // allowed to run.
    const script = '<h1>地图</h1><script>document.querySelector("h1").textContent="ran"</script>';
    const html = `<!doctype html><meta charset="utf-8">${script}`;
    // Both addresses get the same page, yet the checks below expect its script to run at /gis/ and
    // to stay idle under /gis/layer/.
    await write(['documents', 'gis'], 'index.html', html);
    await write(['documents', 'gis', 'layer', '320832'], 'index.html', html);
    // The content is plain text, so the image type expected below follows from the name of the
    // file.
    await write(['documents', 'gis', 'images', 'T1'], '标的.jpg', 'photo');
  });
  // Asked repeatedly, because the worker may not control the page yet and the request would then
  // reach the web server. Once it does, the address fails as long as no lock is held.
  await expect.poll(() => content(page, '/gis/')).toBe('unreachable');

  const map = await context.newPage();
  await context.setOffline(true);
  // As long as the page holds this lock, the server is started.
  await page.evaluate(() => {
    // The promise doesn't settle, so the lock is held until the page goes away. It isn't returned
    // either, or evaluate would wait for it forever.
    navigator.locks.request('/gis/', () => new Promise(() => {}));
  });
  await map.goto('/gis/');
  await expect(map.locator('h1')).toHaveText('ran');
  expect(await content(map, 'images/T1/标的.jpg')).toEqual([200, 'image/jpeg', 'photo']);
  // A picture that isn't on the phone is answered with an empty success and no type, not with an
  // error.
  expect(await content(map, 'layer/none.png')).toEqual([200, null, '']);
  await map.goto('/gis/layer/320832/');
  await expect(map.locator('h1')).toHaveText('地图');
});

/**
 * Adds a development server to the journey for the tests below; what follows use() runs after the
 * test and closes it.
 */
const test = journey.extend<{ site: ViteDevServer }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from it what a fixture needs
  site: async ({}, use) => {
    const site = await createServer({ server: { port: 0 }, logLevel: 'error' });
    // The addresses are known only after listening, and the test reads them with a non-null
    // assertion. Port 0 lets the system pick a free one.
    await site.listen();
    await use(site);
    await site.close();
  },
});

test.use({ geolocation: { latitude: 33.0195, longitude: 119.0405 }, permissions: ['geolocation'] });

test('a plot is drawn without a network and seen again', async ({ page, site, context }) => {
  const map = page.frameLocator('iframe');
  await page.goto(`${site.resolvedUrls!.local[0]}kit/#地图`);
  await button(page, '离线地块').tap();
  await expect(map.getByText('共0块')).toBeVisible();

  await context.setOffline(true);
  await tap(page, map.getByRole('button', { name: '绘制地块' }));
  const corners = [
    [100, 300],
    [180, 260],
    [260, 300],
    [240, 380],
    [120, 390],
  ] as const;
  // Positions count from the upper left corner of the map's viewport. Five taps must give the five
  // points that the next line expects.
  for (const [x, y] of corners) await map.locator('.ol-viewport').tap({ position: { x, y } });
  await expect(map.getByText('已标记5点')).toBeVisible();
  await map.getByRole('button', { name: '完成' }).tap();
  await map.getByRole('button', { name: '保存' }).tap();
  await expect(map.getByText('地块已保存')).toBeVisible();

  await context.setOffline(false);
  await page.reload();
  await button(page, '离线地块').tap();
  // The count was 0 before the drawing, so the plot was kept while offline and survived the
  // reload.
  await expect(map.getByText('共1块')).toBeVisible();

  // The function is sent to the page as text and can't see the test's variables, so the name of
  // the operation travels as an argument.
  const call = (operation: string) =>
    page.evaluate(async (operation) => {
      const path = '/src/services/workbench/offline/offline_service.ts';
      const { OfflineService } = await import(path);
      await OfflineService[operation]();
    }, operation);
  await call('closeLocalService');
  expect(await content(page, '/gis/')).toBe('unreachable');
  // Started twice on purpose: the second call must leave the service running. The result is then a
  // list, in which toContain looks for an entry equal to 'text/html'.
  await call('startLocalService');
  await call('startLocalService');
  expect(await content(page, '/gis/')).toContain('text/html');
});
