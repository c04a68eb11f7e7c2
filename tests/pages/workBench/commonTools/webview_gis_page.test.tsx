import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { navigator as screens } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { routerItemList } from '@/pages/router_item_list';
import type { MapWindow } from '@/pages/workBench/commonTools/map_window';
import { WebViewGISPageState } from '@/pages/workBench/commonTools/webview_gis_page_state';
import { Config } from '@/services/api/config';
import { openMap } from '@/services/workbench/open_map';
import { setReporterReady } from '@/utils/handle_exception';
import { RootWidget } from '@/widgets/base/root_widget';
import { useSignedInGateway } from '../../../support/gateway';
import { newRoute } from '../../../support/screens';

beforeEach(async () => {
  await useSignedInGateway();
  const user = { usercode: 'lihua', username: '李华', loginComCode: '32083200', loginFlag: true };
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), user));
  RouterUtil.intitRoutes(routerItemList);
  screens.push(new ScreenRoute('/', () => <h1>暂存单</h1>), () => {}, { clearStack: true });
});

const proposal = { area: '320832101201', proposalno: 'T3208322026000118' };
const heading = (name: string) => expect.element(page.getByRole('heading', { name })).toBeVisible();
const pressBack = () => history.back();

test('the map opens with its parameters, and only it closes the page', async () => {
  await render(<RootWidget />);
  // The second tap opens no second map.
  const closed = Promise.all([openMap(proposal), openMap(proposal)]);
  const frame = page.frameLocator(page.getByTitle('地图'));
  await expect.element(frame.getByText('共3块')).toBeVisible();
  expect(screens.open).toHaveLength(2);
  pressBack();
  await new Promise((resolve) => setTimeout(resolve, 300));
  expect(screens.open).toHaveLength(2);
  await frame.getByRole('button', { name: '返回' }).click();
  await closed;
  await heading('暂存单');
});

test('a map that does not load says so, is offered again, and lets the user leave', async () => {
  await render(<RootWidget />);
  // Nobody has started the server of the phone's files.
  openMap({ ...proposal, offline: true });
  await expect.element(page.getByText('地图加载失败')).toBeVisible();
  await page.getByRole('button', { name: '重试' }).click();
  await expect.element(page.getByText('地图加载失败')).toBeVisible();
  pressBack();
  await heading('暂存单');
});

test('what fails in the map is reported like what fails around it', async () => {
  setReporterReady();
  const report = vi.spyOn(console, 'error').mockReturnValue();
  await render(<RootWidget />);
  const frame = page.getByTitle('地图');
  // The map of an earlier test may still be on its way out.
  await expect.element(frame).not.toBeInTheDocument();
  openMap(proposal);
  await expect.element(page.frameLocator(frame).getByText('共3块')).toBeVisible();
  const map = (frame.element() as HTMLIFrameElement).contentWindow as typeof globalThis & Window;
  map.reportError(new Error('boom'));
  expect(report).toHaveBeenCalledWith(expect.stringContaining('boom'));
});

test('each load of the map gets the parameters; another page gets nothing', async () => {
  const route = newRoute({ proposalno: 'T1', token: 'secret', anything: 1 });
  const state = new WebViewGISPageState(route);
  onTestFinished(() => state.dispose());
  const go = vi.fn(async () => {});
  const frame = (href: string) =>
    ({ location: { href }, go, addEventListener() {} }) as unknown as MapWindow;

  await state.onLoad(frame(state.address));
  await state.onLoad(frame(state.address));
  expect(go.mock.calls).toEqual([[route.map], [route.map]]);
  expect(state.status).toBe('shown');

  const other = frame('https://example.com/');
  await state.onLoad(other);
  expect([go.mock.calls.length, other.callHandler, state.status]).toEqual([2, undefined, 'failed']);
});

test.each([
  { limit: 5, province: undefined, distance: '5000.0', isStrongVerification: true },
  { limit: 0.5, province: '34', distance: '500.0', isStrongVerification: false },
  { limit: 'x', province: '', distance: '0.0', isStrongVerification: false },
])('how far a plot may lie: $limit km, province $province', async (scenario) => {
  const { limit, province, ...expected } = scenario;
  const { state } = await useSignedInGateway();
  Object.assign(state.regionLimit, { forceCheckFlag: '15,32', limitLength: limit });
  await Config.initConfig_gis();
  openMap({ ...proposal, province, offline: false });
  await vi.waitFor(() => expect(screens.top?.map).toMatchObject(expected));
  expect(screens.top?.map).toMatchObject({
    adminstration: '320832101201',
    loginComCode: '32083200',
    token: 'T1',
  });
  screens.pop();
});
