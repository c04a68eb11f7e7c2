// A surveyor goes to a damaged field where there is no signal, and submits the survey on the way back.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import { agree, button, signIn, tab } from './steps';

test.use({
  geolocation: { latitude: 33.024817, longitude: 119.036254 },
  permissions: ['geolocation'],
});

async function openFirst(page: Page) {
  await tab(page, '工作台').tap();
  await page.getByText('查勘', { exact: true }).first().tap();
  await button(page, '查勘').first().tap();
  await expect(page.getByText('查勘日期')).toBeVisible();
}

/** The loss that was reported last. */
const registno = '43208322026000038';

const row = (page: Page, title: string) => page.getByRole('button', { name: title });

async function fillIn(page: Page) {
  await row(page, '查勘日期').tap();
  await button(page, '确定').tap();
  await page.getByLabel('查勘地点').fill('北湖村三组稻田');
  await button(page, '点击此处拍照，自动带出经纬度').tap();
  await expect(page.getByText('纬度:33.024817')).toBeVisible();
  await expect(page.getByText('正在初始化相机')).toBeHidden();
  await button(page, '拍照').tap();
  await button(page, '保存').tap();
  await expect(page.getByText('33.024817,119.036254')).toBeVisible();
  for (const [title, number] of Object.entries({
    出险户次: '2',
    赔付数量: '12.5',
    成灾面积: '12.5',
    受灾面积: '20',
    预估金额: '9000',
  })) {
    await page.getByLabel(title).fill(number);
  }
}

test('a survey photographed without a network is submitted when it is back', async ({
  page,
  context,
}) => {
  test.slow();
  await agree(page);
  await tab(page, '我的').tap();
  await signIn(page, 'zhouping', 'Hesui@2026');
  await openFirst(page);
  await fillIn(page);

  await context.setOffline(true);
  const chooser = page.waitForEvent('filechooser');
  await button(page, '添加 现场查勘照片').tap();
  await button(page, '手机相册').tap();
  await (await chooser).setFiles(['assets/icon-192.png', 'assets/icon-512.png']);
  await expect(page.getByText('影像待传输 2项')).toBeVisible();
  await context.setOffline(false);

  await button(page, '提交').tap();
  await button(page, '确定').tap();
  await expect(page.getByText('提交成功！')).toBeVisible();
  await page.getByRole('tab', { name: '已处理' }).tap();
  await expect(page.getByText(registno)).toBeVisible();
});
