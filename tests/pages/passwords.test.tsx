import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { ConfigList } from '@/model/common/config_data';
import { CaptchaDialogState } from '@/pages/user/captcha_dialog_state';
import ForgotPwdPage from '@/pages/user/forgot_pwd_page';
import { ForgotPwdPageState } from '@/pages/user/forgot_pwd_page_state';
import ModifPasswordMainPage from '@/pages/user/modif_password_page';
import { ModifPasswordMainPageState } from '@/pages/user/modif_password_page_state';
import { ResetPwdPage } from '@/pages/user/reset_pwd_page';
import { ResetPwdPageState } from '@/pages/user/reset_pwd_page_state';
import { settings } from '@/platform/settings';
import { Api } from '@/services/api/api';
import { Config } from '@/services/api/config';
import { netUtils } from '@/services/api/net_utils';
import { EncryptUtils } from '@/utils/encrypt_utils';
import {
  answerAt,
  answerRequests,
  loseAnswers,
  loseNetwork,
  useSampleGateway,
  useSignedInGateway,
} from '../support/gateway';
import { newRoute, openScreen, resetScreens } from '../support/screens';
import { recordToasts } from '../support/toasts';

settings.aesKey = '0123456789abcdef';
const route = newRoute();

beforeEach(() => {
  const page = async () => ({ default: () => null });
  const options = { page, parameter: 'none', needLogin: false, wrapInParent: true } as const;
  RouterUtil.intitRoutes(['/', '/userLogin/'].map((path) => ({ path, ...options })));
});

const button = (name: string) => page.getByRole('button', { name });

/** What the user reads when the gateway was asked, and refused without a word. */
const asked = '网络错误，请稍后重试';

async function toastAfter(press: () => unknown): Promise<string | undefined> {
  answerRequests(() => Response.json({ rtnCode: '9999' }));
  const toasts = recordToasts();
  await press();
  await vi.waitFor(() => expect(toasts).toHaveLength(1));
  return toasts[0];
}

const weak = '根据监管要求，新密码须包含数字、大小写字母和符号中的三种，长度应为8到26位';

test.each([
  ['', '', '', '1', '请输入旧密码'],
  ['old', '', '', '1', '请输入新密码'],
  ['old', 'Feng#8246', '', '1', '请输入确认密码'],
  ['old', 'old', 'old', '1', '新旧密码不能相同'],
  ['old', 'Feng#8246', 'Feng#8247', '1', '新密码两次输入的不相同,请重试'],
  ['old', 'abcdefgh', 'abcdefgh', '1', weak],
  ['old', 'abcdefgh', 'abcdefgh', '0', asked],
  ['old', 'Feng#8246', 'Feng#8246', '1', asked],
])('a change from "%s" to "%s" and "%s", switch %s: %s', async (...row) => {
  const [oldPassword, newPassword, confirmation, configValue, toast] = row;
  Config.refresh([ConfigList.with({ configCode: 'PASSWORD_FLAG', configValue })]);
  const state = Object.assign(new ModifPasswordMainPageState(route), {
    oldPassword: EncryptUtils.aesEncrypt(oldPassword),
    newPassword: EncryptUtils.aesEncrypt(newPassword),
    confirmation: EncryptUtils.aesEncrypt(confirmation),
  });
  expect(await toastAfter(() => state.modifyPassword())).toBe(toast);
});

test.each([
  { refused: 'before', end: '/userLogin/' },
  { refused: 'after', end: '/' },
])('another call is refused $refused the password has changed', async ({ refused, end }) => {
  const toasts = recordToasts();
  resetScreens('/modifePassword/');
  await AuthService.setToken('T1');

  const opened = (path: string) =>
    vi.waitFor(() => expect(navigator.open.map(({ name }) => name)).toEqual([path]));
  answerRequests(async ({ url }) => {
    if (url === Api.MODIFY_PASSWORD) {
      if (refused === 'before') await opened('/userLogin/');
      return Response.json({ rtnCode: '0000', rtnMsg: '请重新登录' });
    }
    if (refused === 'after') await opened('/');
    return Response.json({}, { status: 401 });
  });
  const state = Object.assign(new ModifPasswordMainPageState(route), {
    oldPassword: EncryptUtils.aesEncrypt('old'),
    newPassword: EncryptUtils.aesEncrypt('Feng#8246'),
    confirmation: EncryptUtils.aesEncrypt('Feng#8246'),
  });
  await Promise.allSettled([netUtils.post(Api.FIND_MENU, {}), state.modifyPassword()]);
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(toasts.at(-1)).toBe('请重新登录');
  await opened(end);
});

