import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { RouterUtil } from '@/controller/router/router_util';
import { CommonEventPageState } from '@/pages/common/common_event_page_state';
import { showUpgrade } from '@/pages/common/upgrade_dialog';
import { activateNewerBuild, newerBuildWaits } from '@/platform/app_update';
import { answerRequests, useSampleGateway } from '../support/gateway';
import { newRoute } from '../support/screens';
import { recordToasts } from '../support/toasts';

vi.mock('@/platform/app_update', () => ({ activateNewerBuild: vi.fn(), newerBuildWaits: vi.fn() }));
vi.mock('@/pages/common/upgrade_dialog', () => ({ showUpgrade: vi.fn() }));

const isNewest = '当前已是最新版本';

const none = { latest: '1.0.0', force: '' };
const optional = { latest: '1.2.0', force: '1.0.0' };
const forced = { latest: '1.2.0', force: '1.1.0' };

function publish(configuration: Record<string, string>, { latest, force }: typeof none) {
  Object.assign(configuration, {
    NEW_LATEST_URL_ANDROID: '/',
    NEW_LATEST_VERSION_ANDROID: latest,
    FORCE_UPDATE_VERSION_ANDROID: force,
    UPDATE_CONTENT_ANDROID: '更快,更稳',
  });
}

test.each([
  { name: 'nothing newer', versions: none, offers: [] },
  {
    name: 'nothing newer, asked by the user',
    versions: none,
    check: true,
    toast: isNewest,
    offers: [],
  },
  { name: 'a newer version', versions: optional, offers: [false] },
  { name: 'a newer version, offered today', versions: optional, offeredHoursAgo: 10, offers: [] },
  { name: 'no version is forced', versions: { latest: '1.2.0', force: '' }, offers: [false] },
  { name: 'offered yesterday', versions: optional, offeredHoursAgo: 25, offers: [false] },
  {
    name: 'offered by a clock that ran ahead',
    versions: optional,
    offeredHoursAgo: -25,
    offers: [false],
  },
  {
    name: 'offered today, asked by the user',
    versions: optional,
    offeredHoursAgo: 10,
    check: true,
    offers: [false],
  },
  { name: 'a forced version', versions: forced, offeredHoursAgo: 1, offers: [true] },
  { name: 'force above the newest', versions: { latest: '1.2.0', force: '2.0' }, offers: [false] },
  {
    name: 'no such build here yet',
    versions: forced,
    waits: false,
    check: true,
    toast: isNewest,
    offers: [],
  },
  {
    name: 'a build that broke off on its way',
    versions: optional,
    waits: null,
    check: true,
    toast: '新版本下载失败，请重试',
    offers: [],
  },
])('$name', async ({ versions, offeredHoursAgo, check = false, waits = true, toast, offers }) => {
  const toasts = recordToasts();
  vi.mocked(newerBuildWaits).mockResolvedValue(waits);
  vi.mocked(showUpgrade).mockResolvedValue(true);
  publish(useSampleGateway().state.configuration, versions);
  if (offeredHoursAgo) {
    const time = new Date(Date.now() - offeredHoursAgo * 3_600_000).toISOString();
    await CacheManager.openCache().save('t_base_config-updateTime', time);
  }
  await CommonEventPageState.checkForUpdates({ check, showToast: check });
  expect(vi.mocked(showUpgrade).mock.calls).toEqual(
    offers.map((force) => [['更快', '更稳'], force]),
  );
  expect(activateNewerBuild).toHaveBeenCalledTimes(offers.length);
  expect(toasts).toEqual(toast ? [toast] : []);
});

test.each([
  { name: 'no version is named', configuration: {}, toasts: [isNewest] },
  {
    name: 'a version has no address',
    configuration: { NEW_LATEST_VERSION_ANDROID: '1.2.0' },
    toasts: [],
  },
  { name: 'the server refuses to say', configuration: null, toasts: ['服务异常!'] },
])('who asks for updates when $name', async ({ configuration, toasts }) => {
  // What an earlier answer said doesn't stand in for a missing one.
  publish(useSampleGateway().state.configuration, none);
  await CommonEventPageState.checkForUpdates();
  const shown = recordToasts();
  const configList = Object.entries(configuration ?? {}).map(([configCode, configValue]) => ({
    configCode,
    configValue,
  }));
  const other = { configCode: 'PASSWORD_FLAG', configValue: '1' };
  answerRequests(() =>
    Response.json(
      configuration ? { rtnCode: '0000', configList: [other, ...configList] } : { rtnCode: '9999' },
    ),
  );
  await CommonEventPageState.checkForUpdates({ check: true, showToast: true });
  expect(shown).toEqual(toasts);
  expect(showUpgrade).not.toHaveBeenCalled();
});

test('an offer does not cover a form that was opened meanwhile', async () => {
  publish(useSampleGateway().state.configuration, forced);
  vi.mocked(newerBuildWaits).mockImplementation(async () => {
    RouterUtil.push(newRoute());
    return true;
  });
  await CommonEventPageState.checkForUpdates();
  expect(showUpgrade).not.toHaveBeenCalled();
});

test('a user who comes back to a forced offer finds it once', async () => {
  vi.mocked(newerBuildWaits).mockResolvedValue(true);
  let refuse = (_accepted: boolean) => {};
  vi.mocked(showUpgrade).mockReturnValue(
    new Promise((answer) => {
      refuse = answer;
    }),
  );
  publish(useSampleGateway().state.configuration, forced);
  const checks = [1, 2, 3].map(() => CommonEventPageState.checkForUpdates());
  await vi.waitFor(() => expect(newerBuildWaits).toHaveBeenCalledTimes(3));
  refuse(false);
  await Promise.all(checks);
  expect(showUpgrade).toHaveBeenCalledTimes(1);
  await CommonEventPageState.checkForUpdates();
  expect(showUpgrade).toHaveBeenCalledTimes(2);
});
