import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { navigator } from '@/controller/router/navigator';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import OfflineDetailPage from '@/pages/workBench/offline/offline_detail_page';
import { proposalUpload } from '@/pages/workBench/offline/proposal_upload';
import { Api } from '@/services/api/api';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { holdAnswers, loseNetwork, useSignedInGateway } from '../../../support/gateway';
import { openScreen } from '../../../support/screens';
import { chooseIn } from '../../../support/taps';
import { recordToasts } from '../../../support/toasts';

const reservationNo = 'T1767000000000lihua';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const row = (name: string) => page.getByRole('button', { name });

const open = (enableEdit: boolean) =>
  openScreen(OfflineDetailPage, { map: { reservationNo, enableEdit } });

const choose = (name: string, entry: string) => chooseIn(row(name), entry);

beforeEach(async () => {
  await useSignedInGateway();
  await AuthService.saveUserInfo(UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200' }));
  await OfflineService.creatTable();
  const record = {
    reservationNo,
    administration1: '320000000000',
    administrationname1: '江苏省',
    classcode: '32',
    riskcode: '3201',
    riskname: '能繁母猪养殖保险',
    subjectMatterLists: [{ itemcode: '2001', kindcode: '320101', itemcname: '能繁母猪' }],
    businesstype1: '01',
    policytype: '39',
    appliname: '王宝林',
    identifytype: '03',
    identifytypename: '护照',
  };
  await OfflineProposals.add(TemporarySaveReq.fromJson(record));
});

test('a proposal is changed with what was downloaded, and stays the same row', async () => {
  await OfflineService.cacheRiskInfo();
  // Without the details of a risk, its proposals get the usual business type.
  await CacheManager.openOffline().delete(`${Api.RISK_DETAIL_NEW}riskCode=3203`);
  loseNetwork();
  const toasts = recordToasts();
  const screen = await open(true);
  await expect.element(row('险种大类')).toHaveTextContent('养植险');
  await expect.element(row('投保方式')).toHaveTextContent('法人');
  // The form offers no such certificate, but it stays.
  await expect.element(row('证件类型')).toHaveTextContent('护照');

  await choose('险种 能繁', '奶牛');
  await expect.element(page.getByText('中央政策性')).toBeVisible();
  await choose('险种 奶牛', '育肥猪');
  await expect.element(page.getByText('地方政策性')).toBeVisible();
  await expect.element(page.getByText('中央财政以奖代补')).not.toBeInTheDocument();
  await button('保存').click();
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['请选择标的']));
  await row('标的名称').click();
  await page.getByRole('checkbox').first().click();
  await button('确定').click();
  await button('保存').click();
  expect(await screen.closed).toBe(true);
  await vi.waitFor(() => expect(toasts).toEqual(['保存成功']));
  expect(await DatabaseManager.query('select * from proposal')).toMatchObject([
    {
      reservationNo,
      riskcode: '3202',
      businesstype1: '02',
      awardfill: '01',
      identifytypename: '护照',
      sumquantity: 0,
      submitFlag: 0,
      userCode: 'lihua',
    },
  ]);
});

test('entries that an earlier release has left without their number are saved', async () => {
  const now = { ...(await OfflineProposals.read(reservationNo)), reservationNo: null };
  const bases = [{ ...now, reservationNo }];
  const text = JSON.stringify({ now: { ...now, mobile: '13951230007' }, bases });
  await CacheManager.openOffline().save(`UNSAVED_offline${reservationNo}_lihua`, text);
  const screen = await open(true);
  await button('恢复').click();
  await button('保存').click();
  expect(await screen.closed).toBe(true);
  expect((await OfflineProposals.read(reservationNo))!.mobile).toBe('13951230007');
});

test('what was uploaded meanwhile is not saved over', async () => {
  const toasts = recordToasts();
  await open(true);
  await page.getByRole('textbox', { name: '投保人' }).fill('周德贵');
  await DatabaseManager.update('update proposal set submitFlag = 1');
  await button('保存').click();
  // Without a number only the user knows who it is.
  await button('更正信息').click();
  await vi.waitFor(() => expect(toasts).toEqual(['保存失败']));
  await expect.element(button('保存')).toBeVisible();
  expect((await OfflineProposals.read(reservationNo))!.appliname).toBe('王宝林');
});

test('the next applicant gets a proposal of their own, and photos and plots stay where they are', async () => {
  const toasts = recordToasts();
  await DatabaseManager.insert('insert into bisPlot (code, beforePolicyNum) values (?, ?)', [
    'P1',
    reservationNo,
  ]);
  const screen = await open(true);
  await page.getByRole('textbox', { name: '投保人' }).fill('周德贵');
  await page.getByRole('textbox', { name: '证件号码' }).fill('320832196203204510');
  await button('保存').click();
  await button('另一位投保人').click();
  expect(await screen.closed).toBe(true);
  await vi.waitFor(() =>
    expect(toasts).toEqual(['已为“周德贵”另存，请补充联系电话。地块和照片仍是“王宝林”的']),
  );
  const [next, before] = await OfflineProposals.list();
  expect(before).toMatchObject({ reservationNo, appliname: '王宝林', identifynumber: '' });
  expect(next).toMatchObject({ appliname: '周德贵', submitFlag: 0, riskcode: '3201' });
  expect(await DatabaseManager.query('select beforePolicyNum from bisPlot')).toEqual([
    { beforePolicyNum: reservationNo },
  ]);
  expect(await CacheManager.openOffline().keys('UNSAVED_')).toEqual([]);
});

test('no plot is drawn for a proposal while it is uploaded, nor after that', async () => {
  const toasts = recordToasts();
  await open(false);
  const drawn = button('绘制地块');
  await expect.element(drawn).toBeVisible();
  const release = holdAnswers(Api.SAVE_OFFLINE);
  const run = proposalUpload.start(await OfflineProposals.list());
  await drawn.click();
  await vi.waitFor(() => expect(toasts).toEqual(['正在上传，请稍后操作！']));
  release();
  await run;
  await drawn.click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('数据已上传，请前往暂存单管理中查看'));
});

test('an uploaded proposal is only looked at', async () => {
  await DatabaseManager.update('update proposal set submitFlag = 1');
  const toasts = recordToasts();
  await open(false);
  await expect.element(page.getByText('王宝林')).toBeVisible();
  expect(page.getByRole('textbox').elements()).toEqual([]);
  await expect.element(button('批量操作')).not.toBeInTheDocument();
  await button('绘制地块').click();
  await vi.waitFor(() => expect(toasts).toEqual(['数据已上传，请前往暂存单管理中查看']));
  await button('返回').last().click();
  expect(navigator.open).toHaveLength(1);
});
