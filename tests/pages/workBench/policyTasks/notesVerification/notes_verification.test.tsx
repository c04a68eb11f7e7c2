import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { NotesVertificationItemPageState } from '@/pages/workBench/policyTasks/notesVerification/notes_verification_item_page_state';
import NotesVerificationMainPage from '@/pages/workBench/policyTasks/notesVerification/notes_verification_main';
import { NotesVerificationMainPageState } from '@/pages/workBench/policyTasks/notesVerification/notes_verification_main_state';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import {
  loseAnswers,
  newlyAsked,
  refuseAt,
  type SampleGateway,
  useSignedInGateway,
} from '../../../../support/gateway';
import { newRoute, openScreen } from '../../../../support/screens';
import { tapTwice } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';

/** The first ones of the sample that nobody has got a message for; the last one's phone is dead. */
const [first, second, dead] = [120, 121, 122].map((serial) => `1313208322026000${serial}`);

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tick = (number: string) => page.getByRole('checkbox', { name: `选择${number}` });
const tab = (name: string) => page.getByRole('tab', { name });
const title = (name: string) => page.getByRole('heading', { name, exact: true });

let requests: Request[];
let state: SampleGateway['state'];

/** What has been asked of one endpoint since the last look. */
const bodies = (url: string) => newlyAsked(requests, url);

/** The next lists that are asked for: the screen's own, and that of the tab in view. */
async function queries() {
  await vi.waitFor(() => expect(requests.length).toBeGreaterThanOrEqual(2));
  return bodies(Api.QUERY_LIST_TO_VERIFICATION);
}

beforeEach(async () => {
  const user = { usercode: 'lihua', comCode: '32083200', comName: '青岚财险泽安支公司' };
  await AuthService.saveUserInfo(UserInfo.with(user));
  ({ state, requests } = await useSignedInGateway());
  await openScreen(NotesVerificationMainPage);
  await expect.element(tick(first!)).toBeVisible();
});

test('ticked proposals are sent in their order, and not again however the result is closed', async () => {
  await tick(second!).click();
  await tick(dead!).click();
  await tick(first!).click();
  await tab('已发送').click();
  await expect.element(page.getByText('高文斌').first()).toBeVisible();
  await tab('未发送').click();
  // The marks stand for what will be sent.
  await expect.element(tick(second!)).toBeChecked();

  requests.length = 0;
  tapTwice(button('发送短信'));
  await expect.element(title('发送成功')).toBeVisible();
  await expect.element(page.getByText(`${dead}：手机号码为空号，请核实`)).toBeVisible();
  const numbers = [second, dead, first].map((proposalno) => ({ proposalno }));
  expect(await bodies(Api.GET_ISSUE_CODE)).toEqual([{ checkflag: '0', getIssueCodeDtos: numbers }]);

  navigator.top!.topOverlay!.close();
  await expect.element(tick(first!)).not.toBeInTheDocument();
  await expect.element(tick(dead!)).not.toBeChecked();
});

test('when every message was refused, nothing counts as sent', async () => {
  await tick(dead!).click();
  await button('发送短信').click();
  await expect.element(title('发送失败')).toBeVisible();
  await button('确定').click();
  await expect.element(title('发送失败')).not.toBeInTheDocument();
  await expect.element(tick(dead!)).toBeChecked();
});

test('nobody is sent a second message after a lost answer', async () => {
  const toasts = recordToasts();
  await tick(first!).click();
  loseAnswers(Api.GET_ISSUE_CODE);
  await button('发送短信').click();
  await expect.element(tick(first!)).not.toBeInTheDocument();
  requests.length = 0;
  await button('发送短信').click();
  await vi.waitFor(() =>
    expect(toasts).toEqual(['未收到结果，请先核对列表', '请选中需要发送的投保单']),
  );
  expect(await bodies(Api.GET_ISSUE_CODE)).toEqual([]);
});

test('what a search or a reset takes from the list is no longer ticked', async () => {
  await vi.waitFor(() => expect(requests).toHaveLength(2));
  await tick(first!).click();
  const relent = refuseAt(Api.QUERY_LIST_TO_VERIFICATION);
  await button('筛选').click();
  await button('查询').click();
  await expect.element(tick(first!)).not.toBeInTheDocument();
  relent();
  await tab('已发送').click();
  await tab('未发送').click();
  await expect.element(tick(first!)).not.toBeChecked();

  await tick(first!).click();
  await button('筛选').click();
  await button('重置').last().click();
  await expect.element(tick(first!)).not.toBeChecked();
});

