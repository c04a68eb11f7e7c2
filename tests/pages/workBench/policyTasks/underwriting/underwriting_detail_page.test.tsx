import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CommonTools } from '@/controller/event/common_tools';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import UnderWritingDetailPage from '@/pages/workBench/policyTasks/underwriting/underwriting_detail_page';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import type { State } from '../../../../../gateway';
import type { Fields } from '../../../../../gateway/proposals';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const dialog = page.getByRole('dialog');
/** Answers a question or a picker; the one before may still be on its way out. */
const choose = (question: string, name = '确定') =>
  dialog.filter({ hasText: question }).getByRole('button', { name, exact: true }).click();
const opinion = page.getByRole('textbox', { name: '请输入备注' }).last();
const option = (name: string) => page.getByRole('option', { name });
/** Turns the open wheel to a name. */
async function turn(key: string, name: string): Promise<void> {
  await expect.element(page.getByRole('listbox')).toBeVisible();
  (page.getByRole('listbox').element() as HTMLElement).focus();
  await userEvent.keyboard(key);
  await expect.element(option(name)).toHaveAttribute('aria-selected', 'true');
}
/** The value of a row of the summary. */
const rowOf = (title: string) =>
  page.getByText(title, { exact: true }).element().nextElementSibling!.textContent;

let state: State;
let requests: Request[];
let sent: (url: string) => Promise<Fields[]>;
let toasts: string[];

beforeEach(async () => {
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua', comCode: '32083200' }));
  toasts = recordToasts();
  ({ state, requests, sent } = await useSignedInGateway());
});

const breakOff = (url: string) => answerAt(url, () => Response.error());

const turnOff = (codetype: string) =>
  answerAt(Api.FINDPRPDCODE, async (request) => {
    const isOff = (await request.json()).codetype === codetype;
    return Response.json({ rtnCode: '0000', validstatus: isOff ? '0' : '1' });
  });

const open = (map: Fields) =>
  openScreen(UnderWritingDetailPage, { map, beneath: '/underwitingManagement/' });

const tasks = async (status: string): Promise<Fields[]> => {
  const query = { pageNo: 0, pageSize: 20, status };
  return (await netUtils.post(Api.UNDERWRITING_MANAGEMENT_LIST, query)).data.content;
};

/** The task of an insured, opened from the list. */
async function openTask(insured: string): Promise<Fields> {
  const row = (await tasks('1,2')).find((task) => task.insured === insured)!;
  requests.length = 0;
  await open(row);
  return row;
}

const summaryHasCome = () => expect.element(page.getByText('青岚财险泽安支公司')).toBeVisible();
const isReady = () => expect.element(page.getByText('正常缴费')).toBeInTheDocument();

test('a waiting task is claimed and read', async () => {
  const { businessNo, logNo, flowId } = await openTask('马玉兰');
  await summaryHasCome();
  await isReady();
  const address = { businessNo, businessType: 'T', flowId };
  expect(await sent(Api.RECEIVE_ORABANDONTASK)).toEqual([{ ...address, logNo, receiveFlag: '1' }]);
  expect(await sent(Api.UNDERWRITING_MANAGEMENT_INFO)).toEqual([
    { ...address, logNo: String(logNo), nodeNo: null },
  ]);
  const urls = requests.map(({ url }) => url);
  expect(urls.indexOf(Api.RECEIVE_ORABANDONTASK)).toBeLessThan(
    urls.indexOf(Api.UNDERWRITING_MANAGEMENT_INFO),
  );
  expect([rowOf('是否共保'), rowOf('手续费')]).toEqual(['否', '0']);
  expect(page.getByText('批改明细').elements()).toHaveLength(0);
  await expect.element(page.getByText('江苏省淮安市泽安县').first()).toBeInTheDocument();

  // The task is the user's now, and claimed no more.
  const [row] = (await tasks('2')).filter(({ insured }) => insured === '马玉兰');
  requests.length = 0;
  await open(row!);
  await summaryHasCome();
  await isReady();
  expect(await sent(Api.RECEIVE_ORABANDONTASK)).toEqual([]);
  await expect.element(button('审核通过')).toBeVisible();
});

