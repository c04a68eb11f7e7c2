import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { eventBus, LoadingEvent } from '@/controller/event/event_declaration';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { sendAdjustment } from '@/pages/workBench/claimTasks/adjustment/send_adjustment';
import { Api } from '@/services/api/api';
import { config } from '@/services/api/env';
import { inBackground, netUtils } from '@/services/api/net_utils';
import { answerRequests } from '../support/gateway';
import { recordToasts } from '../support/toasts';

const page = async () => ({ default: () => null });
const json = (body: unknown, status = 200) => Response.json(body, { status });

beforeEach(async () => {
  await AuthService.setToken('T1');
  RouterUtil.intitRoutes(
    ['/', '/userLogin/'].map((path) => ({
      path,
      page,
      parameter: 'none' as const,
      needLogin: false,
      wrapInParent: true,
    })),
  );
  RouterUtil.navigateTo('/', { clearStack: true });
  await vi.waitFor(() => expect(navigator.open.map(({ name }) => name)).toEqual(['/']));
});

afterEach(() => {
  config.envStatus = 2;
});

test('requests are signed for the gateway only', async () => {
  const seen: [string, string | null][] = [];
  answerRequests((request) => {
    seen.push([new URL(request.url).pathname, request.headers.get('Authorization')]);
    expect(request.headers.get('channelCode')).toBe('DP_KWT');
    expect(request.headers.get('accept-language')).toBe('zh-cn');
    return json({});
  });
  await netUtils.post(Api.CONFIG_LIST, {});
  await netUtils.post(Api.CONFIG_LIST, {}, { headers: { Authorization: 'own' } });
  await netUtils.postParam(Api.QUERY_RENEWAL_INSURANCE, { policyno: '2' });
  await netUtils.get('https://gis.example/api/towns');
  await netUtils.postParam(`${Api.TEST_OPEN_URL}/api/../gis/towns`, {});
  await AuthService.setToken(null);
  await netUtils.get(Api.GET_ADMINISTRATIONS, { code: 1 });
  expect(seen.map(([, token]) => token)).toEqual(['T1', 'own', 'T1', null, null, '']);
});

test('each failure has its message', async () => {
  const toasts = recordToasts();
  const cases: [() => Response, string?][] = [
    [() => json({}, 500), '服务器异常 500'],
    [() => json({ message: '无权限' }, 404), '网络错误，请稍候再试(404)'],
    [
      () => {
        throw new TypeError('Failed to fetch');
      },
      '网络错误，请稍候再试(ERROR)',
    ],
    [() => new Response('<title>WLAN</title>'), '网络错误，请稍候再试(ERROR)'],
    [() => json(null)],
    [() => new Response('')],
  ];
  for (const [answer, message] of cases) {
    answerRequests(answer);
    await expect(netUtils.get(Api.GET_ADMINISTRATIONS)).rejects.toThrow();
    await vi.waitFor(() => expect(toasts.splice(0)).toEqual(message ? [message] : []));
  }
  answerRequests(() => json({}, 500));
  expect(await netUtils.postParam(Api.QUERY_RENEWAL_INSURANCE, {})).toBeNull();
  expect(toasts).toEqual([]);
});

test.each([
  [
    '[6228480402564890018, -12, 0.1234567890123456]',
    ['6228480402564890018', -12, 0.1234567890123456],
  ],
  [
    '{"a,1234567890123456789": "\\",1234567890123456789"}',
    { 'a,1234567890123456789': '",1234567890123456789' },
  ],
])('of %s no digit is lost', async (written, meant) => {
  answerRequests(() => new Response(`{"value": ${written}}`));
  expect((await netUtils.get(Api.GET_ADMINISTRATIONS)).value).toEqual(meant);
});

test('a long number comes whole beside a large photo', async () => {
  const photo = 'A'.repeat(2 ** 24);
  answerRequests(() => new Response(`{"id": 6228480402564890018, "photo": "${photo}"}`));
  const answer = await netUtils.get(Api.GET_ADMINISTRATIONS);
  expect(answer.id).toBe('6228480402564890018');
  expect(answer.photo).toHaveLength(photo.length);
});

