import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { HomeShortcutWidget } from '@/pages/home/home_shortcut_widget';
import { routerItemList } from '@/pages/router_item_list';
import { openScreen } from '../support/screens';

test('the overview of the business gets the very token, whatever characters it has', async () => {
  const token = 'Bearer a+b&c%2Fd#e';
  const user = { usercode: 'u1', comCode: '3208', menuIdList: ['management-web25'] };
  await AuthService.setToken(token);
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), user));
  await openScreen(HomeShortcutWidget);
  RouterUtil.intitRoutes(routerItemList);
  await page.getByText('经营概况').click();
  const frame = page.getByTitle('青岚财险');
  await expect.element(frame).toBeInTheDocument();
  const [, query] = (frame.element() as HTMLIFrameElement).src.split('?');
  const values = query!.split('&').map((part) => part.split('=').map(decodeURIComponent));
  expect(Object.fromEntries(values)).toEqual({ token, terminalId: 'APP', comcode: '3208' });
});