test("somebody else's task can be read, not decided", async () => {
  await openTask('泽安县清荷生态养殖有限公司');
  await summaryHasCome();
  expect(await sent(Api.RECEIVE_ORABANDONTASK)).toEqual([]);
  expect(button('审核通过').elements()).toHaveLength(0);
  expect(page.getByText('审批信息').elements()).toHaveLength(0);

  const { businessNo, logNo } = (await tasks('2'))[0]!;
  await open({ businessNo, logNo, businessType: 'T', status: '1' });
  await vi.waitFor(() => expect(toasts).toEqual(['核保任务已被他人领取']));
});

test('an endorsement shows what it changes', async () => {
  await openTask('王宝林');
  await expect.element(page.getByText('批改明细')).toBeInTheDocument();
  await expect.element(page.getByText('+540')).toBeInTheDocument();
  await expect.element(page.getByText(/保险数量增加6头/)).toBeInTheDocument();
});

test('what is missing is shown as it should be, and a warning has to be confirmed', async () => {
  answerAt(Api.UNDERWRITING_MANAGEMENT_INFO, {
    rtnCode: '0000',
    abstractInfoDto: {},
    itemkindDtos: [{ amount: 5000 }],
  });
  const proposal = state.proposals.find(({ stage }) => stage === 'underwriting')!;
  Object.assign(proposal.record, { spcflag: '1', reason: '已说明' });
  await openTask('泽安县丰禾农机专业合作社');
  await choose('请核实是否存在关联交易');
  await isReady();
  expect([rowOf('是否共保'), rowOf('保险期限')]).toEqual(['是', '至']);
  await expect.element(page.getByRole('textbox').first()).toHaveValue('暂无数据\n已说明');
  await expect.element(page.getByRole('cell', { name: '%', exact: true })).toBeInTheDocument();
  await expect.element(page.getByRole('cell', { name: '5000' })).toBeInTheDocument();
});

test.for([
  ['T', true, { proposalno: '1', queryType: null }],
  ['C', true, { policyno: '1', queryType: null }],
  ['E', true, { endorseno: '1', queryType: null }],
  ['T', false, { proposalno: '1', queryType: '1' }],
  ['C', false, { endorseno: '1', queryType: '2' }],
] as const)('danger units are asked for by business type: %s, %s', async ([type, isNew, own]) => {
  if (!isNew) turnOff('agriReinsSwitch');
  await open({ businessNo: '1', businessType: type });
  const url = isNew ? Api.QUERY_RISK_INFORMATION_NEW : Api.QUERY_RISK_INFORMATION;
  await vi.waitFor(async () => expect(await sent(url)).toHaveLength(1));
  const none = { endorseno: null, policyno: null, proposalno: null };
  expect(await sent(url)).toEqual([{ ...none, type, dangerno: 1, requestType: null, ...own }]);
});

test('a passed proposal waits for its payment, and the lists learn of it', async () => {
  const { businessNo, logNo, flowId } = await openTask('马玉兰');
  await isReady();
  await button('审核通过').click();
  await vi.waitFor(() => expect(toasts).toEqual(['请签署审批意见']));
  expect(dialog.elements()).toHaveLength(0);

  await opinion.fill('先写的意见');
  await page.getByText('审批片语').click();
  await turn('{ArrowDown}', '拒绝承保');
  await choose('请选择');
  await expect.element(opinion).toHaveValue('拒绝承保');
  await opinion.fill('同意');
  await button('审核通过').click();
  await choose('是否继续?确认审核通过', '取消');
  await expect.element(dialog).not.toBeInTheDocument();
  expect(await sent(Api.SUBMIT_UNDERWRITING_TREATMENT_NEW)).toEqual([]);

  const refreshed = vi.fn();
  const stop = CommonTools.refreshStream.listen(refreshed);
  await button('审核通过').click();
  await choose('确认审核通过');
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('提交成功'));
  expect(await sent(Api.SUBMIT_UNDERWRITING_TREATMENT_NEW)).toEqual([
    {
      businessNo,
      businessType: 'T',
      flowId,
      logNo: String(logNo),
      nodeNo: '',
      dealType: 'submitpass',
      flowStatus: '3',
      selectNodeNo: '12',
      reinsFlag: '0',
      handleText: '同意',
      usercode: 'lihua',
      loginComCode: '32083200',
      riskAssessInfoDtoList: [
        {
          dangerUnitAddress: expect.stringContaining('泽安县'),
          dangerUnitDes: expect.any(String),
          riskCategory: '33',
          riskCategoryName: '森林险',
        },
      ],
    },
  ]);
  expect(refreshed).toHaveBeenCalledExactlyOnceWith(true);
  stop();
  expect(navigator.top?.name).toBe('/underwitingManagement/');
  const passed = state.proposals.find(
    ({ record }) => record.tmainQueryDetailRespDto.proposalno === businessNo,
  )!;
  expect(passed.stage).toBe('unpaid');
});