test.each([
  ['an answer that was cut off', () => new Response('{"rtnCode": "0000", "data'), /未收到结果/],
  ['a proxy without an answer', () => new Response('<h1>502</h1>', { status: 502 }), /未收到结果/],
  ['the page of a wireless network', () => new Response('<title>WLAN</title>'), /未收到结果/],
  ['a proxy that takes no such photo', () => new Response('', { status: 413 }), /网络错误.*413/],
])('%s tells whether a change may have been made', async (_, answer, message) => {
  const toasts = recordToasts();
  answerRequests(answer);
  await expect(netUtils.post(Api.FILE_SAVE, {})).rejects.toThrow();
  await vi.waitFor(() => expect(toasts).toEqual([expect.stringMatching(message)]));
});

test('the gateway ends a session once, and keeps what belongs to the phone', async () => {
  const toasts = recordToasts();
  await CacheManager.openOffline().save('kept', 1);
  await CacheManager.openCache().save('cached', 1);
  const signInIsOpen = () =>
    expect(navigator.open.map(({ name }) => name)).toEqual(['/userLogin/']);
  let calls = 0;
  answerRequests(async () => {
    // The last call is under way for longer than the session.
    if (++calls === 4) await vi.waitFor(signInIsOpen);
    return json({}, 401);
  });
  await Promise.allSettled([1, 2, 3, 4].map(() => netUtils.post(Api.FIND_MENU, {})));
  expect(toasts).toEqual(['用户账号已失效,请重新登录']);
  expect(await AuthService.getToken()).toBe('');
  expect(await CacheManager.openOffline().get('kept')).toBe(1);
  expect(await CacheManager.openCache().get('cached')).toBeNull();
});

test('a refusal that is not about the current session only gives a message', async () => {
  const toasts = recordToasts();
  answerRequests(() => json({}, 401));
  await netUtils.get('https://gis.example/towns').catch(() => {});
  await netUtils.post(Api.LOGIN, {}, { headers: { Authorization: 'T0' } }).catch(() => {});
  await vi.waitFor(() => expect(toasts).toHaveLength(2));
  expect(await AuthService.getToken()).toBe('T1');
  await AuthService.setToken(null);
  await netUtils.post(Api.CONFIG_LIST, {}, inBackground).catch(() => {});
  await netUtils.post(Api.LOGIN, {}).catch(() => {});
  await vi.waitFor(() => expect(toasts).toHaveLength(3));
  expect(new Set(toasts)).toEqual(new Set(['网络错误，请稍候再试(401)']));
  expect(navigator.open.map(({ name }) => name)).toEqual(['/']);
});

test('nobody goes on with what an earlier user has begun to save', async () => {
  const toasts = recordToasts();
  const tokens: (string | null)[] = [];
  answerRequests(async ({ headers }) => {
    tokens.push(headers.get('Authorization'));
    await AuthService.loginOut();
    await AuthService.setToken('T2');
    return json({ rtnCode: '0000' });
  });
  const adjustment = SaveAdjustmentReqDto.with({ paymententrymethod: '2', payments: [] });
  await expect(sendAdjustment(adjustment, new SaveAdjustmentReqDto())).rejects.toThrow();
  expect([tokens, toasts]).toEqual([['T1'], []]);
});

test('calls that overlap share one loading overlay', async () => {
  const events: boolean[] = [];
  const cancel = eventBus.on(LoadingEvent, ({ show }) => events.push(show));
  answerRequests(() => json({}));
  await Promise.all([netUtils.post(Api.LOGIN, {}), netUtils.post(Api.LOGIN, {})]);
  await netUtils.post(Api.LOGIN, {}, { showLoading: false });
  await vi.waitFor(() => expect(events.at(-1)).toBe(false));
  expect(events.slice(0, 2)).toEqual([true, true]);
  cancel();
});

test('outside production a request is logged as a command without secrets and personal numbers', async () => {
  config.envStatus = 1;
  const hidden = Object.fromEntries(
    (
      'password token captchaVal identifynumber idCardNumber linkPhoneNum contactWay mobile ' +
      'bankCard accountcode'
    )
      .split(' ')
      .map((key) => [key, 'secret']),
  );
  const logged = vi.spyOn(console, 'debug').mockImplementation(() => {});
  answerRequests(() => json({ rtnCode: '0000', data: [hidden] }));
  const url = `${Api.LOGIN}?${new URLSearchParams(hidden)}&type=1`;
  await netUtils.post(url, { name: "o'neill", identifytype: '01', ...hidden });
  const text = logged.mock.calls.flat().join('\n');
  expect(text).toContain(`--data '{"name":"o'\\''neill","identifytype":"01"}'`);
  expect(text).toContain('返回参数: {"rtnCode":"0000","data":[{}]}');
  expect(text).toContain('type=1');
  expect(text).not.toMatch(/secret|T1/);
});
