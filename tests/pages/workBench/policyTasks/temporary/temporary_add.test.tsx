import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import OfflineDetailPage from '@/pages/workBench/offline/offline_detail_page';
import TemporaryAddPage from '@/pages/workBench/policyTasks/temporary/temporary_add';
import { TemporaryAddState } from '@/pages/workBench/policyTasks/temporary/temporary_add_state';
import type { Row } from '@/platform/sql';
import { Api } from '@/services/api/api';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { newRoute, openRoute, openScreen } from '../../../../support/screens';
import { chooseIn } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';

const area = {
  administration1: '320000000000',
  administrationname1: '江苏省',
  administration2: '320800000000',
  administrationname2: '淮安市',
};

const record = {
  ...area,
  reservationNo: 'T3208322026000081',
  classcode: '31',
  classname: '种植险',
  riskcode: '3101',
  riskname: '水稻完全成本保险',
  subjectMatterLists: [{ itemcode: '1001', kindcode: '310101', itemcname: '水稻' }],
  appliname: '沈桂芳',
  identifytype: '01',
  limitFlag: true,
};

const button = (name: string) => page.getByRole('button', { name, exact: true });
const row = (name: string) => page.getByRole('button', { name });

const open = (map: Record<string, unknown>) =>
  openScreen(TemporaryAddPage, { path: '/temporary_add/', map });

/** The screen without its markup. */
const stateOf = (map: Record<string, unknown>) => new TemporaryAddState(newRoute(map), undefined);

const choose = (name: string, entry?: string) => chooseIn(row(name), entry);

beforeEach(async () => {
  // What is saved offline is numbered by the time.
  vi.useRealTimers();
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(
    UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200', isCheckBlock: true }),
  );
});

test('a record is saved once everything is there, and the next one starts in its area', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  await CacheManager.openOffline().save('ADMINISTRATION', JSON.stringify(area));
  const screen = await open({ edit: true });
  await expect.element(row('投保行政区划')).toHaveTextContent('江苏省淮安市');
  await CacheManager.openOffline().delete('ADMINISTRATION');

  for (const name of ['险种', '标的名称', '投保方式']) await row(name).last().click();
  await choose('险种大类');
  await choose('险种 请选择', '大豆');
  await expect.element(page.getByText('中央财政以奖代补')).toBeVisible();
  await button('暂存').click();
  await vi.waitFor(() =>
    expect(toasts).toEqual(['请选择险种大类', '请先选择险种！', '请先选择险种！', '请输入投保人']),
  );
  await choose('投保方式', '法人');
  await page.getByRole('textbox', { name: '投保人' }).fill('周德贵');
  await page.getByRole('textbox', { name: '参保农户户次' }).fill('abc');
  await button('暂存').click();

  // Neither a tap beside the dialog nor the back button closes it.
  await expect.element(page.getByText('暂存成功')).toBeVisible();
  history.back();
  await new Promise((resolve) => setTimeout(resolve, 100));
  await button('确定').click();
  expect(await screen.closed).toBe(true);
  const next = stateOf({ edit: true });
  await next.initState();
  expect(next.record.administrationname2).toBe('淮安市');
  const [number, saved] = [...state.temporaryRecords].at(-1)!;
  expect(saved).toMatchObject({
    reservationNo: number,
    administration2: '320800000000',
    riskcode: '3104',
    subjectMatterLists: [{ itemcname: '大豆' }],
    businesstype1: '02',
    awardfill: '01',
    payMode: '2',
    policytype: '39',
    sumquantity: 0,
    identifynumber: '',
    mobile: '',
    comcode: '32083200',
    xieBaoFlag: '0',
  });
});

