import { beforeEach, expect, test } from 'vitest';
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';

const reservationNo = 'T1767000000000lihua';

const record = () =>
  TemporarySaveReq.fromJson({
    reservationNo,
    administration1: '320000000000',
    administrationname1: '江苏省',
    appliname: '沈桂芳',
    riskcode: '3104',
    subjectMatterLists: [{ kindcode: '310401', itemcname: '大豆' }],
    payMode: '2',
    awardfill: '01',
  });

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(UserInfo.fromJson({ userCode: 'lihua' }));
});

test('a proposal collected offline is read as it was written, and changed until it is uploaded', async () => {
  await OfflineService.creatTable();
  expect(await OfflineProposals.read(reservationNo)).toBeNull();
  expect(await OfflineProposals.change(record())).toBe(false);
  expect(await OfflineProposals.add(record())).toBe(true);
  expect(await OfflineProposals.read(reservationNo)).toMatchObject({
    administrationname1: '江苏省',
    administration2: '',
    subjectMatterLists: [{ kindcode: '310401', itemcname: '大豆' }],
    payMode: '2',
    awardfill: '01',
    sumquantity: 0,
    submitFlag: 0,
  });

  const other = Object.assign(record(), { appliname: '周德贵', sumquantity: 12 });
  expect(await OfflineProposals.change(other)).toBe(true);
  await DatabaseManager.update("update proposal set submitFlag = 1, proposalno = 'Z1'");
  expect(await OfflineProposals.change(record())).toBe(false);
  expect(await DatabaseManager.query('select * from proposal')).toMatchObject([
    { appliname: '周德贵', sumquantity: 12, userCode: 'lihua', proposalno: 'Z1' },
  ]);
});

test('a phone that has the proposals of an earlier version keeps them', async () => {
  await DatabaseManager.createTab(
    'create table proposal (reservationNo TEXT NOT NULL PRIMARY KEY, proposalno TEXT)',
  );
  await DatabaseManager.insert("insert into proposal values ('T1', 'Z1')");
  await OfflineService.creatTable();
  const [row] = await DatabaseManager.query('select * from proposal');
  expect(row).toMatchObject({ reservationNo: 'T1', proposalno: 'Z1' });
  expect(Object.keys(row!).at(-1)).toBe('awardfill');
});
