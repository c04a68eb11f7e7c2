import { beforeEach, expect, test, vi } from 'vitest';
import { isLoading } from '@/controller/event/loading_event';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { LoginReq } from '@/model/user/login_resp';
import { UserInfo } from '@/model/user/user_info';
import { Api } from '@/services/api/api';
import type * as ConfigModule from '@/services/api/config';
import { Config } from '@/services/api/config';
import { UserInfoService } from '@/services/user/user_info_service';
import { UserLoginService } from '@/services/user/user_login_service';
import { answerRequests, useSampleGateway } from '../support/gateway';
import { restarted } from '../support/restart';
import { recordToasts } from '../support/toasts';

const staff = (account: string, password: string) =>
  UserLoginService.login(LoginReq.with({ account, password, systemCode: 'agricultureApp' }));

beforeEach(async () => {
  await AuthService.loginOut();
  RouterUtil.intitRoutes([
    {
      path: '/modifePassword/',
      page: async () => ({ default: () => null }),
      parameter: 'text',
      needLogin: true,
      wrapInParent: true,
    },
  ]);
});

test('a user whose password must change is sent to the page for it, and not signed in', async () => {
  useSampleGateway();
  await Config.initConfig();
  const opened = () => JSON.parse(decodeURIComponent(navigator.top?.text || '{}'));

  const weak = await staff('wangfang', 'hesui2026');
  expect(weak).toMatchObject({ rtnCode: null, rtnMsg: '密码强度过低，根据监管要求，请重置密码' });
  await vi.waitFor(() => expect(opened()).toEqual({ token: expect.stringMatching(/./) }));

  const first = await staff('chenjie', 'Hesui@2026');
  expect(first).toMatchObject({ rtnCode: null, rtnMsg: expect.stringMatching(/./) });
  await vi.waitFor(() => expect(opened()).toEqual({ userCode: 'chenjie' }));
  expect(await AuthService.getToken()).toBe('');
});

/** Institutions and menus as the given systems answer; every other one refuses. */
function answerGrants(grants: Record<string, string[]>, menus: Record<string, object[]>) {
  const asked: string[] = [];
  answerRequests(async (request) => {
    const { systemCode } = await request.json().catch(() => ({}));
    const reply = (data: unknown) =>
      Response.json(data ? { rtnCode: '0000', data } : { rtnCode: '1' });
    switch (request.url) {
      case Api.QUERY_USER:
        return Response.json({ rtnCode: '0000', userCode: 'u1', userName: '李华', mobile: 138 });
      case Api.QUERY_COM_GRADE:
        return reply(
          grants[systemCode]?.map((code) => ({ comCode: code, comName: `${code}公司` })),
        );
      case Api.FIND_MENU:
        asked.push(systemCode);
        return reply(menus[systemCode]);
      default:
        return Response.json({ limitFlag: false, forceCheckFlag: '32,33', limitLength: 5 });
    }
  });
  return asked;
}

const menu = (menuId: string, ...children: object[]) => ({ menuId, menuCName: menuId, children });

test('institutions are merged, and the last system names the current one', async () => {
  const cases: { grants: Record<string, string[]>; codes: string[] }[] = [
    {
      grants: {
        'proposal-web': ['A', 'B'],
        claimI: ['B', 'C'],
        'underwriting-web': ['A', 'A', 'D'],
      },
      codes: ['A', 'B', 'C', 'D'],
    },
    { grants: { 'proposal-web': ['A', 'A'] }, codes: ['A', 'A'] },
  ];
  for (const { grants, codes } of cases) {
    await AuthService.setToken('T1');
    answerGrants(grants, {});
    const user = await UserInfoService.getUserInfo('u1');
    expect(user).toMatchObject({
      comCodeList: codes,
      comCode: 'A',
      comName: 'A公司',
      mobile: '138',
    });
    expect(user.comNameList).toEqual(codes.map((code) => `${code}公司`));
  }
});

test('rights open further menus; a refusal takes no rights away', async () => {
  await AuthService.setToken('T1');
  const menus = {
    'management-web': [menu('management-web02'), menu('X')],
    'proposal-web': [menu('X', menu('Y', menu('Z')))],
  };
  const asked = answerGrants({ 'proposal-web': ['A'] }, menus);
  await UserInfoService.getUserInfo('u1');
  const rights = async () => (await AuthService.getUserInfo()).menuIdList;
  expect(await rights()).toEqual(['management-web02', 'X', 'Y', 'Z']);
  expect(asked).toEqual(['management-web', 'proposal-web']);

  // Cached for the next half hour, unless fresh ones are wanted.
  await UserInfoService.getWorkbenchMenu('A');
  expect(asked).toHaveLength(2);
  answerGrants({}, {});
  await UserInfoService.getWorkbenchMenu('A', { refresh: true });
  expect(await rights()).toEqual(['management-web02', 'X', 'Y', 'Z']);
  await vi.waitFor(() => expect(Config.getConfig('limitLenth')).toBe('5'));
  await AuthService.loginOut();
  await vi.waitFor(() => expect(Config.getConfig('limitLenth')).toBe(''));
});