test.each([{ choice: '恢复' }, { choice: '放弃' }])(
  'a new record whose answer got lost is not made twice, also after “$choice”',
  async ({ choice }) => {
    const { state: gateway } = await useSignedInGateway();
    const before = gateway.temporaryRecords.size;
    const state = stateOf({ ...record, reservationNo: null, appliname: '周德贵', edit: true });
    await state.initState();
    const answer = loseAnswers(Api.TEMPORARY_SAVE);
    await expect(state.confirm()).rejects.toThrow();
    answer();
    state.dispose();
    const [number] = [...gateway.temporaryRecords.keys()].slice(-1);

    await open({ ...record, reservationNo: null, edit: true });
    await expect.element(page.getByText('是否恢复上次未保存的内容？')).toBeVisible();
    await button(choice).click();
    await page.getByRole('textbox', { name: '投保人' }).fill('周德贵');
    await page.getByRole('textbox', { name: '联系电话' }).fill('13800000000');
    await button('暂存').click();
    await expect.element(page.getByText(`相同的暂存单： ${number}`)).toBeVisible();
    await button('是同一份').click();
    await expect.element(page.getByText(`暂存单号:${number}`)).toBeVisible();
    expect(gateway.temporaryRecords.size).toBe(before + 1);
    expect(gateway.temporaryRecords.get(number!)).toMatchObject({ mobile: '13800000000' });
  },
);

test('who is entered after a save without an answer doesn’t replace its applicant', async () => {
  const { state: gateway } = await useSignedInGateway();
  const before = gateway.temporaryRecords.size;
  await open({ ...record, reservationNo: null, edit: true });
  const answer = loseAnswers(Api.TEMPORARY_SAVE);
  await button('暂存').click();
  await vi.waitFor(() => expect(gateway.temporaryRecords.size).toBe(before + 1));
  answer();
  await page.getByRole('textbox', { name: '投保人' }).fill('周德贵');
  await button('暂存').click();
  await expect.element(page.getByText('上次保存的投保人是“沈桂芳”。')).toBeVisible();
  await button('另一位投保人').click();
  await button('暂存').click();
  await expect.element(page.getByText('暂存成功')).toBeVisible();
  const names = [...gateway.temporaryRecords.values()].map(({ appliname }) => appliname);
  expect(names.slice(before)).toEqual(['沈桂芳', '周德贵']);
});

test.each([
  { answer: '更正信息', number: '320832198904154519', more: 0 },
  { answer: '另一位投保人', number: '320832198904154519', more: 1 },
])('who has the same name and another number is asked about: $answer', async (example) => {
  const reservationNo = 'T3208322026000092';
  const { state: gateway } = await useSignedInGateway();
  const { size: before } = gateway.temporaryRecords;
  const { identifynumber } = gateway.temporaryRecords.get(reservationNo)!;
  await openRoute('/temporary_page/');
  await button('编辑').first().click();
  await page.getByRole('textbox', { name: '证件号码' }).fill(example.number);
  await button('暂存').click();
  await button(example.answer).click();
  if (example.more) {
    const phone = page.getByRole('textbox', { name: '联系电话' });
    await expect.element(phone).toHaveValue('');
    await phone.fill('13912340000');
    await button('暂存').click();
  }
  await expect.element(page.getByText('暂存成功')).toBeVisible();
  expect(gateway.temporaryRecords.size).toBe(before + example.more);
  expect(gateway.temporaryRecords.get(reservationNo)!.identifynumber).toBe(
    example.more ? identifynumber : example.number,
  );
});

test('who was entered over another applicant is kept, beside a new record that was left', async () => {
  await useSignedInGateway();
  const left = stateOf({ ...record, reservationNo: null, appliname: '周德贵', edit: true });
  await left.initState();
  document.body.dispatchEvent(new InputEvent('input'));
  left.record.mobile = '13811111111';
  left.dispose();

  await openRoute('/temporary_page/');
  await button('编辑').first().click();
  await page.getByRole('textbox', { name: '投保人' }).fill('钱有福');
  await page.getByRole('textbox', { name: '证件号码' }).fill('320832197903054418');
  await button('暂存').click();
  await button('另一位投保人').click();
  // Without another entry.
  await expect.poll(() => CacheManager.openOffline().keys('UNSAVED_')).toHaveLength(2);

  await expectOffered(['周德贵', '钱有福']);
});

/** Opens new records one after another, and gives up what each of them offers. */
async function expectOffered(names: string[]): Promise<void> {
  const ask = vi.spyOn(ShowDialogPage, 'alert');
  for (const name of names) {
    ask.mockImplementationOnce(async (_, _yes, options) => options?.cancelCallback?.());
    const next = stateOf({ edit: true });
    await next.initState();
    next.dispose();
    expect(ask.mock.lastCall![0]).toContain(name);
  }
}

