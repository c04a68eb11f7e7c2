import { beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { HttpError } from '@/platform/http';
import { settings } from '@/platform/settings';
import { restarted } from '../support/restart';

let capture: typeof import('@/utils/handle_exception');
let beacon: MockInstance<Navigator['sendBeacon']>;
/** Message and detail of each report that has left the phone. */
const sent = () =>
  beacon.mock.calls.map(([, report]) => {
    const { message, detail } = JSON.parse(String(report));
    return [message, detail];
  });
const stack = 'Error: boom\n  at a\n  at b';

beforeEach(async () => {
  settings.crashUrl = 'https://crashes.example/';
  beacon = vi.spyOn(navigator, 'sendBeacon').mockReturnValue(true);
  capture = await restarted('utils/handle_exception.ts');
});

test('a report says what happened and whether somebody is signed in, never the token', () => {
  capture.setReporterReady();
  const lines = Array.from({ length: 25 }, (_, line) => `line ${line}`);
  capture.handleException('boom', lines.join('\n'));
  capture.handleException('boom', 'one line');
  capture.handleException(null);
  capture.setBuglyWithUserToken('secret');
  capture.handleException('signed in', stack);
  expect(sent()).toEqual([
    [lines.slice(0, 10).join('\n'), '未登录，无token\nboom'],
    ['unknown line', '未登录，无token\nboom'],
    ['unknown line', '未登录，无token\nunknown error'],
    [stack, '已登录\nsigned in'],
  ]);
});

test('reports wait for the reporter, and each is sent once', () => {
  capture.handleException('boom', stack);
  capture.handleException('boom', stack);
  expect(sent()).toHaveLength(0);
  capture.setReporterReady();
  capture.handleException('boom', stack);
  expect(sent()).toHaveLength(1);
  const request = { url: '/', method: 'GET', headers: new Headers() } as const;
  capture.handleException(new HttpError('connection', 'offline', request));
  expect(sent()).toHaveLength(1);
});

test('a flood of errors keeps the newest reports', () => {
  for (let count = 0; count <= 501; count++) capture.handleException(`error ${count}`, stack);
  capture.setReporterReady();
  capture.handleException('last', stack);
  expect(sent()).toHaveLength(303);
  expect(sent()[0]?.[1]).toContain('error 200');
});
