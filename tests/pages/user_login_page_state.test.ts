import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { isLoading } from '@/controller/event/loading_event';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import UserLoginPage from '@/pages/user/user_login_page';
import { LoginType, UserLoginPageState } from '@/pages/user/user_login_page_state';
import { settings } from '@/platform/settings';
import { Api } from '@/services/api/api';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { answerRequests, useSampleGateway } from '../support/gateway';
import { newRoute, openScreen } from '../support/screens';
import { recordToasts } from '../support/toasts';

beforeEach(async () => {
  settings.aesKey = '0123456789abcdef';
  await AuthService.loginOut();
  navigator.screens = [];
  RouterUtil.intitRoutes([
    {
      path: '/',
      page: async () => ({ default: () => null }),
      parameter: 'none',
      needLogin: false,
      wrapInParent: true,
    },
  ]);
});

function filledPage(type: LoginType) {
  const state = new UserLoginPageState(newRoute());
  state.chooseType(type);
  const password = EncryptUtils.aesEncrypt('Hesui@2026');
  return Object.assign(state, { account: 'lihua', password, agreed: true });
}

test('a tap on a role empties the fields that the user sees, also on the chosen one', async () => {
  useSampleGateway();
  await openScreen(UserLoginPage);
  const account = page.getByLabelText('账户');
  for (const role of ['业务员', '协保员']) {
    await account.fill('lihua');
    await page.getByRole('tab', { name: role }).click();
    await expect.element(account).toHaveValue('');
  }
});

test.each([
  {
    name: 'the gateway knows no such user',
    user: () => Response.json({ rtnCode: '9999', rtnMsg: '用户不存在' }),
    message: '用户不存在',
  },
  {
    name: 'the gateway fails',
    user: () => Response.json({}, { status: 500 }),
    message: '服务器异常 500',
  },
  {
    name: 'the gateway answers nonsense',
    user: () => Response.json({ rtnCode: [], userCode: 'lihua' }),
    message: '系统异常',
  },
])('half a sign-in is none: $name', async ({ user, message }) => {
  const toasts = recordToasts();
  answerRequests((request) =>
    request.url === Api.LOGIN
      ? Response.json({ rtnCode: '0000', rtnMsg: '登录成功', token: 'T1' })
      : user(),
  );
  await filledPage(LoginType.yewuyuan)
    .login()
    .catch(() => {});
  await vi.waitFor(() => expect(toasts).toEqual([message]));
  expect(await AuthService.getToken()).toBe('');
  expect(navigator.open).toEqual([]);
});

test('a reload in the middle of a sign-in leaves no token', async () => {
  const stored = () => CacheManager.open().get('TOKEN');
  let meanwhile = {};
  answerRequests(async ({ url, headers }) => {
    if (url === Api.QUERY_USER) {
      meanwhile = { carried: headers.get('Authorization'), stored: await stored() };
    }
    return Response.json({ rtnCode: '0000', token: 'T1', userCode: 'lihua' });
  });
  await filledPage(LoginType.yewuyuan).login();
  expect(meanwhile).toEqual({ carried: 'T1', stored: null });
  expect(await stored()).toBe('T1');
});

test('the screen stays covered between the requests of a sign-in', async () => {
  answerRequests(() => Response.json({ rtnCode: '0000', token: 'T1', userCode: 'N1' }));
  let covered = false;
  const save = vi.spyOn(AuthService, 'saveUserInfo').mockImplementation(async () => {
    covered = isLoading();
  });
  await filledPage(LoginType.xiebaoyuan).login();
  save.mockRestore();
  expect(covered).toBe(true);
  expect(isLoading()).toBe(false);
});

test("an assistant's roles become the rights", async () => {
  const roles = [
    { code: 'A1', title: '查勘' },
    { code: 'B2', title: '暂存' },
  ];
  const known = {
    userCode: 'N1',
    userName: '张桂兰',
    comCode: '32083203',
    comName: '稻香镇服务站',
  };
  answerRequests(() =>
    Response.json({ rtnCode: '0000', token: 'T1', menuList: roles, ...known, limitFlag: true }),
  );
  await filledPage(LoginType.xiebaoyuan).login();
  expect(await AuthService.getUserInfo()).toMatchObject({
    usercode: 'N1',
    isAgent: true,
    loginFlag: true,
    loginComCode: '32083203',
    comCodeList: ['32083203'],
    menuIdList: ['A1', 'B2'],
    menuCNameList: ['查勘', '暂存'],
  });
  await vi.waitFor(() => expect(navigator.top?.name).toBe('/'));
});