test('two who were entered over other applicants, one after another, are both offered as new', async () => {
  await useSignedInGateway();
  const names = ['钱有福', '赵素珍'];
  for (const [place, name] of names.entries()) {
    await openRoute('/temporary_page/');
    await button('编辑').nth(place).click();
    await page.getByRole('textbox', { name: '投保人' }).fill(name);
    await page.getByRole('textbox', { name: '证件号码' }).fill(`3208321979030544${place}8`);
    await button('暂存').click();
    await button('另一位投保人').click();
    await expect.poll(() => CacheManager.openOffline().keys('UNSAVED_')).toHaveLength(place + 1);
  }
  await expectOffered(names);
});

test('another class drops the risk with all that hangs on it, the same one nothing', async () => {
  await useSignedInGateway();
  await open({ ...record, businesstype1: '01', businesstype1name: '中央政策性', edit: true });
  await choose('险种大类', '种植险');
  await expect.element(row('标的名称')).toHaveTextContent('水稻');
  await choose('险种大类', '养殖险');
  for (const name of ['险种 请选择', '标的名称 请选择']) {
    await expect.element(row(name)).toBeVisible();
  }
  await expect.element(page.getByText('中央政策性')).not.toBeInTheDocument();
});

test('a risk whose details can’t be had is not chosen at all', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  answerAt(Api.RISK_DETAIL_NEW, { rtnCode: '9999', rtnMsg: '险种已停售' });
  await open({ ...record, edit: true });
  await choose('险种 水稻', '小麦');
  await vi.waitFor(() => expect(toasts).toEqual(['险种已停售']));
  await expect.element(row('险种 水稻完全成本保险')).toBeVisible();
  await expect.element(row('标的名称 水稻')).toBeVisible();
});

test.for([
  { risk: '3101', classcode: '31', subjects: '水稻', messages: ['主险只能选择一个'] },
  { risk: '3401', classcode: '34', subjects: '钢架大棚、日光温室、棚内蔬菜', messages: [] },
])('of risk $risk, $subjects can be chosen', async (example) => {
  const { risk: riskcode, classcode, subjects, messages } = example;
  await useSignedInGateway();
  const toasts = recordToasts();
  const subjectMatterLists = [
    riskcode === '3101'
      ? { itemcode: '1001', kindcode: '310101', itemcname: '水稻' }
      : { itemcode: '4001', kindcode: '340101', itemcname: '钢架大棚' },
  ];
  await open({ ...record, classcode, riskcode, subjectMatterLists, edit: true });
  await row('标的名称').click();
  await expect.element(page.getByRole('checkbox').first()).toBeChecked();
  const others = page.getByRole('checkbox', { checked: false }).elements();
  for (const box of others) (box as HTMLElement).click();
  await button('确定').click();
  await vi.waitFor(() => expect(toasts).toEqual(messages));
  await expect.element(row('标的名称')).toHaveTextContent(subjects);
});

test('a record that is only looked at leads to its plots', async () => {
  await useSignedInGateway();
  const map = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await open({ ...record, edit: false });
  await expect.element(page.getByText('查看暂存单')).toBeVisible();
  expect(page.getByRole('textbox').elements()).toEqual([]);
  await expect.element(button('拍照识别身份证')).toBeDisabled();
  await stateOf({ ...record, edit: false }).confirm();
  await stateOf({ ...record, edit: false, limitFlag: false }).confirm();
  expect(map.mock.calls.map(([, parameter]) => parameter)).toMatchObject([
    {
      proposalno: record.reservationNo,
      administrationname: '江苏省淮安市',
      subjectMatterLists: '水稻',
      city: '淮安市',
      type: '1',
      checkUserAndBlockRegional: true,
    },
    { checkUserAndBlockRegional: false },
  ]);
});

test('an identity card fills in who applies', async () => {
  vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue({ name: '周德贵', idCardNumber: '' });
  const state = stateOf({ ...record, identifynumber: '320832196805123427', edit: true });
  await state.scan();
  expect(state.record).toMatchObject({
    appliname: '周德贵',
    identifynumber: '320832196805123427',
  });
});

