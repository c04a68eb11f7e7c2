// An officer photographs what a proposal insures where there is no signal.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import { agree, button, signIn, tab } from './steps';

const openFirst = async (page: Page) => {
  await tab(page, '工作台').tap();
  await page.getByText('标的查验', { exact: true }).tap();
  await button(page, '验标').first().tap();
};

test('photographs taken without a network outlive a reload, and arrive once', async ({
  page,
  context,
}) => {
  test.slow();
  await agree(page);
  await tab(page, '我的').tap();
  await signIn(page, 'lihua', 'Hesui@2026');
  await openFirst(page);
  await expect(button(page, '标的全景照片 1/1')).toBeVisible();
  await page.evaluate(() => navigator.serviceWorker.ready);

  await context.setOffline(true);
  const chooser = page.waitForEvent('filechooser');
  await button(page, '添加 标的全景照片').tap();
  await button(page, '手机相册').tap();
  await (await chooser).setFiles(['assets/icon-192.png', 'assets/icon-512.png']);
  await expect(page.getByText('影像待传输 2项')).toBeVisible();
  await page.reload();
  await context.setOffline(false);

  await openFirst(page);
  await expect(page.getByText('待上传', { exact: true })).toHaveCount(2);
  await button(page, '上传').tap();
  await button(page, '确定').tap();
  await expect(page.getByText('成功2项，失败0项')).toBeVisible();
  await expect(page.getByText('待上传', { exact: true })).toHaveCount(0);
  await button(page, '返回').last().tap();
  await expect(page.getByText('2户/3块/22.6亩/4张影像')).toBeVisible();
});