test.each([
  ['', '', '请输入密码'],
  ['Feng#8246', '', '请再次输入密码'],
  ['Feng#8246', 'Feng#8247', '两次输入的密码不一致'],
  ['weak', 'weak', asked],
])('a reset to "%s" and "%s": %s', async (newPassword, confirmation, toast) => {
  const state = Object.assign(new ResetPwdPageState(route), {
    newPassword: EncryptUtils.aesEncrypt(newPassword),
    confirmation: EncryptUtils.aesEncrypt(confirmation),
  });
  expect(await toastAfter(() => state.resetPwd())).toBe(toast);
});

const newPassword = 'Feng#8246';
const typed = {
  oldPassword: EncryptUtils.aesEncrypt('Hesui@2026'),
  newPassword: EncryptUtils.aesEncrypt(newPassword),
  confirmation: EncryptUtils.aesEncrypt(newPassword),
};
test('a password as long as the rules allow goes whole', async () => {
  const { state } = await useSignedInGateway();
  const longest = 'Feng#8246Feng#8246Feng#824';
  expect(longest).toHaveLength(26);
  await openScreen(ModifPasswordMainPage);
  const fields = page.getByRole('textbox');
  for (const [index, text] of ['Hesui@2026', longest, longest].entries()) {
    await fields.nth(index).click();
    await userEvent.keyboard(text);
  }
  await button('确定').click();
  await vi.waitFor(() => expect(state.users.get('lihua')!.password).toBe(longest));
  await vi.waitFor(() => expect(navigator.top?.name).toBe('/'));
});

const proof = { captchaId: 'C1', captchaVal: '246810', phone: '15261750892' };

test.each([
  { who: 'lihua', name: 'a signed-in user', url: Api.MODIFY_PASSWORD, parameter: undefined },
  {
    who: 'wangfang',
    name: 'a weak password',
    url: Api.MODIFY_PASSWORD,
    parameter: { token: 'T2' },
  },
  {
    who: 'chenjie',
    name: 'a first sign-in',
    url: Api.MODIFY_PASSWORD_NOTOKEN,
    parameter: { userCode: 'chenjie' },
  },
  { who: 'N3208002', name: 'a reset', url: Api.MODIFY_PASSWORD_NOTOKEN, map: proof },
])('without an answer for $name, the way to the sign-in is open', async (row) => {
  const { who, url, parameter, map } = row;
  const { state } = await useSignedInGateway();
  state.tokens.set('T2', 'wangfang');
  state.smsCodes.set(proof.captchaId, proof.phone);
  Object.assign(state.users.get(who)!, { password: 'Hesui@2026' });
  const view = map ? ResetPwdPage : ModifPasswordMainPage;
  const screen = await openScreen(view, {
    beneath: '/userLogin/',
    text: parameter && encodeURIComponent(JSON.stringify(parameter)),
    map: { ...map, userCode: who },
  });

  const editor = map ? new ResetPwdPageState(screen) : new ModifPasswordMainPageState(screen);
  editor.initState();
  Object.assign(editor, typed);
  const send = () =>
    editor instanceof ResetPwdPageState ? editor.resetPwd() : editor.modifyPassword();
  const answer = loseAnswers(url);
  await expect(send()).rejects.toThrow();
  expect(state.users.get(who)!.password).toBe(newPassword);
  await button('留在此页').click();

  // What is refused now was right.
  answer();
  await send().catch(() => {});
  if (parameter || map) await button('去登录').click();
  await vi.waitFor(() => expect(navigator.top?.name).toBe('/userLogin/'));
});

