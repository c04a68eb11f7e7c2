// An officer photographs what a proposal insures where there is no signal.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import { back, button, openTile, press, startWork, tab, tap } from './steps';

/**
 * Goes from the workbench to the photographs of a proposal, both before and after a reload.
 */
const openFirst = async (page: Page) => {
  await openTile(page, '标的查验');
  await press(page, '验标');
};

/** Adds photographs, which then wait on the phone. */
async function addPhotos(page: Page, files: string[]) {
  // The wait begins before the press and is awaited after it; begun later, it could miss the
  // chooser.
  const chooser = page.waitForEvent('filechooser');
  await press(page, '添加 标的全景照片');
  await press(page, '手机相册');
  await (await chooser).setFiles(files);
  // The count shown is compared with the files just given, so this holds only when no other
  // photograph is waiting.
  await expect(page.getByText(`影像待传输 ${files.length}项`)).toBeVisible();
}

test('photographs taken without a network outlive a reload, and arrive once', async ({
  page,
  context,
}) => {
  await startWork(page, 'lihua');
  await openFirst(page);
  await expect(button(page, '标的全景照片 1/1')).toBeVisible();
  // The worker must be active before the network goes, or the offline reload would find no
  // application.
  await page.evaluate(() => navigator.serviceWorker.ready);

  await context.setOffline(true);
  await addPhotos(page, ['assets/icon-192.png', 'assets/icon-512.png']);
  // Reloading while still offline empties the memory of the page, so the two photographs found
  // later can have come only from storage.
  await page.reload();
  await context.setOffline(false);

  await tap(page, tab(page, '工作台'));
  await openFirst(page);
  await expect(page.getByText('待上传', { exact: true })).toHaveCount(2);
  await press(page, '上传');
  await press(page, '确定');
  await expect(page.getByText('成功2项，失败0项')).toBeVisible();
  // No waiting photograph is left after the upload, and the total on the list then speaks against
  // a second arrival.
  await expect(page.getByText('待上传', { exact: true })).toHaveCount(0);
  await back(page, '验标');
  await expect(page.getByText('2户/3块/22.6亩/4张影像')).toBeVisible();
});

test('photographs that fill the phone can be sent after a restart', async ({ page, context }) => {
  await startWork(page, 'lihua');
  await openFirst(page);
  await addPhotos(page, ['assets/icon-192.png']);
  const phone = await context.newCDPSession(page);
  const { origin } = new URL(page.url());
  // One byte is less than the photograph already takes, so the phone counts as full and further
  // writes are refused. The limit comes after the photograph is stored, because the test is about
  // sending it and not about keeping it.
  await phone.send('Storage.overrideQuotaForOrigin', { origin, quotaSize: 1 });
  await page.reload();

  await tap(page, tab(page, '工作台'));
  await openFirst(page);
  await press(page, '上传');
  await press(page, '确定');
  await expect(page.getByText('成功1项，失败0项')).toBeVisible();
});
