// Every screen is reached by a path of the one route table.
import type { ComponentType } from 'react';
import type { JsonObject } from '@/model/json_record';
import { LogUtil } from '@/utils/log_util';
import { CommonTools } from '../event/common_tools';
import { AuthService } from '../session/auth_service';
import { backWrapper, popOnBack } from './back_wrapper';
import { navigator, type PushOptions } from './navigator';
import { nextKey, ScreenRoute } from './screen_route';

export interface RouterItem {
  /** Begins and ends with "/". */
  path: string;
  /** Loads the page's module. */
  page: () => Promise<{ default: ComponentType }>;
  /** How the page takes its parameter: not at all, as text or as a map. */
  parameter: 'none' | 'text' | 'map';
  needLogin: boolean;
  /** Whether back closes the page by itself, and warns before it leaves the application. */
  wrapInParent: boolean;
  /**
   * True for a page with personal data: the user's name lies over it and the screens that it opens.
   * False for one that can't be used so.
   */
  watermark?: boolean;
}

interface ParameterOptions {
  /** Whether the route's own need of a signed-in user counts. */
  needToken?: boolean;
  replace?: boolean;
}

const loginPath = '/userLogin/';

/** When the newest of the screens that have opened was asked for. */
let newestAsked = 0;

export class RouterUtil {
  static routerItemList: readonly RouterItem[] = [];

  static intitRoutes(items: readonly RouterItem[]): void {
    RouterUtil.routerItemList = items;
  }

  /** Whether the route needs a signed-in user and nobody is signed in. */
  static async needToLogin(route: string): Promise<boolean> {
    const isProtected = RouterUtil.routerItemList.some(
      (item) => item.needLogin && route.startsWith(item.path),
    );
    return isProtected && (await AuthService.getUserInfo()).loginFlag !== true;
  }

  /** Opens a route as it stands; the result comes when its screen closes. */
  static async navigateTo(path: string, options: PushOptions = {}): Promise<unknown> {
    const asked = nextKey();
    if (await RouterUtil.needToLogin(path)) return RouterUtil.navigatetoLogin(path, asked);
    return RouterUtil.open(path, options, asked);
  }

  static navigatetoLogin(refused: string, asked = nextKey()): Promise<unknown> {
    LogUtil.get().debug(`准备跳转到路径${pathOf(refused)},但是没有登录,所以去登录了`);
    return RouterUtil.open(loginPath, {}, asked);
  }

  static async navigateWithParameter(
    path: string,
    text: string,
    { needToken = true, replace }: ParameterOptions = {},
  ): Promise<unknown> {
    const asked = nextKey();
    const route = path + encodeURIComponent(text);
    if (needToken && (await RouterUtil.needToLogin(route))) {
      return RouterUtil.navigatetoLogin(path, asked);
    }
    return RouterUtil.open(route, { replace }, asked);
  }

  static navigateWithMap(
    path: string,
    map: Record<string, unknown>,
    options: { replace?: boolean } = {},
  ): Promise<unknown> {
    return RouterUtil.navigateWithParameter(path, JSON.stringify(map), options);
  }

  static navigateWithObject(
    path: string,
    record: JsonObject,
    options: { needToken?: boolean } = {},
  ): Promise<unknown> {
    return RouterUtil.navigateWithParameter(path, JSON.stringify(record.toJson()), options);
  }

  /** Opens a web page in the application's own container. */
  static navigateToURL(
    url: string,
    { needToken = true, title = '青岚财险' }: { needToken?: boolean; title?: string } = {},
  ): Promise<unknown> {
    return RouterUtil.navigateWithParameter('/openurl/', JSON.stringify({ title, url }), {
      needToken,
    });
  }

  /** Opens a screen that has no path. */
  static push(screen: ScreenRoute): Promise<unknown> {
    return navigator.push(screen, popOnBack);
  }

  /** The same where the screen's code comes first. A second tap meanwhile opens no second one. */
  static async pushLoaded(load: () => Promise<ScreenRoute>): Promise<unknown> {
    const { top } = navigator;
    const screen = await load();
    return navigator.top === top ? RouterUtil.push(screen) : undefined;
  }

  static pop(result?: unknown): void {
    navigator.pop(result);
  }

  /** Closes the screen and lets the one that opened it reload. */
  static popRefresh(): void {
    navigator.pop(true);
  }

  /** Closes the screen and lets every list that listens reload. */
  static popRefreshPage(): void {
    navigator.pop();
    CommonTools.refreshStream.add(true);
  }

  /** Closes screens down to the one opened by `path` alone, or to the main page. */
  static popToPage(path: string, value: boolean): void {
    while (navigator.canPop && ![path, '/'].includes(navigator.top?.name ?? '')) navigator.pop();
    CommonTools.refreshStream.add(value);
  }

  /** `asked` is the key of the moment when the user wanted it. */
  private static async open(route: string, options: PushOptions, asked: number): Promise<unknown> {
    const { item, parameter } = match(route);
    LogUtil.get().debug(`跳转到路径${item.path}`);
    const { default: view } = await item.page();
    // It has opened since then: this was the second of two quick taps.
    const { top } = navigator;
    if (top && top.key > asked && top.name === route) return top.closed;
    // The user has gone elsewhere while its code was on the way.
    if (asked < newestAsked && !options.clearStack) return;
    newestAsked = asked;
    const screen = new ScreenRoute(route, view);
    screen.watermark = item.watermark;
    if (item.parameter === 'text') screen.text = parameter;
    if (item.parameter === 'map') screen.map = readMap(parameter);
    return navigator.push(screen, item.wrapInParent ? backWrapper() : popOnBack, options);
  }
}

/** The table's entry for a route, and the text that follows its path. */
function match(route: string) {
  const [full = ''] = route.split('?');
  for (const item of RouterUtil.routerItemList) {
    const parameter = full.slice(item.path.length);
    const takesIt = item.parameter === 'none' ? parameter === '' : !parameter.includes('/');
    if (full.startsWith(item.path) && takesIt) return { item, parameter };
  }
  // The parameter may hold personal data, and errors are reported.
  throw new Error(`No route is registered for ${pathOf(route)}`);
}

const pathOf = (route: string) => route.slice(0, route.lastIndexOf('/') + 1);

function readMap(parameter: string): Record<string, unknown> {
  if (parameter === '') return {};
  const map: unknown = JSON.parse(decodeURIComponent(parameter));
  return typeof map === 'object' && map !== null ? (map as Record<string, unknown>) : {};
}
