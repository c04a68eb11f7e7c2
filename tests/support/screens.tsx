// Opens screens as the application does, with a user who is signed in.
import type { ComponentType } from 'react';
import { onTestFinished } from 'vitest';
import { cleanup, render } from 'vitest-browser-react';
import { popOnBack } from '@/controller/router/back_wrapper';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { routerItemList } from '@/pages/router_item_list';
import type { ScreenState } from '@/provider/screen_state';
import { ScreenStack } from '@/widgets/base/screen_stack';

export async function signInUser(userCode = 'lihua', userName = '李华'): Promise<void> {
  const user = UserInfo.fromJson({ userCode, userName, comCode: '32083200' });
  // Without a token nobody is.
  if (!(await AuthService.getToken())) await AuthService.setToken('T1');
  await AuthService.saveUserInfo(Object.assign(user, { loginFlag: true }));
}

/** Closes all screens but an empty one, and draws none. */
export function resetScreens(path = '/'): void {
  navigator.screens = [new ScreenRoute(path, () => null)];
}

/** Draws an empty screen with what `open` opens above it, in place of all that was open. */
async function showScreens(beneath: string, open: () => void): Promise<void> {
  await cleanup();
  resetScreens(beneath);
  open();
  await render(<ScreenStack />);
}

/** Opens one by its path; who opens it is signed in. */
export async function openRoute(path: string, map?: Record<string, unknown>): Promise<void> {
  await signInUser();
  RouterUtil.intitRoutes(routerItemList);
  await showScreens('/', () => {
    if (map) RouterUtil.navigateWithMap(path, map);
    else RouterUtil.navigateTo(path);
  });
}

/** For what lies over the main page, or is opened from there. */
export const openMainPage = () => showScreens('/', () => {});

interface Opening extends Partial<Pick<ScreenRoute, 'map' | 'text' | 'arguments'>> {
  path?: string;
  /** The path of the screen that it returns to. */
  beneath?: string;
}

/** Opens a component as a screen. Its state finds the parameters in the route that this gives. */
export async function openScreen(
  view: ComponentType,
  { path = '', beneath = '/', ...parameters }: Opening = {},
): Promise<ScreenRoute> {
  const route = Object.assign(new ScreenRoute(path, view), parameters);
  await showScreens(beneath, () => navigator.push(route, popOnBack));
  return route;
}

/** The route of a state that is tried without any screen. */
export const newRoute = (map: Record<string, unknown> = {}) =>
  Object.assign(new ScreenRoute('', () => null), { map });

/** Runs a state until the test ends, as the component that draws it does. */
export function startState<S extends Pick<ScreenState, 'attach'>>(state: S): S {
  onTestFinished(state.attach());
  return state;
}
