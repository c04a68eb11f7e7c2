// A photograph taken where there is no network.
import { expect, test } from './application';
import { agree, button, tab } from './steps';

test.use({
  geolocation: { latitude: 33.024817, longitude: 119.036254 },
  permissions: ['geolocation'],
});

test('a photo is taken, kept and found without a network or a sign-in', async ({
  page,
  context,
}) => {
  await agree(page);
  await page.evaluate(() => navigator.serviceWorker.ready.then(() => {}));
  await context.setOffline(true);
  await tab(page, '工作台').tap();
  await button(page, '水印相机').tap();
  await expect(page.getByText('纬度:33.024817')).toBeVisible();
  await expect(page.getByText('正在初始化相机')).toBeHidden();
  await button(page, '拍照').tap();
  await button(page, '保存').tap();
  await expect(page.getByText('保存成功')).toBeVisible();

  await button(page, '水印照片').tap();
  await button(page, '今天 1').tap();
  const photo = page.getByRole('img', { name: '水印照片' });
  await expect
    .poll(() => photo.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(1920);
});
