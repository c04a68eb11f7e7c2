import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import {
  type TemporaryList,
  TemporaryListReq,
} from '@/model/workbench/claimTasks/temporary/temporary_list';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { HttpError } from '@/platform/http';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { missingKeys } from '../../../support/gateway_keys';
import { recordToasts } from '../../../support/toasts';

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200' }));
});

const query = (fields: Partial<TemporaryListReq> = {}) =>
  TemporaryService.getTemporaryList(
    TemporaryListReq.with({ page: 1, ...fields }),
  ) as Promise<TemporaryList>;

const area = {
  administration1: '320000000000',
  administration2: '320800000000',
  administration3: '320832000000',
  administration4: '320832101000',
};

test('a saved record is listed, replaced under its number, and deleted', async () => {
  const toasts = recordToasts();
  const { requests } = await useSignedInGateway();
  const record = TemporarySaveReq.fromJson({
    ...area,
    appliname: '周德贵',
    classcode: '31',
    riskcode: '3102',
    subjectMatterLists: [{ kindcode: '310201', itemcname: '小麦' }],
    sumquantity: 12,
  });
  const reservationNo = (await TemporaryService.save(record))!;
  expect(reservationNo).toMatch(/^T\d+$/);
  const again = { ...record, reservationNo, sumquantity: 15 };
  expect(await TemporaryService.save(TemporarySaveReq.with(again))).toBe(reservationNo);

  const { certificateOfCertificateSmallVoList: rows, ...counts } = await query({
    comCode: 'another',
    appliname: '周',
  });
  expect(counts).toMatchObject({ total: 1, class31: 1, class32: 0, class33: 0 });
  expect(await requests.at(-1)!.json()).toMatchObject({ pagesize: 10, comCode: '32083200' });
  // The editor reads a row as the record that it is.
  expect(TemporarySaveReq.fromJson(rows![0]!.toJson())).toMatchObject({
    reservationNo,
    administrationname4: '稻香镇',
    classname: '种植险',
    riskname: '小麦完全成本保险',
    subjectMatterLists: [{ itemcname: '小麦' }],
    sumquantity: 15,
  });
  expect(rows![0]).toMatchObject({ origin: 'APP', limitFlag: true, edit: null });

  expect(await TemporaryService.delete(reservationNo)).toBe(true);
  expect((await query({ reservationNo })).total).toBe(0);
  expect(await TemporaryService.delete(reservationNo)).toBe(false);
  await vi.waitFor(() => expect(toasts).toEqual(['删除成功', '暂存单不存在或已删除']));
});

test('the list is narrowed by template, while the counts stay', async () => {
  await useSignedInGateway();
  const list = await query({ classcode: 'T02' });
  expect(list).toMatchObject({ total: 4, class31: 2, class32: 1, class33: 1 });
  expect(list.certificateOfCertificateSmallVoList).toMatchObject([
    { riskname: '能繁母猪养殖保险' },
  ]);
});

test('what isn’t saved has no number, and the user is told why', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  expect(await TemporaryService.save(new TemporarySaveReq())).toBe('');
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['险种代码不能为空']));
  answerRequests(() => new Response());
  expect(await TemporaryService.save(new TemporarySaveReq())).toBeNull();
  expect(await TemporaryService.delete('T1')).toBe(false);
  await expect(query()).rejects.toThrow(HttpError);
  await vi.waitFor(() => expect(toasts).toEqual(['服务异常!', '服务异常!', '服务异常!']));
});

test('each form of a record has the keys that its reader needs', () => {
  const record = TemporarySaveReq.fromJson({
    ...area,
    administrationname1: '江苏省',
    riskname: '水稻完全成本保险',
    paymode: '2',
    isOffline: true,
    submitFlag: 0,
    templatecode: 'T01',
  });
  expect(record).toMatchObject({ payMode: '2', subjectMatterLists: null, templatecode: null });
  expect(record.toJson()).not.toHaveProperty('subjectMatterLists');
  expect(record.toJson()).not.toHaveProperty('riskname');
  const saved =
    'administration1 administration2 administration3 administration4 administration5 appliname ' +
    'awardfill businesstype1 classcode comcode identifynumber identifytype identifytypename ' +
    'mobile payMode policytype reservationNo riskcode sumquantity xieBaoFlag';
  expect(missingKeys(record.toJson(), saved)).toEqual([]);
  const names =
    'administrationname1 administrationname2 administrationname3 administrationname4 ' +
    'administrationname5';
  const codes = names.replaceAll('name', '');
  expect(missingKeys(record.toJsonForAdministration(), `${codes} ${names}`)).toEqual([]);
  expect(record.toJsonForParm()).toMatchObject({ administrationname1: '江苏省', isOffline: true });
  record.subjectMatterLists = [];
  const info = record.toJsonForOfflineInfo();
  expect(missingKeys(info, `${saved} ${names} subjectMatterLists`)).toEqual([]);
  expect(info).toMatchObject({ administrationname1: '江苏省', riskname: '水稻完全成本保险' });
  expect(() => TemporarySaveReq.fromJson({ sumquantity: '12亩' })).toThrow(TypeError);
});

test('the core system’s code of an area is asked for once in five minutes, and never offline', async () => {
  const toasts = recordToasts();
  const requests: string[] = [];
  answerRequests(async (request) => {
    requests.push(`${new URL(request.url).search} ${await request.text()}`);
    const isKnown = request.url.includes('320832101201');
    return Response.json({
      rtnCode: isKnown ? '0000' : '9999',
      rtnMsg: isKnown ? '0832' : '无此区划',
    });
  });
  const codeOf = (code: string, type: CacheType.online | CacheType.offline = CacheType.online) =>
    TemporaryService.checkAdministrative(code, type);
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10), toFake: ['Date'] });
  expect(await codeOf('320832101201', CacheType.offline)).toBeNull();
  expect([await codeOf('320832101201'), await codeOf('320832101201')]).toEqual(['0832', '0832']);
  expect(requests).toEqual(['?administrative=320832101201 {}']);
  expect(await CacheManager.openOffline().get('administrative=320832101201')).toMatchObject({
    data: '0832',
  });
  vi.setSystemTime(new Date(2031, 0, 1));
  expect(await codeOf('320832101201', CacheType.offline)).toBe('0832');
  expect(await codeOf('1')).toBeNull();
  await vi.waitFor(() => expect(toasts).toEqual(['无此区划']));
  expect(requests).toHaveLength(2);
});
