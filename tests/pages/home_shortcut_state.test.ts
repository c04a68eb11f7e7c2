import { expect, onTestFinished, test, vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { HomeShortcutState } from '@/pages/home/home_shortcut_state';

test('the overview of the business gets the very token, whatever characters it has', async () => {
  const token = 'Bearer a+b&c%2Fd#e';
  const user = { usercode: 'u1', comCode: '3208', menuIdList: ['management-web25'] };
  await AuthService.setToken(token);
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), user));
  const open = vi.spyOn(RouterUtil, 'navigateToURL').mockResolvedValue(undefined);
  const state = new HomeShortcutState(new ScreenRoute('/', () => null));
  onTestFinished(state.attach());
  await vi.waitFor(() => expect(state.shortcuts).toHaveLength(1));
  state.shortcuts[0]!.open();
  await vi.waitFor(() => expect(open).toHaveBeenCalledOnce());
  const [, query] = open.mock.lastCall![0].split('?');
  const values = query!.split('&').map((part) => part.split('=').map(decodeURIComponent));
  expect(Object.fromEntries(values)).toEqual({ token, terminalId: 'APP', comcode: '3208' });
});
