// A proposal from the farmer's identity card to the policy, and the renewal of another one.
import type { Page } from 'playwright/test';
import { expect, test } from './application';
import {
  back,
  button,
  choose,
  chooseArea,
  choosePhoto,
  confirm,
  fill,
  inTheField,
  press,
  restart,
  row,
  screen,
  startWork,
  takeBack,
  tap,
} from './steps';

test.use(inTheField);

/**
 * The name isn't typed when the farmer is registered: it comes from the photographed card, and the
 * later searches depend on it.
 */
const farmer = '沈桂芳';
const certificate = '320832196805123427';

/**
 * Photographs both sides of a card and confirms. Registering the farmer and filling in the
 * applicant share it, so it starts where the two sides are asked for.
 */
async function photographCard(page: Page) {
  for (const side of ['添加身份证正面', '添加身份证背面']) {
    await press(page, side);
    await choosePhoto(page);
  }
  await press(page, '确定');
}

/**
 * Goes from the workbench through personal data, bank account and plots, and returns to the
 * workbench, where the next step starts.
 */
async function registerFarmer(page: Page) {
  await press(page, '农户信息管理');
  await press(page, '新增个人农户');
  await choose(page, '证件类型');
  await press(page, '拍照识别身份证');
  await photographCard(page);
  for (const title of ['职业', '是否建档立卡户', '是否贫困户']) await choose(page, title);
  await fill(page, { 手机号码: '13852310946' });
  await chooseArea(page, '通讯地址');
  await press(page, '下一步');
  await choose(page, '银行大类');
  const account = { 收款人户名: farmer, '收款人账号/卡号': '6230662034512345678' };
  await fill(page, { 开户银行: '泽安农商银行', ...account });
  await press(page, '下一步');
  await press(page, '新增');
  await chooseArea(page, '投保行政区划');
  // These values come back later: the plot is picked by its number in the guide, and its area of
  // 6.5 is expected in the summary of the inspection.
  await fill(page, { 地块编号: 'XW-031', 地块名称: '北圩田', 地块投保面积: '6.5', 组别: '三组' });
  await choose(page, '计量单位');
  await press(page, '保存');
  // The number was typed nowhere, so its appearance shows that it was read from the card and saved
  // with the farmer.
  await expect(page.getByText(certificate)).toBeVisible();
  await back(page, '工作台');
}

/** Chooses a farmer with one plot on the open guide, and goes on to the editor. */
async function insure(page: Page, name: string, plot: string) {
  await tap(page, row(page, '分户信息'));
  await fill(page, { 请输入客户姓名: name });
  await press(page, '搜索');
  // Waits until the search has narrowed the list to one farmer. Without this the tap could open a
  // row of the unfiltered list.
  await expect(row(page, '投保标的')).toHaveCount(1);
  await tap(page, row(page, '投保标的'));
  await tap(page, page.getByText(plot));
  await press(page, '确定');
  await tap(page, screen(page).getByRole('heading', { name }));
  // The choice must have registered before it is confirmed.
  await expect(page.getByText('已选1条')).toBeVisible();
  await press(page, '确定');
  await press(page, '开始录单');
}

async function drawPlot(page: Page) {
  const map = page.frameLocator('iframe');
  // Names are matched exactly, so a button whose longer name contains the word isn't found as
  // well.
  const mapButton = (name: string) => map.getByRole('button', { name, exact: true });
  await press(page, '更多操作');
  await press(page, '绘制地块');
  await tap(page, mapButton('绘制地块'));
  // Three corners, the fewest that enclose an area.
  for (const [x, y] of [
    [156, 208],
    [216, 208],
    [216, 334],
  ] as const) {
    await map.locator('.ol-viewport').tap({ position: { x, y } });
  }
  await mapButton('完成').tap();
  await mapButton('保存').tap();
  await mapButton('拍照').tap();
  // The camera belongs to the application and not to the map, so it is looked for on the page,
  // outside the frame. The message that the photograph is saved then appears inside the frame
  // again.
  await expect(page.getByText('拍摄地址:地块1')).toBeVisible();
  await expect(page.getByText('正在初始化相机')).toBeHidden();
  await press(page, '拍照');
  await press(page, '保存');
  await expect(map.getByText('照片已保存')).toBeVisible();
  await mapButton('返回').tap();
}

