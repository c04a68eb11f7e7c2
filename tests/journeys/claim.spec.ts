// A flooded field, from the survey where there is no signal to the compensation that is approved.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import {
  back,
  choose,
  choosePhoto,
  confirm,
  fill,
  goOn,
  inTheField,
  openTab,
  openTile,
  photograph,
  press,
  restart,
  row,
  screen,
  signIn,
  startWork,
  tab,
  takeBack,
  tap,
  writeReport,
} from './steps';

test.use(inTheField);

/** The loss that was reported last. */
const registno = '43208322026000038';
const compensateno = registno.replace('4', '6');

/** What is prepared for the fields stays. */
async function tidyUp(page: Page) {
  await tap(page, tab(page, '我的'));
  await tap(page, row(page, '清除缓存'));
  await press(page, '确定');
  await confirm(page);
  await expect(page.getByText('清除缓存成功!')).toBeVisible();
  await press(page, '退出登录');
  await press(page, '确认');
  await signIn(page, 'zhouping', 'Hesui@2026');
  await tap(page, tab(page, '工作台'));
}

async function survey(page: Page) {
  await openTile(page, '查勘');
  await press(page, '查勘');
  await expect(page.getByText('出险原因').first()).toBeVisible();
  await back(page, '查勘');
  await back(page, '工作台');
  await tidyUp(page);

  await page.context().setOffline(true);
  await openTile(page, '查勘');
  await press(page, '查勘');
  await choose(page, '查勘日期');
  await press(page, '点击此处拍照，自动带出经纬度');
  await photograph(page);
  await expect(page.getByText('33.02,119.04')).toBeVisible();
  const losses = { 出险户次: '2', 赔付数量: '20.05', 成灾面积: '20.05', 受灾面积: '27.7' };
  await fill(page, { 查勘地点: '北湖村三组稻田', ...losses, 预估金额: '14000' });
  await press(page, '添加 现场查勘照片');
  await press(page, '拍照');
  await photograph(page);
  await press(page, '添加 受损标的照片');
  await choosePhoto(page);
  await expect(page.getByText('影像待传输 2项')).toBeVisible();

  await restart(page, '14000');
  await openTile(page, '查勘');
  await press(page, '查勘');
  await takeBack(page);
  await expect(page.getByLabel('预估金额')).toHaveValue('14000');
  await expect(page.getByText('影像待传输 2项')).toBeVisible();

  await page.context().setOffline(false);
  await press(page, '提交');
  await press(page, '确定');
  await expect(page.getByText('提交成功！')).toBeVisible();
  await tap(page, page.getByRole('tab', { name: '已处理' }));
  await expect(page.getByText(registno)).toBeVisible();
}

/** Of the tasks in view, the one that came in last is that of the loss. */
async function edit(page: Page) {
  await expect(screen(page).getByText(registno)).toBeVisible();
  await press(page, '编辑');
}

/** After its submission the loss has left the list. */
async function leaveTasks(page: Page) {
  await expect(screen(page).getByText(registno)).toHaveCount(0);
  await back(page, '工作台');
}

async function register(page: Page) {
  await openTile(page, '立案');
  await edit(page);
  const lost = { 绝产面积: '0', 损失程度: '63' };
  await choose(page, '被保人 请选择', '高文斌');
  const first = { 受灾面积: '20', 成灾面积: '12.35', 赔付数量: '12.35', 赔付金额: '8558.55' };
  await fill(page, { ...lost, ...first });
  await press(page, '新增');
  await choose(page, '被保人 请选择', '何桂香');
  const second = { 受灾面积: '7.7', 成灾面积: '7.7', 赔付数量: '7.7', 赔付金额: '5336.1' };
  await fill(page, { ...lost, ...second }, 1);
  for (const title of ['险别', '标的名称', '类别']) await choose(page, `${title} 请选择`);
  await fill(page, { 预计给付金额: '13894.65' });
  await press(page, '生成立案');
  await expect(screen(page).getByLabel('受灾面积').first()).toHaveValue('27.7');
  await press(page, '提交');
  await leaveTasks(page);
}

async function adjust(page: Page) {
  await openTile(page, '理算');
  await edit(page);
  await goOn(page, '我方赔付标的信息');
  await fill(page, { 核定损失: '13894.65', 赔付比例: '100' });
  await goOn(page, '支付对象信息');
  await press(page, '按分户');
  for (const place of [0, 1]) {
    for (const title of ['支付对象类型', '省份', '城市']) await choose(page, `${title} 请选择`);
    await choose(page, '开户银行名称 请选择', '农村商业银行');
    await screen(page).getByRole('textbox', { name: '开户银行' }).nth(place).fill('双桥支行');
    if (place === 0) await press(page, '共2条信息，点击展开');
  }
  await goOn(page, '理算报告');
  await expect(screen(page)).toContainText('出险原因为 洪涝,属于保险责任');
  await writeReport(page, '70.7');
  await goOn(page, '赔款计算过程');
  await press(page, '提交');
  await leaveTasks(page);
}

async function correct(page: Page) {
  await openTile(page, '理算');
  await openTab(page, '已退回');
  await edit(page);
  await fill(page, { 损失程度: '61', 赔付金额: '8286.85' });
  await goOn(page, '我方赔付标的信息');
  await fill(page, { 核定损失: '13622.95' });
  await goOn(page, '支付对象信息');
  await expect(page.getByLabel('合计支付金额')).toHaveValue('8286.85');
  await goOn(page, '理算报告');
  await goOn(page, '赔款计算过程');
  await screen(page).getByRole('textbox').fill('核定损失13622.95元，赔付比例100%。');
  await press(page, '提交');
  await leaveTasks(page);
}

/** Opens the approvers' task, which names this amount. */
async function takeUp(page: Page, amount: string) {
  await openTile(page, '核赔');
  await tap(page, screen(page).getByText(compensateno));
  await expect(screen(page)).toContainText(`赔款${amount}`);
}

test('a flooded field is surveyed without a signal, adjusted, corrected and paid', async ({
  page: surveyor,
  browser,
}) => {
  await startWork(surveyor, 'zhouping');
  await survey(surveyor);

  const page = await browser.newPage();
  await startWork(page, 'lihua');
  await register(page);
  await adjust(page);

  await takeUp(page, '13894.65');
  await press(page, '影像资料');
  for (const name of ['现场查勘照片 1/1', '受损标的照片 1/1']) {
    await expect(row(page, name)).toBeVisible();
  }
  await back(page, '核赔处理');
  await fill(page, { 请输入备注: '请核实高文斌的损失程度' });
  await press(page, '下发修改');
  await confirm(page);
  await expect(page.getByText('下发修改成功')).toBeVisible();
  await back(page, '工作台');
  await correct(page);

  await takeUp(page, '13622.95');
  await press(page, '历次审批意见');
  await expect(page.getByText('请核实高文斌的损失程度')).toBeVisible();
  await back(page, '核赔处理');
  await fill(page, { 请输入备注: '同意赔付' });
  await press(page, '审核通过');
  await expect(page.getByText(compensateno)).toHaveCount(0);
  await back(page, '工作台');

  await openTile(page, '赔案查看');
  await tap(page, (await openTab(page, '已完成')).getByText(registno));
  await tap(page, page.getByText('赔付合计信息'));
  await expect(screen(page)).toContainText('本次赔付金额：13622.95');
  await page.getByText('付款说明').tap();
  await expect(screen(page)).toContainText(/高文斌.*8286\.85.*何桂香.*5336\.1/);
  await page.close();
});