test('households get messages for one proposal at a time', async () => {
  const toasts = recordToasts();
  await vi.waitFor(() => expect(requests).toHaveLength(2));
  requests.length = 0;
  await button('发送短信').click();
  await page.getByText('是', { exact: true }).click();
  await tick(first!).click();
  await tick(second!).click();
  await button('发送短信').click();
  await vi.waitFor(() =>
    expect(toasts).toEqual(['请选中需要发送的投保单', '选择同时发送分户时只能选中一条投保单！']),
  );
  expect(requests).toEqual([]);
  await tick(first!).click();
  await button('发送短信').click();
  await expect.element(title('发送成功')).toBeVisible();
  const getIssueCodeDtos = [{ proposalno: second }];
  expect(await bodies(Api.GET_ISSUE_CODE)).toEqual([{ checkflag: '1', getIssueCodeDtos }]);
});

test('the filter counts from its query on, and a reset asks at once without it', async () => {
  const usual = { appliname: '', comcode: '32083200', startdatebegin: '', sendstatus: '' };
  const opening = await queries();
  expect(opening).toHaveLength(2);
  expect(opening).toContainEqual(expect.objectContaining({ ...usual, pageNum: 0, sendflag: '0' }));

  await button('筛选').click();
  await page.getByRole('textbox', { name: '投保人名称' }).fill('王宝林');
  await button('归属机构 青岚财险泽安支公司').click();
  await button('青岚财险泽安支公司').click();
  await page.getByRole('radio', { name: '青岚财险泽安支公司清荷镇服务站' }).click();
  await button('确定').click();
  requests.length = 0;
  await button('查询').click();
  await expect.element(tick(first!)).not.toBeInTheDocument();
  const filter = { appliname: '王宝林', comcode: '32083204', sendflag: '0' };
  expect(await queries()).toContainEqual(expect.objectContaining(filter));

  await button('筛选').click();
  await button('重置').last().click();
  await expect.element(tick(first!)).toBeVisible();
  const [reset] = await bodies(Api.QUERY_LIST_TO_VERIFICATION);
  expect(reset).toMatchObject({ ...usual, comcode: '', sendflag: '0' });
  await expect.element(button('重置')).not.toBeInTheDocument();
});

test('an institution that is chosen after the first look has failed counts', async () => {
  const screen = newRoute();
  const { filter } = new NotesVerificationMainPageState(screen, undefined);
  const list = { filter, sendflag: '0', selected: [] };
  const state = new NotesVertificationItemPageState(screen, list);
  const { fetch } = netUtils;
  netUtils.fetch = () => Promise.reject(new TypeError('Failed to fetch'));
  await expect(state.list.refresh()).rejects.toThrow();
  netUtils.fetch = fetch;
  requests.length = 0;
  filter.comcode = '32083204';
  await state.list.refresh();
  // What is typed since counts from the next query on.
  Object.assign(filter, { comcode: '', appliname: '王宝林' });
  await state.list.more();
  expect(await bodies(Api.QUERY_LIST_TO_VERIFICATION)).toMatchObject(
    [0, 1].map((pageNum) => ({ comcode: '32083204', appliname: '', pageNum })),
  );
});

test('a code is checked with what the row tells, and stays while more rows come', async () => {
  const toasts = recordToasts();
  for (const { record } of state.proposals) {
    state.verifications.set(record.tmainQueryDetailRespDto.proposalno, { isSent: true });
  }
  await tab('已发送').click();
  const code = page.getByRole('textbox', { name: '验证码' }).first();
  await code.fill('123456');
  await button('验证').first().click();
  await vi.waitFor(() => expect(toasts).toEqual(['验证码错误，请重新输入']));
  await code.fill('246810');

  page.getByRole('checkbox').nth(9).element().scrollIntoView();
  await expect.element(page.getByRole('checkbox').nth(10)).toBeInTheDocument();
  await expect.element(code).toHaveValue('246810');

  requests.length = 0;
  await button('验证').first().click();
  await vi.waitFor(() => expect(toasts).toContain('验证成功'));
  expect(state.verifications.get(first!)?.isVerified).toBe(true);
  expect(await bodies(Api.SAVE_ISSUE_CODE)).toEqual([
    {
      appliidentifynumber: '320832196203204510',
      appliidentifytype: null,
      appliidentifytypename: null,
      appliinsuredname: null,
      applimobile: '13983016613',
      issuecode: '246810',
      proposalno: first,
    },
  ]);
});

test('the state of the message leads to what the policyholder has read', async () => {
  await tab('已发送').click();
  await page.getByText('发送成功').first().click();
  await expect.element(title('阅知详情')).toBeVisible();
  const documents = page.getByRole('dialog').getByRole('listitem').elements();
  const read = documents.filter((row) => row.querySelector('[alt=已阅读]'));
  expect(read.map(({ textContent }) => textContent)).toEqual(['保险条款', '补贴政策']);
});