test('rights that are renewed unasked fail without a word', async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(
    Object.assign(UserInfo.signedOut(), { usercode: 'u1', comCode: 'A', menuIdList: ['X'] }),
  );
  const toasts = recordToasts();
  answerRequests(() => Response.error());
  await expect(UserInfoService.getWorkbenchMenu('A', { showLoading: false })).rejects.toThrow();
  expect(toasts).toEqual([]);
  await expect(UserInfoService.getWorkbenchMenu('A')).rejects.toThrow();
  expect(toasts).toHaveLength(1);
  expect((await AuthService.getUserInfo()).menuIdList).toEqual(['X']);
});

test('rights that arrive late are not those of the next user', async () => {
  await AuthService.setToken('T1');
  const user = Object.assign(UserInfo.signedOut(), { usercode: 'u1', comCode: 'A' });
  await AuthService.saveUserInfo(user);
  let answerFirst: ((reply: Response) => void) | undefined;
  answerRequests(
    () =>
      new Promise((resolve) => {
        answerFirst = resolve;
      }),
  );
  const late = UserInfoService.getWorkbenchMenu('A', { showLoading: false });
  await vi.waitFor(() => expect(answerFirst).toBeDefined());
  await AuthService.loginOut();
  await AuthService.setToken('T2');
  await AuthService.saveUserInfo(Object.assign(user, { usercode: 'u2' }));
  answerFirst?.(Response.json({ rtnCode: '0000', data: [menu('X')] }));
  await late;
  answerGrants({}, { 'management-web': [menu('Y')] });
  await UserInfoService.getWorkbenchMenu('A');
  expect((await AuthService.getUserInfo()).menuIdList).toEqual(['Y']);
});

test.each([
  { name: 'a failure', answer: () => Response.json({}, { status: 500 }) },
  { name: 'a flag of another type', answer: () => Response.json({ limitFlag: '1' }) },
])('the regional limits load unnoticed: $name', async ({ answer }) => {
  await AuthService.setToken('T1');
  const user = Object.assign(UserInfo.signedOut(), { usercode: 'u1' });
  await AuthService.saveUserInfo(user);
  const toasts = recordToasts();
  const covered: boolean[] = [];
  answerRequests(() => {
    covered.push(isLoading());
    return answer();
  });
  await Config.initConfig_gis();
  expect(covered).toEqual([false]);
  expect(toasts).toEqual([]);
  expect(await AuthService.getUserInfo()).toEqual(user);
});

test('the last known regional limits hold after a start without a network, for their user', async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), { usercode: 'u1' }));
  answerRequests(() => Response.json({ forceCheckFlag: '32', limitLength: 5 }));
  await Config.initConfig_gis();
  // A refusal says nothing of them.
  answerRequests(() => Response.json({ rtnCode: '9999' }));
  await Config.initConfig_gis();
  answerRequests(() => Response.error());
  const limitOf = async (usercode: string) => {
    await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), { usercode }));
    const { Config: newConfig } = await restarted<typeof ConfigModule>('services/api/config.ts');
    await newConfig.initConfig_gis();
    return newConfig.getConfig('limitLenth');
  };
  expect([await limitOf('u1'), await limitOf('u2')]).toEqual(['5', '']);
});

test('changes of the user record meet in a queue, and late ones for someone else are dropped', async () => {
  await AuthService.setToken('T1');
  const user = Object.assign(UserInfo.signedOut(), { usercode: 'u1', comCode: 'A' });
  AuthService.saveUserInfo(user);
  const identity = { usercode: 'u1', comCode: 'A' };
  AuthService.updateUserInfo(identity, { menuIdList: ['X'] });
  AuthService.updateUserInfo({ usercode: 'u1' }, { comCode: 'B', comName: '乙' });
  expect(await AuthService.updateUserInfo(identity, { menuIdList: [] })).toBe(false);
  expect(await AuthService.getUserInfo()).toMatchObject({ menuIdList: ['X'], comName: '乙' });
  AuthService.loginOut();
  expect(await AuthService.updateUserInfo({ usercode: 'u1' }, { comName: '丙' })).toBe(false);
  expect(await AuthService.getUserInfo()).toEqual(UserInfo.signedOut());
});