test('a task goes up to the chosen level, and comes back to the office', async () => {
  const { businessNo } = await openTask('马玉兰');
  await isReady();
  await opinion.fill(' ');
  await button('提交上级').click();
  await turn('{End}', '分公司核保岗');
  await choose('请选择');
  await choose('提交上级：分公司核保岗', '取消');
  // The wheel starts at what was chosen before.
  await button('提交上级').click();
  await expect.element(option('分公司核保岗')).toHaveAttribute('aria-selected', 'true');
  await choose('请选择');
  await choose('提交上级：分公司核保岗');
  await vi.waitFor(() => expect(toasts).toEqual(['提交成功']));
  expect(await sent(Api.INCLUDE_SUBORDINATES)).toMatchObject([{ queryFlag: '2', businessNo }]);
  expect(await sent(Api.SUBMIT_UNDERWRITING_TREATMENT_NEW)).toMatchObject([
    { dealType: 'SubmitSuperior', flowStatus: '2', selectNodeNo: '12', handleText: ' ' },
  ]);
  expect((await tasks('4')).map(({ status }) => status).sort()).toEqual(['4', '5']);

  expect((await openTask('马玉兰')).underwritingLevel).toBe('分公司核保岗');
  await isReady();
  await expect.element(page.getByRole('cell', { name: '提交上级' })).toBeInTheDocument();
  await opinion.fill('请补充材料');
  await button('下发修改').click();
  await expect.element(option('出单岗')).toBeVisible();
  await choose('请选择');
  await choose('下发修改：出单岗');
  await vi.waitFor(async () =>
    expect(await sent(Api.SUBMIT_UNDERWRITING_TREATMENT_NEW)).toMatchObject([
      { dealType: 'SubmitJunior', flowStatus: '1', selectNodeNo: '01' },
    ]),
  );
  const returned = state.proposals.find(
    ({ record }) => record.tmainQueryDetailRespDto.proposalno === businessNo,
  )!;
  expect(returned.stage).toBe('returned');
});

test('a decision waits for the danger units, unless the task is given up', async () => {
  turnOff('agriReinsSwitch');
  const restore = breakOff(Api.QUERY_RISK_INFORMATION);
  await openTask('马玉兰');
  await isReady();
  await opinion.fill('同意');
  toasts.length = 0;
  await button('审核通过').click();
  await vi.waitFor(() => expect(toasts).toHaveLength(1));
  expect(dialog.elements()).toHaveLength(0);

  await button('放弃任务').click();
  await choose('确认放弃任务', '取消');
  await expect.element(dialog).not.toBeInTheDocument();
  restore();
  // Answered, if with nothing: the decision has one empty unit.
  const stop = answerAt(Api.QUERY_RISK_INFORMATION, () => new Response(null, { status: 204 }));
  await button('审核通过').click();
  await expect.element(dialog).toBeVisible();
  stop();
  await choose('确认审核通过');
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('提交成功'));
  const unit = {
    dangerUnitAddress: '',
    dangerUnitDes: '',
    riskCategory: '',
    riskCategoryName: '',
  };
  expect(await sent(Api.SUBMIT_UNDERWRITING_TREATMENT_NEW)).toMatchObject([
    { riskAssessInfoDtoList: [unit] },
  ]);
});

test('nobody passes what he could not read', async () => {
  const restore = answerAt(Api.UNDERWRITING_MANAGEMENT_INFO, {
    rtnCode: '0000',
    submitdate: 20260618,
  });
  await openTask('马玉兰');
  await isReady();
  expect(toasts).toEqual(['服务异常!']);
  await opinion.fill('同意');
  await button('审核通过').click();
  await vi.waitFor(() => expect(toasts).toHaveLength(2));
  expect(dialog.elements()).toHaveLength(0);
  restore();
  await button('审核通过').click();
  await choose('确认审核通过', '取消');
  await summaryHasCome();
});