/** From the coverages to the question that follows the save. */
async function computeAndSave(page: Page) {
  await press(page, '计算');
  // The first digit of the total must be 1 to 9, so a premium of 0.00, or none at all, doesn't
  // pass.
  await expect(screen(page)).toContainText(/总保险费\(元\)[1-9]/);
  for (const next of ['补贴信息', '缴费计划', '特约信息']) {
    await press(page, '下一步');
    // Each heading is awaited before the next press; otherwise two presses could fall on the same
    // step.
    await expect(page.getByRole('heading', { name: next })).toBeVisible();
  }
  await press(page, '保存');
}

/** Gives the number of the proposal. */
async function writeProposal(page: Page): Promise<string> {
  // Runs from the workbench to the saved proposal and stops at the question that follows the save,
  // without answering it. The verification goes on from there.
  await press(page, '投保管理');
  await press(page, '新增投保单');
  await choose(page, '险别大类');
  await choose(page, '险种');
  await chooseArea(page, '行政区划');
  await tap(page, page.getByText('310101'));
  // This ends inside the editor, which is why the steps after it need no navigation of their own.
  await insure(page, farmer, 'XW-031');
  await choose(page, '业务员 请选择');
  await drawPlot(page);
  await press(page, '下一步');
  await press(page, '身份证识别');
  await photographCard(page);
  const applicant = page.getByRole('region', { name: '投保人' });
  await tap(page, applicant.getByRole('button', { name: '国籍' }));
  await confirm(page);
  await fill(page, { 详细地址: '三组12号' });
  await press(page, '同步投保人信息');
  await press(page, '下一步');
  await computeAndSave(page);
  const question = await page.getByText('保存成功，是否提交核保?').textContent();
  // The question ends with the proposal's number, and the pattern takes the digits at the very
  // end: a text ending in '核保?131001' would give '131001'. If no digits stood there, the test
  // would fail here.
  return question!.match(/\d+$/)![0];
}

async function verify(page: Page, number: string) {
  await press(page, '短信验证');
  await tap(page, page.getByRole('checkbox', { name: number }));
  await press(page, '发送短信');
  await confirm(page);
  // Sending moves the proposal to the other tab, and the code can be entered there.
  await tap(page, page.getByRole('tab', { name: '已发送' }));
  await expect(page.getByRole('checkbox', { name: number })).toBeVisible();
  await page.getByLabel('验证码').first().fill('246810');
  await press(page, '验证');
  await expect(page.getByText('验证成功')).toBeVisible();
  // Closes the screens in the reverse of the order in which they were opened, since the inspection
  // starts from the workbench.
  for (const title of ['投保单制作', '投保管理', '工作台']) await back(page, title);
}

async function inspect(page: Page) {
  await press(page, '标的查验');
  // One photograph is counted before this step and two after it, so the upload is seen in the
  // summary and not just in its own message.
  await expect(page.getByText('1户/1块/6.5亩/1张影像')).toBeVisible();
  await press(page, '验标');
  await press(page, '添加 标的全景照片');
  await choosePhoto(page);
  await press(page, '上传');
  await press(page, '确定');
  await expect(page.getByText('成功1项，失败0项')).toBeVisible();
  await back(page, '验标');
  await expect(page.getByText('1户/1块/6.5亩/2张影像')).toBeVisible();
  await back(page, '工作台');
}

/**
 * Leaves the filtered list open. The proposal is submitted from it the first time and opened for
 * correction the second.
 */
async function findProposal(page: Page) {
  await press(page, '投保管理');
  await press(page, '投保单查询');
  await press(page, '筛选');
  await page.getByLabel('投保人名称').fill(farmer);
  await press(page, '查询');
}

/** Back from the list to the workbench, and on to the underwriters' task. */
async function takeUp(page: Page, number: string) {
  // The button to withdraw shows that the submission has gone through; leaving the list earlier
  // could cut it short.
  await expect(button(page, '撤回')).toBeVisible();
  await back(page, '投保管理');
  await back(page, '工作台');
  await press(page, '核保管理');
  await tap(page, page.getByText(`业务号：${number}`));
}

