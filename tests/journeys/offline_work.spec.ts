// The road that the application exists for: prepared at the office, a proposal is collected where there
// is no signal, with a phone that forgets everything but its storage, and uploaded back in town.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import { agree, button, signIn, tab } from './steps';

test.use({
  geolocation: { latitude: 33.02, longitude: 119.04 },
  permissions: ['geolocation', 'camera'],
});

/** Of several open screens and dialogs, the one on top. */
const top = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).last();

async function openWorkbench(page: Page) {
  await tab(page, '工作台').tap();
  await button(page, '离线模式 需提前下载区域数据').tap();
}

async function restart(page: Page) {
  await page.reload();
  await openWorkbench(page);
  await expect(page.getByText('已通过')).toBeVisible();
}

async function prepare(page: Page) {
  await openWorkbench(page);
  await button(page, '请选择行政区划').tap();
  const dialog = page.getByRole('dialog');
  for (const name of ['江苏省', '淮安市', '泽安县', '稻香镇', '前庄村']) {
    await dialog.getByRole('button', { name, exact: true }).last().tap();
  }
  await top(page, '确定').tap();
  for (const message of ['险种数据下载成功', '影像资料数据下载成功']) {
    await button(page, '点击下载').first().tap();
    await expect(page.getByText(message)).toBeVisible();
    // Taps are left out while the screen is covered, which is a moment longer than the request.
    await expect(page.getByRole('status', { name: '加载中' })).toHaveCount(0);
  }
  await button(page, '点击下载').tap();
  await dialog.getByRole('button', { name: '稻香镇' }).tap();
  await button(page, '已选: 1, 确定下载').tap();
  await expect(page.getByText('已通过')).toBeVisible();
}

async function enterProposal(page: Page) {
  await top(page, /^新增投保信息/).tap();
  await top(page, /险种大类/).tap();
  await top(page, '确定').tap();
  await top(page, /险种 请选择/).tap();
  await top(page, '确定').tap();
  await expect(top(page, /险种 水稻/)).toBeVisible();
  await page.getByRole('textbox', { name: '投保人' }).fill('沈桂芳');
  await top(page, '下一步').tap();
  await expect(page.getByText('暂无地块信息')).toBeVisible();
}

async function drawPlot(page: Page) {
  await top(page, '绘制地块').tap();
  const map = page.frameLocator('iframe');
  await expect(map.getByText('共0块')).toBeVisible();
  await map.getByRole('button', { name: '绘制地块' }).tap();
  const corners = [
    [100, 300],
    [180, 260],
    [260, 300],
    [120, 390],
  ] as const;
  for (const [x, y] of corners) await map.locator('.ol-viewport').tap({ position: { x, y } });
  await map.getByRole('button', { name: '完成' }).tap();
  await map.getByRole('button', { name: '保存' }).tap();
  await expect(map.getByText('地块已保存')).toBeVisible();
  await map.getByRole('button', { name: '返回' }).tap();
  await expect(page.getByText('已绘制地块数量：1')).toBeVisible();
}

async function takePhoto(page: Page) {
  await button(page, '添加 标的全景照片').tap();
  await top(page, '拍照').tap();
  await expect(button(page, '切换镜头')).toBeVisible();
  await expect(page.getByText('正在初始化相机')).toBeHidden();
  await top(page, '拍照').tap();
  await expect(button(page, '重拍')).toBeVisible();
  await top(page, '保存').tap();
  await expect(button(page, '标的全景照片 1/1')).toBeVisible();
}

test('a proposal is collected without a network and uploaded once', async ({ page, context }) => {
  await agree(page);
  await tab(page, '我的').tap();
  await signIn(page, 'lihua', 'Hesui@2026');
  await prepare(page);

  await context.setOffline(true);
  await restart(page);
  await enterProposal(page);

  await restart(page);
  await top(page, /^承保数据上传/).tap();
  await top(page, '编辑').tap();
  await drawPlot(page);

  await restart(page);
  await top(page, /^承保数据上传/).tap();
  await top(page, '编辑').tap();
  await takePhoto(page);

  await restart(page);
  await top(page, /^承保数据上传/).tap();
  await expect(button(page, '未提交(1)')).toBeVisible();
  await expect(button(page, '上传')).toHaveCount(0);
  await context.setOffline(false);
  await page.getByRole('region', { name: '上传' }).getByRole('button', { name: '上传' }).tap();
  await top(page, '确定').tap();
  await expect(page.getByText('成功1项，失败0项')).toBeVisible();
  await expect(button(page, '已提交(1)')).toBeVisible();

  await page.reload();
  await tab(page, '工作台').tap();
  await button(page, '暂存单管理').tap();
  await expect(page.getByText(/^Z\d+$/)).toHaveCount(1);
});
