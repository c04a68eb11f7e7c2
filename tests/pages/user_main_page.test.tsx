import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { renderSize, UserMainPageState } from '@/pages/user/user_main_page_state';
import { documents, temporary } from '@/platform/folders';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { issueToken } from '../../gateway/user';
import { answerRequests, useSampleGateway } from '../support/gateway';
import { openScreen, startState } from '../support/screens';
import { recordToasts } from '../support/toasts';

const open = async () => startState(new UserMainPageState(await openScreen(() => null)));

beforeEach(async () => {
  await CacheManager.init();
  await OfflineService.creatTable();
});

test('sizes have two decimals and a unit', () => {
  const sizes = [0, 1024, 1536, 5_242_880, 3_147_264, 2 ** 41].map(renderSize);
  expect(sizes).toEqual(['0.00B', '1024.00B', '1.50K', '5.00M', '3.00M', '2048.00G']);
});

test('clearing says what exists nowhere else, and leaves what was not chosen', async () => {
  const toasts = recordToasts();
  await temporary.write('photo.jpg', new Uint8Array(1536));
  await documents.write('gis/layer/a.png', new Uint8Array(3 * 1024 * 1024));
  await documents.write('cameraimages/camera/b.jpg', 'album');
  const add = 'insert into proposal (reservationNo, submitFlag) values (?, ?)';
  await DatabaseManager.insert(add, ['T1', null]);
  await DatabaseManager.insert(add, ['T2', 1]);
  for (const owner of ['T1', 'T1', 'T2', null]) {
    await DatabaseManager.insert('insert into file (beforePolicyNum) values (?)', [owner]);
  }

  const state = await open();
  await vi.waitFor(() => expect(state.totalSize).toBe('3.00M'));
  await state.askToClearCache();
  await page.getByText('页面图片、数据缓存').click();
  await page.getByText('离线数据缓存').click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect.element(page.getByText('还有1份投保单、3张照片未上传')).toBeVisible();
  await page.getByRole('button', { name: '确定' }).last().click();

  await vi.waitFor(() => expect(toasts).toEqual(['清除缓存成功!']));
  expect([state.offlineCacheSize, state.pageCacheSize]).toEqual(['0.00B', '1.50K']);
  expect(await documents.read('cameraimages/camera/b.jpg')).not.toBeNull();
  expect(await DatabaseManager.query('select * from sqlite_master')).toEqual([]);
});

test('what could not be removed is said', async () => {
  const toasts = recordToasts();
  const state = await open();
  await temporary.write('photo.jpg', new Uint8Array(1536));
  vi.spyOn(temporary, 'clear').mockRejectedValue(new Error('in use'));
  await state.askToClearCache();
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByRole('button', { name: '确定' }).last().click();
  await vi.waitFor(() => expect(toasts).toEqual(['清除缓存失败!剩余1.50K']));
});

test('another institution brings its own rights', async () => {
  const { state: gateway } = useSampleGateway();
  await AuthService.setToken(issueToken(gateway, 'lihua'));
  const comCodeList = ['32083200', '32083203'];
  const comNameList = ['泽安支公司', '稻香镇服务站'];
  await AuthService.saveUserInfo(
    Object.assign(UserInfo.signedOut(), {
      ...{ usercode: 'lihua', loginFlag: true, comCode: comCodeList[0], comCodeList, comNameList },
      menuIdList: ['nxlp7'],
    }),
  );
  const state = await open();
  await vi.waitFor(() => expect(state.user.usercode).toBe('lihua'));
  state.selectInstitution();
  await page.getByText('稻香镇服务站').click();
  await page.getByRole('button', { name: '确定' }).click();
  await vi.waitFor(async () => {
    const user = await AuthService.getUserInfo();
    expect(user).toMatchObject({ comCode: '32083203', comName: '稻香镇服务站' });
    expect(user.menuIdList).toContain('proposal-web29');
    expect(user.menuIdList).not.toContain('nxlp7');
  });

  await vi.waitFor(() => expect(state.user.menuIdList).toContain('proposal-web29'));

  // Out of the gateway's reach the user stays where the rights are known.
  const { comCode, menuIdList } = state.user;
  answerRequests(() => Response.error());
  await expect(state.changeInstitution('32080000', '淮安中心支公司')).rejects.toThrow();
  expect(await AuthService.getUserInfo()).toMatchObject({ comCode, menuIdList });

  // An empty workbench is explained.
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999' }));
  await state.changeInstitution('32080000', '淮安中心支公司');
  expect(toasts).toEqual(['未取得该机构的业务权限']);
});