test('a task that is given up waits for somebody else', async () => {
  turnOff('AgriUnderWriteSwitch');
  await openTask('马玉兰');
  await isReady();
  await opinion.fill('休假');
  await button('放弃任务').click();
  await choose('确认放弃任务');
  await vi.waitFor(() => expect(toasts).toEqual(['提交成功']));
  expect(await sent(Api.SUBMIT_UNDERWRITING_TREATMENT)).toMatchObject([
    { dealType: 'undo', flowStatus: '3', selectNodeNo: '2', usercode: null, loginComCode: null },
  ]);
  expect((await tasks('1')).map(({ insured }) => insured)).toContain('马玉兰');
});

test('after a lost answer, the next decision finds out what has become of the last one', async () => {
  await openTask('马玉兰');
  await isReady();
  await opinion.fill('同意');
  const cutOff = breakOff(Api.SUBMIT_UNDERWRITING_TREATMENT_NEW);
  loseAnswers(Api.SUBMIT_UNDERWRITING_TREATMENT_NEW);
  for (const arrives of [false, true]) {
    if (arrives) cutOff();
    toasts.length = 0;
    await button('审核通过').click();
    await choose('确认审核通过');
    await vi.waitFor(() => expect(toasts).toEqual(['未收到结果，请先核对列表']));
  }
  await button('放弃任务').click();
  await vi.waitFor(() => expect(toasts).toContain('任务已处理'));
  expect(navigator.top?.name).toBe('/underwitingManagement/');
});

test('an opinion outlives the page, until the task is decided', async () => {
  const task = await openTask('马玉兰');
  await isReady();
  await opinion.fill('同意，注意排涝');
  navigator.pop();
  await expect.element(opinion).not.toBeInTheDocument();
  open(task);
  await choose('是否恢复上次未保存的内容？', '恢复');
  await expect.element(opinion).toHaveValue('同意，注意排涝');
  await button('放弃任务').click();
  await choose('确认放弃任务');
  await vi.waitFor(() => expect(toasts).toContain('提交成功'));
  open(task);
  await isReady();
  await expect.element(opinion).toHaveValue('');
  expect(dialog.elements()).toHaveLength(0);
});

test('premiums collected for the farmers need a second look, and a refusal leaves all as it is', async () => {
  answerAt(Api.QUERY_SUBMITINFO, { spcflag: '2', selfpremium: 120 });
  await openTask('马玉兰');
  await expect.element(page.getByText('自缴保费代收、统收')).toBeInTheDocument();
  await opinion.fill('同意');
  await button('审核通过').click();
  await expect.element(dialog).toHaveTextContent('当前投保单含自缴保费：120元');
  for (const { tasks } of state.proposals) for (const task of tasks ?? []) task.underwriter = 'x';
  await choose('自缴保费：120元');
  await vi.waitFor(() => expect(toasts).toEqual(['核保任务不在您名下，请先领取']));
  await expect.element(opinion).toHaveValue('同意');
});

test('the proposal opens once its number is known, which is asked for again', async () => {
  const opened = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  breakOff(Api.FINDPRPDCODE);
  const restore = breakOff(Api.UNDERWRITING_MANAGEMENT_INFO);
  const { businessNo } = await openTask('马玉兰');
  await isReady();
  await button('投保单详情').click();
  await vi.waitFor(() => expect(toasts.length).toBeGreaterThan(0));
  expect(opened).not.toHaveBeenCalled();
  restore();
  await button('投保单详情').click();
  await vi.waitFor(() =>
    expect(opened.mock.calls).toEqual([
      ['/proposalDetail/', { proposalno: businessNo, canEdit: false }],
    ]),
  );

  await button('地块信息').click();
  await vi.waitFor(() => expect(opened).toHaveBeenCalledTimes(2));
  expect(opened.mock.lastCall).toEqual([
    '/gis_webview/',
    expect.objectContaining({
      type: '1',
      proposalno: businessNo,
      classname: '森林险',
      appliname: '马玉兰',
      businesstype1name: '中央政策性',
      administrationname: expect.stringContaining('江苏省淮安市泽安县'),
    }),
  ]);
});

test('of the types of photographs only those with some are listed', async () => {
  await openTask('泽安县丰禾农机专业合作社');
  await choose('请核实是否存在关联交易');
  await isReady();
  await button('影像资料').click();
  await expect.element(page.getByRole('heading', { name: '标的近景照片' })).toBeVisible();
  const empty = page.getByRole('heading', { name: '投保单', exact: true });
  await expect.element(empty).not.toBeInTheDocument();
});