test('without a network nothing has changed, and nobody is led to the sign-in', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const screen = await openScreen(ModifPasswordMainPage);
  const editor = Object.assign(new ModifPasswordMainPageState(screen), typed);
  vi.spyOn(window.navigator, 'onLine', 'get').mockReturnValue(false);
  loseNetwork();
  await expect(editor.modifyPassword()).rejects.toThrow();
  await expect.poll(() => toasts).toEqual(['网络错误，请稍候再试(ERROR)']);
  await expect.element(button('去登录')).not.toBeInTheDocument();
});

test('who is led to the sign-in before that choice is told of the new password there', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const screen = await openScreen(ModifPasswordMainPage);
  const editor = Object.assign(new ModifPasswordMainPageState(screen), typed);
  loseAnswers(Api.MODIFY_PASSWORD);
  await expect(editor.modifyPassword()).rejects.toThrow();
  await expect.element(button('去登录')).toBeVisible();
  answerAt(Api.FIND_MENU, () => Response.json({}, { status: 401 }));
  await expect(netUtils.post(Api.FIND_MENU, {})).rejects.toThrow();
  await expect.poll(() => toasts.at(-1)).toMatch(/^新密码可能已生效/);
  expect(navigator.top!.name).toBe('/userLogin/');
});

test.each([
  ['', '', '', '请输入账号', '请输入账号'],
  ['N1', '', '', '请输入正确的手机号码', '请输入手机号'],
  ['N1', '123', '', '请输入正确的手机号码', '请输入正确的手机号'],
  ['N1', '15261750892', '', asked, '请输入验证码'],
  ['N1', '15261750892', '246810', asked, '请获取验证码'],
])('account "%s", phone "%s", code "%s": %s, %s', async (account, phone, code, send, next) => {
  const state = Object.assign(new ForgotPwdPageState(route), { account, phone, code });
  expect(await toastAfter(() => state.onPressed())).toBe(send);
  expect(await toastAfter(() => state.onNextPressed())).toBe(next);
});

test('a code is sent once the picture was read, however often it takes', async () => {
  const { state } = useSampleGateway();
  const toasts = recordToasts();
  await openScreen(ForgotPwdPage);
  const dialog = page.getByRole('dialog');
  const picture = button('图形验证码');
  await page.getByRole('textbox', { name: '账号' }).fill('N3208002');
  await page.getByRole('textbox', { name: '手机号' }).fill('15261750892');

  // Without an answer the dialog closes, and another code can be asked for.
  await button('获取验证码').click();
  await dialog.getByRole('button', { name: '确定' }).click();
  await expect.element(dialog).not.toBeInTheDocument();

  await button('获取验证码').click();
  await dialog.getByRole('textbox').fill('0000');
  await dialog.getByRole('button', { name: '确定' }).click();
  await vi.waitFor(() => expect(toasts).toEqual(['图形验证码错误，请重新输入']));
  const first = picture.element().innerHTML;
  await picture.click();
  await vi.waitFor(() => expect(picture.element().innerHTML).not.toBe(first));
  await dialog.getByRole('textbox').fill([...state.captchas.values()].at(-1)!);
  await dialog.getByRole('button', { name: '确定' }).click();

  await expect.element(button('秒后重试')).toBeDisabled();
  await expect.element(page.getByRole('textbox', { name: '验证码' })).toHaveFocus();
});

test('after a lost answer there is another picture to read', async () => {
  const { state } = useSampleGateway();
  const dialog = new CaptchaDialogState('15261750892');
  await vi.waitFor(() => expect(dialog.loading).toBe(false));
  const read = () => state.captchas.get(dialog.captcha.captchaId!)!;
  dialog.text = read();
  const answer = loseAnswers(Api.SEND_MESSAGE);
  await expect(dialog.onPressed()).rejects.toThrow();
  await vi.waitFor(() => expect(dialog.loading).toBe(false));
  answer();
  expect(dialog.text).toBe('');
  dialog.text = read();
  expect(await dialog.onPressed()).toMatch(/./);
});

test('the picture stays when no other one comes', async () => {
  useSampleGateway();
  const state = new CaptchaDialogState('15261750892');
  await vi.waitFor(() => expect(state.loading).toBe(false));
  const { captcha } = state;
  answerRequests(() => Response.json({}, { status: 500 }));
  await expect(state.refreshCaptcha()).rejects.toThrow();
  expect(state).toMatchObject({ captcha, loading: false });
});
