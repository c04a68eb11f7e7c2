import { beforeEach, expect, test, vi } from 'vitest';
import { CommonTools } from '@/controller/event/common_tools';
import { navigator } from '@/controller/router/navigator';
import { type RouterItem, RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';

const page = async () => ({ default: () => null });
const route = (path: string, options: Partial<RouterItem> = {}): RouterItem => ({
  path,
  page,
  parameter: 'none',
  needLogin: true,
  wrapInParent: true,
  ...options,
});

const names = () => navigator.open.map(({ name }) => name);
const opened = (name: string) => vi.waitFor(() => expect(navigator.top?.name).toBe(name));

beforeEach(async () => {
  RouterUtil.intitRoutes([
    route('/', { needLogin: false }),
    route('/userLogin/', { needLogin: false }),
    route('/openurl/', { parameter: 'map', needLogin: false }),
    route('/filing_case/'),
    route('/filing_case_detail/', { parameter: 'map' }),
    route('/temporary_add/', { parameter: 'text' }),
  ]);
  await AuthService.setToken('T1');
  const user = Object.assign(UserInfo.signedOut(), { usercode: 'u1', loginFlag: true });
  await AuthService.saveUserInfo(user);
  RouterUtil.navigateTo('/', { clearStack: true });
  await vi.waitFor(() => expect(names()).toEqual(['/']));
});

test('a protected route leads a signed-out user to the sign-in page, and nowhere else', async () => {
  await AuthService.saveUserInfo(UserInfo.signedOut());
  RouterUtil.navigateWithMap('/filing_case_detail/', { registno: '4' });
  await opened('/userLogin/');
  expect(navigator.top?.map).toEqual({});
  RouterUtil.navigateToURL('https://x.example/?a=1', { needToken: false });
  await vi.waitFor(() =>
    expect(navigator.top?.map).toEqual({ title: '青岚财险', url: 'https://x.example/?a=1' }),
  );
});

test('every opened screen has a parameter of its own, and none reaches the address', async () => {
  const address = location.href;
  const first = RouterUtil.navigateWithMap('/filing_case_detail/', { registno: '一/1' });
  await vi.waitFor(() => expect(names()).toHaveLength(2));
  RouterUtil.navigateWithMap('/filing_case_detail/', { registno: '二' });
  await vi.waitFor(() => expect(names()).toHaveLength(3));
  expect(navigator.open.slice(1).map(({ map }) => map.registno)).toEqual(['一/1', '二']);
  RouterUtil.navigateWithParameter('/temporary_add/', 'a b/c');
  await vi.waitFor(() => expect(navigator.top?.text).toBe('a%20b%2Fc'));
  expect(location.href).toBe(address);
  expect(JSON.stringify(history.state)).not.toContain('registno');

  RouterUtil.pop();
  RouterUtil.pop();
  RouterUtil.popRefresh();
  expect(await first).toBe(true);
});

test('an unknown route fails, names no parameter and leaves the screen', async () => {
  for (const path of ['/nowhere/', '/filing_case/secret']) {
    await expect(RouterUtil.navigateTo(path)).rejects.toThrow(path.replace('secret', ''));
    await expect(RouterUtil.navigateTo(path)).rejects.not.toThrow('secret');
  }
  expect(names()).toEqual(['/']);
});

test('two quick taps open one screen, and both hear when it closes', async () => {
  const results = [1, 2].map(() => RouterUtil.navigateWithMap('/filing_case_detail/', { id: 1 }));
  await vi.waitFor(() => expect(names()).toHaveLength(2));
  RouterUtil.popRefresh();
  expect(await Promise.all(results)).toEqual([true, true]);

  await AuthService.saveUserInfo(UserInfo.signedOut());
  for (const path of ['/filing_case/', '/filing_case/']) RouterUtil.navigateTo(path);
  await opened('/userLogin/');
  await AuthService.getUserInfo();
  expect(names()).toEqual(['/', '/userLogin/']);
});

test('a page whose code comes late does not cover what was opened since', async () => {
  let arrive = () => {};
  const late = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  const slow = route('/surveyAssisant/', { page: () => late.then(page) });
  RouterUtil.intitRoutes([...RouterUtil.routerItemList, slow]);
  const first = RouterUtil.navigateTo('/surveyAssisant/');
  RouterUtil.navigateTo('/filing_case/');
  await opened('/filing_case/');
  arrive();
  expect(await first).toBeUndefined();
  expect(names()).toEqual(['/', '/filing_case/']);
});

test('closing down to a page reloads it', async () => {
  const reload = vi.fn();
  const cancel = CommonTools.refreshStream.listen(reload);
  RouterUtil.navigateTo('/filing_case/');
  await opened('/filing_case/');
  for (const registno of ['1', '2'])
    RouterUtil.navigateWithMap('/filing_case_detail/', { registno });
  await vi.waitFor(() => expect(names()).toHaveLength(4));
  RouterUtil.popToPage('/filing_case/', true);
  expect(names()).toEqual(['/', '/filing_case/']);
  RouterUtil.popToPage('/nowhere/', true);
  expect(names()).toEqual(['/']);
  await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(2));
  cancel();
});

test('back closes a page at once and warns before it leaves the application', async () => {
  const back = () =>
    new Promise((resolve) => {
      addEventListener('popstate', resolve, { once: true });
      history.back();
    });
  const close = vi.spyOn(window, 'close').mockImplementation(() => {});
  vi.spyOn(window, 'closed', 'get').mockReturnValue(true);
  RouterUtil.navigateTo('/filing_case/');
  await opened('/filing_case/');
  await back();
  expect(names()).toEqual(['/']);
  expect(document.body.textContent).not.toContain('再按一次退出');
  await back();
  expect(document.body.textContent).toContain('再按一次退出');
  expect(close).not.toHaveBeenCalled();
  await back();
  expect(close).toHaveBeenCalledOnce();
});
