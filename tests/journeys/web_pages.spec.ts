// The insurer's web pages inside the application, and what they can ask of it.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import { agree, button, tap } from './steps';

/** The frame's page, which shows the token that it gets. */
const curious = (name: string) => `<meta charset="utf-8"><h1>${name}</h1>
  <p id="token">-</p><a href="https://stranger.test/">其他网站</a><script>
    addEventListener('message', ({ data }) => {
      document.getElementById(data.function).textContent = data.argument;
    });
    parent.postMessage({ channel: 'GetToken', message: 'token' }, '*');
  </script>`;

const frame = (page: Page) => page.frameLocator('iframe');

const tapInFrame = (page: Page, name: string) =>
  tap(page, frame(page).getByRole('button', { name }));

test("on the insurer's page a leaflet is read and a tip with a photo sent", async ({ page }) => {
  await agree(page);
  await button(page, '非法金融活动举报').tap();

  await tapInFrame(page, '《防范非法集资须知》');
  // The first document fetches the code that reads it.
  const leaflet = page.getByRole('img', { name: '第1页，共1页 防范非法集资须知' });
  await expect(leaflet).toBeVisible();
  await page.goBack();

  const chooser = page.waitForEvent('filechooser');
  await tapInFrame(page, '添加照片');
  await button(page, '手机相册').tap();
  await (await chooser).setFiles('docs/workbench.png');
  await expect(frame(page).getByAltText('照片1')).toBeVisible();
  await tapInFrame(page, '提交举报');
  await expect(page.getByText('请输入举报内容')).toBeVisible();
  await frame(page).getByLabel('举报内容').fill('有人冒充公司员工收取保费');
  await tapInFrame(page, '提交举报');
  await expect(page.getByText('举报已提交')).toBeVisible();
  await expect(page.locator('iframe')).toHaveCount(0);
});

test('back does not go through the pages of a frame that has closed', async ({ page }) => {
  await agree(page);
  await button(page, '非法金融活动举报').tap();
  const address = frame(page).locator('html');
  for (const place of ['#/clause', '#/vlqComplaint']) {
    await address.evaluate((_, hash) => location.assign(hash), place);
  }
  await button(page, '返回').tap();
  await expect(page.locator('iframe')).toHaveCount(0);
  await page.evaluate(() => setTimeout(() => history.back()));
  await expect(page.getByText('再按一次退出')).toBeVisible();
});

test("a stranger behind a link of the insurer's page gets no answer", async ({ page, context }) => {
  await context.route('https://stranger.test/', (route) =>
    route.fulfill({ contentType: 'text/html', body: curious('陌生网站') }),
  );
  await agree(page);
  await button(page, '非法金融活动举报').tap();
  await frame(page).getByRole('button', { name: '添加照片' }).waitFor();
  await frame(page)
    .locator('html')
    .evaluate(() => location.assign('https://stranger.test/'));
  await expect(frame(page).getByText('陌生网站')).toBeVisible();
  await page.waitForTimeout(300);
  await expect(frame(page).locator('#token')).toHaveText('-');
});

test.describe('with a content server', () => {
  test.use({ variables: { CONTENT_URL: 'https://content.test' } });

  test("only the insurer's own pages get an answer", async ({ page, context }) => {
    await context.route(/^https:\/\/(content|stranger)\.test\//, (route) => {
      const name = route.request().url().includes('stranger') ? '陌生网站' : '隐私政策';
      return route.fulfill({ contentType: 'text/html', body: curious(name) });
    });
    await page.goto('/');
    await page.getByRole('button', { name: '《隐私政策》' }).tap();
    // Nobody is signed in.
    await expect(frame(page).locator('#token')).toHaveText('null');
    await tap(page, frame(page).getByRole('link'));
    await expect(frame(page).getByText('陌生网站')).toBeVisible();
    await page.waitForTimeout(300);
    await expect(frame(page).locator('#token')).toHaveText('-');
  });
});
