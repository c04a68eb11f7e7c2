// The road that the application exists for: prepared at the office, a proposal is collected where there
// is no signal, with a phone that forgets everything but its storage, and uploaded back in town.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import {
  button,
  collectOffline,
  openOffline,
  prepareOffline,
  press,
  row,
  restart as startAgain,
  startWork,
  tab,
  tap,
} from './steps';

test.use({
  geolocation: { latitude: 33.02, longitude: 119.04 },
  permissions: ['geolocation', 'camera'],
});

/**
 * Comes back to the offline list after a start from storage. The text passed in is what had been
 * typed but not yet saved; the wait at the end makes sure the list is drawn before the next step.
 */
async function restart(page: Page, entered = '') {
  await startAgain(page, entered);
  await openOffline(page);
  await expect(page.getByText('已通过')).toBeVisible();
}

async function editProposal(page: Page) {
  await tap(page, row(page, '承保数据上传'));
  await press(page, '编辑');
}

/** The phone rings just before the plot would be saved. */
async function drawPlot(page: Page) {
  // Expects the open editor of the proposal and leaves it open, with one plot counted. In between,
  // the page is started anew, so the road to the map is walked twice.
  await press(page, '绘制地块');
  const map = page.frameLocator('iframe');
  await expect(map.getByText('共0块')).toBeVisible();
  await tap(page, map.getByRole('button', { name: '绘制地块' }));
  const corners = [
    [100, 300],
    [180, 260],
    [260, 300],
    [120, 390],
  ] as const;
  for (const [x, y] of corners) await map.locator('.ol-viewport').tap({ position: { x, y } });
  await map.getByRole('button', { name: '完成' }).tap();
  // The name is typed but the plot isn't saved, which leaves both boundary and name as a draft
  // when the restart comes.
  await map.getByLabel('地块名称').fill('河边田');

  await restart(page, '河边田');
  await editProposal(page);
  await press(page, '绘制地块');
  // The map offers the unsaved boundary by itself. Accepting it must bring back the four points
  // tapped above, and finishing again must show the name without typing it.
  await expect(map.getByText('是否继续标记上次未保存的边界？')).toBeVisible();
  await map.getByRole('button', { name: '确定' }).tap();
  await expect(map.getByText('已标记4点')).toBeVisible();
  await map.getByRole('button', { name: '完成' }).tap();
  await expect(map.getByLabel('地块名称')).toHaveValue('河边田');
  await map.getByRole('button', { name: '保存' }).tap();
  await expect(map.getByText('地块已保存')).toBeVisible();
  await map.getByRole('button', { name: '返回' }).tap();
  await expect(page.getByText('已绘制地块数量：1')).toBeVisible();
}

async function takePhoto(page: Page) {
  await press(page, '添加 标的全景照片');
  await press(page, '拍照');
  await expect(button(page, '切换镜头')).toBeVisible();
  // The camera has to be ready before the second press: the first 拍照 opens the camera screen, the
  // second takes the picture.
  await expect(page.getByText('正在初始化相机')).toBeHidden();
  await press(page, '拍照');
  await expect(button(page, '重拍')).toBeVisible();
  await press(page, '保存');
  await expect(button(page, '标的全景照片 1/1')).toBeVisible();
}

test('a proposal is collected without a network and uploaded once', async ({ page, context }) => {
  await startWork(page, 'lihua');
  await openOffline(page);
  // What the gateway has nothing of doesn't keep the rest from the phone.
  await page.route('**/findAllRiskInformation?classCode=32', (route) =>
    route.fulfill({ json: { rtnCode: '9999', rtnMsg: '未查询到数据' } }),
  );
  // Declared before the download starts, so that the watch for this message and the preparation
  // can run side by side. Awaited one after the other, a message that shows briefly could be gone
  // by the time it is looked for.
  const refusal = page.getByText('养殖险未下载：未查询到数据');
  await Promise.all([expect(refusal).toBeVisible(), prepareOffline(page)]);

  // Everything the collection needs must be on the phone by now; from here to the upload each step
  // has to do without the gateway.
  await context.setOffline(true);
  await restart(page);
  await collectOffline(page);

  // A restart separates one step from the next, so each finds the work of the previous one in
  // storage or fails.
  await restart(page);
  await editProposal(page);
  await drawPlot(page);

  await restart(page);
  await editProposal(page);
  await takePhoto(page);

  await restart(page);
  await tap(page, row(page, '承保数据上传'));
  await expect(button(page, '未提交(1)')).toBeVisible();
  // While the network is away the proposal is listed as not submitted, and no button offers to
  // upload it. The button is looked for again after the network returns.
  await expect(button(page, '上传')).toHaveCount(0);
  await context.setOffline(false);
  await page.getByRole('region', { name: '上传' }).getByRole('button', { name: '上传' }).tap();
  await press(page, '确定');
  await expect(page.getByText('成功1项，失败0项')).toBeVisible();
  await expect(button(page, '已提交(1)')).toBeVisible();

  await page.reload();
  await tap(page, tab(page, '工作台'));
  await press(page, '暂存单管理');
  // The pattern takes texts that consist of Z and digits alone. Exactly one such number means that
  // the upload made one proposal and no duplicate.
  await expect(page.getByText(/^Z\d+$/)).toHaveCount(1);
});