test('offline, changes go into the same row until the user goes on with another record', async () => {
  await OfflineService.creatTable();
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const state = stateOf({ ...record, reservationNo: null, isOffline: true });
  await state.confirm();
  const first = state.record.reservationNo;
  expect(first).toMatch(/^T\d{13}lihua$/);
  expect(open).toHaveBeenCalledWith(
    '/offline_info/',
    expect.objectContaining({ reservationNo: first, riskname: '水稻完全成本保险' }),
  );

  state.record.sumquantity = 12;
  open.mockImplementation(async () => {
    state.route.arguments.result = 'hello world';
  });
  await state.confirm();
  state.record.appliname = '王宝林';
  await state.confirm();
  const rows = await DatabaseManager.query('select * from proposal order by reservationNo');
  expect(rows).toMatchObject([
    { reservationNo: first, sumquantity: 12, submitFlag: 0, userCode: 'lihua' },
    { appliname: '王宝林' },
  ]);
});

test('offline, a proposal with its photos has nothing unsaved when the user goes on with another', async () => {
  await OfflineService.creatTable();
  const route = await open({ ...record, reservationNo: null, isOffline: true });
  const next = vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async () => {
    document.body.dispatchEvent(new Event('input', { bubbles: true }));
    route.arguments.result = 'hello world';
  });
  await button('下一步').click();
  await button('下一步').click();
  await vi.waitFor(() => expect(next).toHaveBeenCalledTimes(2));
  expect(await CacheManager.openOffline().keys('UNSAVED_offline')).toEqual([]);
});

test.for([
  { answer: '更正信息', names: ['周德贵'] },
  { answer: '另一位投保人', names: ['沈桂芳', '周德贵'] },
])('offline, another name after the photos is asked about: $answer', async (example) => {
  await OfflineService.creatTable();
  const next = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await open({ ...record, reservationNo: null, isOffline: true });
  await button('下一步').click();
  await vi.waitFor(() => expect(next).toHaveBeenCalledTimes(1));
  await page.getByRole('textbox', { name: '投保人' }).fill('周德贵');
  await button('下一步').click();
  await button(example.answer).click();
  // The next applicant's record is looked at first.
  if (example.names.length > 1) await button('下一步').click();
  await vi.waitFor(() => expect(next).toHaveBeenCalledTimes(2));
  const rows = await DatabaseManager.query('select * from proposal order by reservationNo');
  expect(rows.map(({ appliname }) => appliname)).toEqual(example.names);
});

test('offline, the son who has his father’s name gets a record of his own', async () => {
  await OfflineService.creatTable();
  await DatabaseManager.delete('delete from proposal');
  const next = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const father = { identifynumber: '320832196203204510', mobile: '13852310946' };
  await open({ ...record, ...father, reservationNo: null, isOffline: true });
  await button('下一步').click();
  await vi.waitFor(() => expect(next).toHaveBeenCalledTimes(1));
  const number = page.getByRole('textbox', { name: '证件号码' });
  // A mistyped digit is nobody else's.
  await number.fill('320832196203204518');
  await button('下一步').click();
  await vi.waitFor(() => expect(next).toHaveBeenCalledTimes(2));
  await number.fill('320832198904154519');
  await button('下一步').click();
  await expect.element(page.getByText('“沈桂芳（320******4519）”是另一位投保人吗？')).toBeVisible();
  await button('另一位投保人').click();
  await expect.element(page.getByText('将为“沈桂芳（320******4519）”另存暂存单')).toBeVisible();
  await page.getByRole('textbox', { name: '联系电话' }).fill(father.mobile);
  await button('下一步').click();
  await vi.waitFor(() => expect(next).toHaveBeenCalledTimes(3));
  const rows = await DatabaseManager.query('select * from proposal order by reservationNo');
  const numbers = rows.map(({ identifynumber }) => identifynumber);
  expect(numbers).toEqual(['320832196203204518', '320832198904154519']);
});

