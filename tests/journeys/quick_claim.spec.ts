// A small loss that is settled on the spot, and confirmed by the farmer with their face.
import type { Page } from 'playwright/test';
import decodeQR from 'qr/decode.js';
import { expect, test } from './application';
import {
  back,
  choose,
  chooseArea,
  choosePhoto,
  fill,
  goOn,
  inTheField,
  openTab,
  openTile,
  photograph,
  press,
  row,
  screen,
  startWork,
  tap,
  writeReport,
} from './steps';

test.use(inTheField);

/**
 * The same number finds the claim for editing and follows it through the lists of passed and
 * processed ones.
 */
const registno = '43208312026000005';

async function survey(page: Page) {
  // The photograph comes first because it brings the coordinates with it; the remaining fields are
  // filled by hand.
  await press(page, '点击此处拍照，自动带出经纬度');
  await photograph(page);
  await chooseArea(page, '出险地点', '大塘村');
  // The areas fit together: of 3 affected, 2.5 are damaged and none is lost entirely, and the
  // quantity to be paid for is the same 2.5.
  const areas = { 赔付数量: '2.5', 成灾面积: '2.5', 绝产面积: '0', 受灾面积: '3' };
  await fill(page, { 查勘地点: '大塘村二组麦田', 出险户次: '1', ...areas, 预估金额: '1500' });
  await choose(page, '出险原因', '洪涝');
  await choose(page, '受损标的');
}

async function settle(page: Page) {
  await goOn(page, '出险分户信息');
  await choose(page, '被保人', '徐兰英');
  // The amount of 1448.75 entered here runs through the rest of the test, down to the total in the
  // payment details.
  await fill(page, { 损失程度: '61', 赔付金额: '1448.75', 生长期: '灌浆' });
  await press(page, '计算赔付标的信息');
  await fill(page, { 核定损失: '1448.75', 赔付比例: '100' });
  await goOn(page, '支付对象信息');
  await press(page, '新增');
  // Nobody typed the amount to be paid: it is taken over from the settlement, and this check comes
  // before the payee is filled in.
  await expect(page.getByLabel('付款金额')).toHaveValue('1448.75');
  for (const title of ['支付对象类型', '省份', '城市', '银行类别']) await choose(page, title);
  await fill(page, { 开户行全称: '泽安农商银行稻香支行' });
  await goOn(page, '理算报告');
  await writeReport(page, '13.4');
}

async function addPhoto(page: Page) {
  await press(page, '影像资料');
  await press(page, '添加 损失清单');
  await choosePhoto(page);
  await press(page, '上传');
  await press(page, '确定');
  await expect(page.getByText('成功1项，失败0项')).toBeVisible();
  // Returns to the claim, which is still open and is saved by the test itself.
  await back(page, '小额快赔');
}

/** What another phone reads from the code on the screen. */
async function readCode(page: Page): Promise<string> {
  // The picture is drawn and read inside the page, because its address may mean nothing outside.
  // The pixels leave as a plain array, four numbers for each, and become bytes again for the
  // decoder.
  const picture = await page.getByRole('img', { name: '二维码' }).evaluate(async (image) => {
    const { src } = image as HTMLImageElement;
    const bitmap = await createImageBitmap(await (await fetch(src)).blob());
    const { width, height } = bitmap;
    const context = new OffscreenCanvas(width, height).getContext('2d')!;
    context.drawImage(bitmap, 0, 0);
    return { width, height, data: [...context.getImageData(0, 0, width, height).data] };
  });
  return decodeQR({ ...picture, data: Uint8Array.from(picture.data) });
}

test('a small loss is settled on the spot and confirmed by the farmer', async ({
  page,
  browser,
}) => {
  await startWork(page, 'lihua');
  await openTile(page, '小额快赔');
  await fill(page, { 请输入报案号或保单号: registno });
  await press(page, '搜索');
  // The search must have left a single claim before it is opened, or the press could fall on
  // another one.
  await expect(row(page, '编辑')).toHaveCount(1);
  await press(page, '编辑');
  await survey(page);
  await settle(page);
  await addPhoto(page);
  await press(page, '保存');
  await expect(page.getByText('保存成功')).toBeVisible();

  const passed = await openTab(page, '已通过');
  await expect(passed.getByText(registno)).toBeVisible();
  await press(page, '验证');
  // A page made by the browser gets a context of its own, so the farmer's phone shares neither
  // storage nor sign-in with the officer's.
  const farmer = await browser.newPage();
  // The address is taken from the picture itself, so a code that can't be read, or that leads
  // elsewhere, fails the test.
  await farmer.goto(await readCode(page));
  await farmer.getByRole('button', { name: '开始人脸识别' }).tap();
  await expect(farmer.getByText('验证成功')).toBeVisible();
  await farmer.close();

  await page.getByRole('dialog').getByRole('button', { name: '关闭' }).tap();
  // The farmer's confirmation on the other phone moves the claim: it leaves the passed ones and is
  // then opened from the processed ones.
  await expect(passed.getByText(registno)).toHaveCount(0);
  await tap(page, (await openTab(page, '已处理')).getByText(registno));
  await press(page, '3 支付信息');
  await expect(screen(page)).toContainText('总计赔付1448.75元');
});
