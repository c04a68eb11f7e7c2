import { beforeEach, expect, test, vi } from 'vitest';
import { isLoading } from '@/controller/event/loading_event';
import { navigator } from '@/controller/router/navigator';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { WebViewPage } from '@/pages/common/webview_page';
import { WorkbenchPageState } from '@/pages/workBench/workbench_page_state';
import { LocationManager } from '@/services/common/location_manager';
import { answerPermission, losePhone, movePhone } from '../../support/position';
import { newRoute, resetScreens } from '../../support/screens';
import { recordToasts } from '../../support/toasts';

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), { usercode: 'u1' }));
  resetScreens();
});

function openTool(): void {
  const { tools } = new WorkbenchPageState(newRoute());
  tools.find(({ title }) => title === '测亩仪')!.open();
}

/** What the page that opens is told of the position. */
async function measuredPlace(): Promise<Record<string, string>> {
  await vi.waitFor(() => expect(navigator.top?.view).toBe(WebViewPage));
  const { title, url } = navigator.top!.map as { title: string; url: string };
  expect(title).toBe('测亩仪');
  expect(isLoading()).toBe(false);
  return Object.fromEntries(new URLSearchParams(url.split('?')[1]));
}

test('acres are measured where the user stands, and two quick taps open one page', async () => {
  await answerPermission('granted');
  await movePhone(33.5, 119.1);
  openTool();
  openTool();
  expect(await measuredPlace()).toEqual({ APP: '1', latitude: '33.5', longitude: '119.1' });
  expect(navigator.open).toHaveLength(2);
});

test('a position that is known already spares the search', async () => {
  await answerPermission('granted');
  await movePhone(33.5, 119.1);
  await LocationManager.startLocation();
  await vi.waitFor(() => expect(LocationManager.latestFix).not.toBeNull());
  await losePhone();
  openTool();
  expect(await measuredPlace()).toMatchObject({ latitude: '33.5', longitude: '119.1' });
});

test('without a position the page opens after eight seconds, without permission not at all', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  await answerPermission('granted');
  await losePhone();
  openTool();
  await vi.waitFor(() => expect(isLoading()).toBe(true));
  await vi.advanceTimersByTimeAsync(7000);
  expect(navigator.top?.name).toBe('/');
  await vi.advanceTimersByTimeAsync(2000);
  vi.useRealTimers();
  expect(await measuredPlace()).toEqual({ APP: '1', latitude: '', longitude: '' });

  navigator.pop();
  await answerPermission('denied');
  const toasts = recordToasts();
  openTool();
  await vi.waitFor(() => expect(toasts).toEqual(['需要定位权限!']));
  expect(navigator.top?.name).toBe('/');
});