test('offline, the next applicant inherits neither certificate nor phone of the one before', async () => {
  await OfflineService.creatTable();
  const next = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const person = { identifynumber: '320832196805123427', mobile: '13852310946' };
  const route = await open({ ...record, ...person, reservationNo: null, isOffline: true });
  const [name, number, phone] = ['投保人', '证件号码', '联系电话'].map((title) =>
    page.getByRole('textbox', { name: title }),
  );
  const goOn = async (times: number) => {
    await button('下一步').click();
    await vi.waitFor(() => expect(next).toHaveBeenCalledTimes(times));
  };
  next.mockImplementation(async () => {
    route.arguments.result = 'hello world';
  });
  await goOn(1);
  // The same farmer has another record, unless somebody else is entered.
  await goOn(2);
  await phone!.fill('13951230007');
  await name!.fill('周德贵');
  await userEvent.tab();
  await expect.element(number!).toHaveValue('');
  await expect.element(phone!).toHaveValue('13951230007');

  // Who comes back from the photos may correct a name, so it is asked before.
  next.mockResolvedValue(undefined);
  await goOn(3);
  await name!.fill('王宝林');
  await button('下一步').click();
  await button('另一位投保人').click();
  await expect.element(phone!).toHaveValue('');
  // Should the page end now, a new record is offered.
  const kept = () => CacheManager.openOffline().get('UNSAVED_temporaryOffline_lihua');
  await expect.poll(kept).toContain('王宝林');
  await goOn(4);
  const rows = await DatabaseManager.query('select * from proposal order by reservationNo');
  expect(rows).toMatchObject([
    { appliname: '沈桂芳', ...person },
    { appliname: '沈桂芳', ...person },
    { appliname: '周德贵', identifynumber: '', mobile: '13951230007' },
    { appliname: '王宝林', identifynumber: '', mobile: '' },
  ]);
});

test('offline, nor does the next applicant whose name was just typed when the page ended', async () => {
  await OfflineService.creatTable();
  const person = { identifynumber: '320832196805123427', mobile: '13852310946' };
  const route = await open({ ...record, ...person, reservationNo: null, isOffline: true });
  vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async () => {
    route.arguments.result = 'hello world';
  });
  await button('下一步').click();
  await expect.poll(() => route.arguments.result).toBe('');
  await page.getByRole('textbox', { name: '投保人' }).fill('周德贵');
  const kept = () => CacheManager.openOffline().get('UNSAVED_temporaryOffline_lihua');
  await expect.poll(kept).toContain('周德贵');

  await open({ ...area, isOffline: true });
  await button('恢复').click();
  await expect.element(page.getByRole('textbox', { name: '投保人' })).toHaveValue('周德贵');
  await expect.element(page.getByRole('textbox', { name: '证件号码' })).toHaveValue('');
  await expect.element(page.getByRole('textbox', { name: '联系电话' })).toHaveValue('');
});

test('offline, the form offers what was downloaded, and the area stays', async () => {
  const toasts = recordToasts();
  await open({ ...area, isOffline: true });
  await expect.element(button('下一步')).toBeVisible();
  expect(row('投保行政区划').elements()).toEqual([]);
  await row('险种大类').click();
  const notStored = '该数据未缓存，请到离线工作台首页进行数据缓存';
  await vi.waitFor(() => expect(toasts).toEqual([notStored]));
});

test('offline, what was entered is offered again until it is on the phone', async () => {
  await OfflineService.creatTable();
  const next = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const map = { ...record, reservationNo: null, isOffline: true };
  const applicant = page.getByRole('textbox', { name: '投保人' });
  const kept = () => CacheManager.openOffline().get('UNSAVED_temporaryOffline_lihua');
  await open(map);
  await applicant.fill('潘广林');
  await expect.poll(kept).toContain('潘广林');

  await open(map);
  await expect.element(page.getByText('是否恢复上次未保存的内容？')).toBeVisible();
  await button('恢复').click();
  await expect.element(applicant).toHaveValue('潘广林');
  await button('下一步').click();
  await vi.waitFor(() => expect(next).toHaveBeenCalled());
  expect(await kept()).toBeNull();

  // Back from its photos, the user corrects it, which is offered where a kept record is changed.
  const [{ reservationNo }] = (await DatabaseManager.query('select * from proposal')) as [Row];
  const phone = page.getByRole('textbox', { name: '联系电话' });
  await phone.fill('13800000000');
  const correction = () => CacheManager.openOffline().get(`UNSAVED_offline${reservationNo}_lihua`);
  await expect.poll(correction).toContain('13800000000');
  await open(map);
  await expect.element(applicant).toHaveValue('沈桂芳');
  await openScreen(OfflineDetailPage, { map: { reservationNo, enableEdit: true } });
  await button('恢复').click();
  await expect.element(phone).toHaveValue('13800000000');
  await expect.element(applicant).toHaveValue('潘广林');
});