async function decide(page: Page, decision: string, opinion: string) {
  // The task may show several fields with this label, and the last one on the current screen takes
  // the opinion.
  await screen(page).getByLabel('请输入备注').last().fill(opinion);
  await press(page, decision);
}

// The proposal passes the underwriters twice: the first time it is sent back with a request, the
// second time it is approved. The number given by the save ties all the steps together, down to
// the policy.
test('a new farmer is insured, from the identity card to the policy', async ({ page }) => {
  await startWork(page, 'lihua');

  await registerFarmer(page);
  const number = await writeProposal(page);
  await verify(page, number);
  await inspect(page);

  await findProposal(page);
  await press(page, '提交核保');
  await takeUp(page, number);
  await decide(page, '下发修改', '请填写数据采集依据');
  await press(page, '确定');
  await page.getByRole('dialog', { name: '是否继续?' }).getByText('确定').tap();
  // A decided task leaves the underwriters' list, which proves the decision more firmly than a
  // passing message.
  await expect(page.getByText(`业务号：${number}`)).toHaveCount(0);
  await back(page, '工作台');

  await findProposal(page);
  await tap(page, page.getByText(number));
  // This answers the request with which the proposal was sent back.
  await fill(page, { 请输入数据采集依据: '实地测量' });
  // Jumps straight to the last step, where the save is, since nothing else in the proposal
  // changes.
  await press(page, '6 特约信息');
  await press(page, '保存');
  await press(page, '提交核保');
  await takeUp(page, number);
  // The earlier request is still shown to the underwriter when the proposal comes back.
  await expect(page.getByText('请填写数据采集依据')).toBeVisible();
  await decide(page, '审核通过', '同意承保');
  await press(page, '确定');
  await expect(page.getByText(`业务号：${number}`)).toHaveCount(0);
  await back(page, '工作台');

  await press(page, '自缴单管理');
  await press(page, '缴费二维码');
  await expect(page.getByRole('img', { name: '缴费二维码' })).toBeVisible();
  await press(page, '关闭');
  // The pattern matches both states, so the first record itself must turn to paid. Looking for the
  // paid state alone would be satisfied by any other record.
  await expect(page.getByText(/^[待已]缴费$/).first()).toHaveText('已缴费');
  await press(page, '缴费记录');
  await expect(page.getByText('￥57.20')).toBeVisible();
  await press(page, '关闭');
  await back(page, '工作台');

  await press(page, '保单查询');
  // The policy's number is the proposal's with the first '131' replaced by '2': '131001' would
  // become '2001'.
  await expect(page.getByText(number.replace('131', '2'))).toBeVisible();
});

test('a policy that ends is renewed, and leaves the list of those that do', async ({ page }) => {
  await startWork(page, 'lihua');
  await press(page, '投保管理');
  await press(page, '一键续保');
  // Kept as a locator and looked up anew each time: the farmer must be in this list at first and
  // gone from it at the end.
  const renewals = screen(page).getByRole('heading', { name: '徐兰英' });
  await expect(renewals).toBeVisible();
  await tap(page, screen(page).getByRole('button', { name: '一键续保' }).first());
  await insure(page, '徐兰英', 'DT-0031');
  await fill(page, { 请输入数据采集依据: '实地测量' });
  // A call comes in, and the phone needs its memory.
  await restart(page, '实地测量');
  // After the restart the same policy is opened again. Of the two presses with one name, the first
  // opens the list and the second starts the renewal from it.
  await press(page, '投保管理');
  await press(page, '一键续保');
  await press(page, '一键续保');
  await takeBack(page);
  // This text was typed and not saved before the restart, so it can have come only from the draft
  // just taken back.
  await expect(screen(page).getByLabel('请输入数据采集依据')).toHaveValue('实地测量');
  await press(page, '下一步');
  await expect(page.getByRole('region', { name: '投保人' })).toBeVisible();
  await press(page, '下一步');
  await computeAndSave(page);
  // Answers the question that computeAndSave leaves open.
  await press(page, '提交核保');
  await expect(page.getByText('提交核保成功')).toBeVisible();
  await back(page, '一键续保');
  // Another farmer has to appear first. Without this, a list that is still loading would be empty
  // and the check below would pass too early.
  await expect(page.getByRole('heading', { name: '刘长富' })).toBeVisible();
  await expect(renewals).toHaveCount(0);
});
