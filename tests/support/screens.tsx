// Opens screens as the application does, with a user who is signed in.
import type { ComponentType } from 'react';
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

/** Draws an empty main page and, above it, what `open` opens. */
async function showScreens(open: () => void): Promise<void> {
  navigator.screens = [new ScreenRoute('/', () => null)];
  open();
  await render(<ScreenStack />);
}

/** Opens one by its path; who opens it is signed in. */
export async function openRoute(path: string, map?: Record<string, unknown>): Promise<void> {
  await signInUser();
  RouterUtil.intitRoutes(routerItemList);
  await showScreens(() => {
    if (map) RouterUtil.navigateWithMap(path, map);
    else RouterUtil.navigateTo(path);
  });
}

/** Opens a component as a screen. Its state finds the parameters in the route that this gives. */
export async function openScreen(
  view: ComponentType,
  { path = '', ...parameters }: { path?: string; map?: Record<string, unknown> } = {},
): Promise<ScreenRoute> {
  const route = Object.assign(new ScreenRoute(path, view), parameters);
  await showScreens(() => navigator.push(route, () => {}));
  return route;
}
