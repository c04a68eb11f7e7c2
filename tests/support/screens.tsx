// Opens screens as the application does, with a user who is signed in.
import { render } from 'vitest-browser-react';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { routerItemList } from '@/pages/router_item_list';
import { ScreenStack } from '@/widgets/base/screen_stack';

export function signInUser(): Promise<void> {
  const user = UserInfo.fromJson({ userCode: 'lihua', userName: '李华', comCode: '32083200' });
  return AuthService.saveUserInfo(Object.assign(user, { loginFlag: true }));
}

/** Opens one by its path, above an empty main page. */
export async function openRoute(path: string, map?: Record<string, unknown>): Promise<void> {
  await signInUser();
  RouterUtil.intitRoutes(routerItemList);
  navigator.screens = [];
  navigator.push(new ScreenRoute('/', () => null), () => {});
  await render(<ScreenStack />);
  if (map) RouterUtil.navigateWithMap(path, map);
  else RouterUtil.navigateTo(path);
}
