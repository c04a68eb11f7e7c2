import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { AuthService } from '@/controller/session/auth_service';
import { ModifyPasswordReq } from '@/model/user/modify_password_resp';
import { Api } from '@/services/api/api';
import { config } from '@/services/api/env';
import { ModifyPasswordService } from '@/services/user/modify_password_service';
import { UserLoginService } from '@/services/user/user_login_service';
import { answerRequests, useSampleGateway } from '../support/gateway';
import { recordToasts } from '../support/toasts';

const change = (userCode: string | null, oldPassword: string, newPassword: string, token = '') =>
  ModifyPasswordService.modifyPassword(
    ModifyPasswordReq.with({ userCode, oldPassword, newPassword }),
    token,
  );

beforeEach(() => AuthService.setToken('T0'));

test.each([
  { userCode: null, token: '', address: 'MODIFY_PASSWORD', sent: 'T0', rtnMsg: 'OK' },
  { userCode: null, token: 'T1', address: 'MODIFY_PASSWORD', sent: 'T1', rtnMsg: 'OK' },
  { userCode: 'u1', token: '', address: 'MODIFY_PASSWORD_NOTOKEN', rtnMsg: '修改成功' },
  {
    userCode: 'N1',
    token: '',
    address: 'MODIFY_PASSWORD_XIEBAO',
    rtnMsg: '修改成功',
    more: { accountType: '15', channelType: '5' },
  },
] as const)(
  '$userCode with token "$token" asks $address, and no log has a password',
  async (row) => {
    config.envStatus = 1;
    onTestFinished(() => {
      config.envStatus = 2;
    });
    const logs = [vi.spyOn(console, 'info'), vi.spyOn(console, 'debug')];
    let request!: Request;
    answerRequests((received) => {
      request = received.clone();
      return Response.json({ rtnCode: '0000', rtnMsg: 'OK' });
    });

    const reply = await change(row.userCode, 'Old#2468', 'New#2468', row.token);
    expect(reply).toMatchObject({ rtnCode: '0000', rtnMsg: row.rtnMsg });
    expect(request.url).toBe(Api[row.address]);
    if ('sent' in row) expect(request.headers.get('Authorization')).toBe(row.sent);
    const passwords = { newPassword: 'New#2468', oldPassword: 'Old#2468' };
    const more = 'more' in row ? row.more : {};
    expect(await request.json()).toEqual({ ...passwords, userCode: row.userCode, ...more });
    const logged = JSON.stringify(logs.flatMap(({ mock }) => mock.calls));
    expect(logged).toContain('修改密码请求信息');
    expect(logged).not.toContain('#2468');
  },
);

test.each([
  ['hesui8246', '至少3种'],
  ['He#8246', '8到26位'],
  ['My#HARVO82', 'harvo'],
  ['Feng#1238', '连续或重复'],
  ['Feng#8QaZ', '连续或重复'],
  ['Fengggg#82', '连续或重复'],
  ['SunXiuYing#82', '姓名拼音'],
  ['Feng#8246', '修改成功'],
])('the gateway answers the new password %s with "%s"', async (password, message) => {
  const { state } = useSampleGateway();
  expect((await change('N3208003', 'Hesui@2026', password)).rtnMsg).toContain(message);
  expect(state.users.get('N3208003')).toMatchObject(
    message === '修改成功'
      ? { password, mustChangePassword: false }
      : { password: 'Hesui@2026', mustChangePassword: true },
  );
});

test('a code that went to the user stands up for one new password', async () => {
  const { state } = useSampleGateway();
  const toasts = recordToasts();
  const [userCode, phone] = ['N3208002', '15261750892'];
  state.tokens.set('T1', userCode);
  expect(await UserLoginService.checkUserCode(userCode, '13905170316')).toBe(false);
  expect(await UserLoginService.checkUserCode(userCode, phone)).toBe(true);

  const picture = await UserLoginService.getImgCaptcha();
  const read = state.captchas.get(picture.captchaId!)!;
  const refused = await UserLoginService.sendMessage('00000', picture.captchaId, phone);
  expect(refused.captchaId).toBeNull();
  const { captchaId } = await UserLoginService.sendMessage(read, picture.captchaId, phone);

  const reset = (newPassword: string, captchaVal = '246810') =>
    UserLoginService.resetPwd({ captchaId, captchaVal, phone, userCode, newPassword });
  expect(await reset('Feng#8246', '111111')).toBe(false);
  expect(await reset('feng8246')).toBe(false);
  expect(await reset('Feng#8246')).toBe(true);
  expect(await reset('Feng#8264')).toBe(false);
  expect(state.users.get(userCode)!.password).toBe('Feng#8246');
  expect(state.tokens.has('T1')).toBe(false);
  await vi.waitFor(() =>
    expect(toasts).toEqual([
      '账号与手机号不匹配，请重新输入',
      '图形验证码错误，请重新输入',
      '验证码已发送',
      '短信验证码错误，请重新输入',
      expect.stringContaining('至少3种'),
      '短信验证码错误，请重新输入',
    ]),
  );
});
