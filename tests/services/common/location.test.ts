import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { GetLocationReq } from '@/model/common/get_location_resp';
import { AmapLocation } from '@/services/common/amap_location';
import { type Fix, LocationManager } from '@/services/common/location_manager';
import { LocationService } from '@/services/common/location_service';
import { answerRequests, useSignedInGateway } from '../../support/gateway';
import { answerPermission, losePhone, movePhone } from '../../support/position';
import { recordToasts } from '../../support/toasts';

// A slow machine would hear of a position again before it has looked.
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
});

function recordFixes(): Fix[] {
  const fixes: Fix[] = [];
  LocationManager.listener = (fix) => fixes.push(fix);
  return fixes;
}

const noNetwork = () => {
  throw new TypeError('Failed to fetch');
};

/** Holds the gateway's answers back until the test gives the address of a location. */
function answerByHand(): Map<string, (formattedAddress: string) => void> {
  const waiting = new Map<string, (formattedAddress: string) => void>();
  answerRequests(async (request) => {
    const { location } = await request.json();
    return new Promise((resolve) => {
      waiting.set(location, (formattedAddress) =>
        resolve(Response.json({ rtnCode: '0000', formattedAddress })),
      );
    });
  });
  return waiting;
}

test('a position is told at once, and again with the address of the place', async () => {
  await answerPermission('granted');
  await movePhone(33.5123456, 119.1);
  const { requests } = await useSignedInGateway();
  const fixes = recordFixes();
  await LocationManager.startLocation();
  await LocationManager.startLocation();
  await vi.waitFor(() => expect(fixes).toHaveLength(2));
  const position = { latitude: '33.5123456', longitude: '119.1' };
  expect(fixes[0]).toMatchObject({ ...position, address: '' });
  expect(fixes[1]).toEqual({
    ...position,
    adCode: '320832',
    province: '江苏省',
    city: '淮安市',
    district: '泽安县',
    street: '稻香镇',
    address: '江苏省淮安市泽安县稻香镇新圩村',
  });
  expect(LocationManager.latestFix?.toJson()).toEqual({ ...fixes[1], street: '' });

  // Some steps farther the address still holds.
  await movePhone(33.5124, 119.1);
  await vi.waitFor(() => expect(fixes.at(-1)).toEqual({ ...fixes[1], latitude: '33.5124' }));
  expect(requests).toHaveLength(1);

  LocationManager.stopLocation();
  expect(LocationManager.latestFix).toBeNull();
  const count = fixes.length;
  await movePhone(33.7, 119.1);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(fixes).toHaveLength(count);
});

test('a late address of an earlier place does not replace that of the present one', async () => {
  await answerPermission('granted');
  await movePhone(33.6, 119.2);
  const answers = answerByHand();
  const fixes = recordFixes();
  await LocationManager.startLocation();
  await vi.waitFor(() => expect(answers.has('119.2,33.6')).toBe(true));
  await movePhone(33.61, 119.2);
  await vi.waitFor(() => expect(answers.has('119.2,33.61')).toBe(true));

  answers.get('119.2,33.61')!('河口村');
  await vi.waitFor(() => expect(fixes.at(-1)?.address).toBe('河口村'));
  const count = fixes.length;
  answers.get('119.2,33.6')!('大塘村');
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(fixes).toHaveLength(count);
  expect(LocationManager.latestFix).toMatchObject({ latitude: '33.61', address: '河口村' });
});

test('a phone that is lost has no place any more', async () => {
  await answerPermission('granted');
  await movePhone(33.5, 119.1);
  const toasts = recordToasts();
  answerRequests(noNetwork);
  const fixes = recordFixes();
  await LocationManager.startLocation();
  await vi.waitFor(() => expect(LocationManager.latestFix?.latitude).toBe('33.5'));
  await losePhone();
  await vi.waitFor(() => {
    vi.advanceTimersByTime(3000);
    expect(fixes.at(-1)).toEqual({});
  });
  expect(LocationManager.latestFix).toBeNull();
  // Nobody waited for the address.
  expect(toasts).toEqual([]);
});

test('without permission nothing starts, and the user is told why', async () => {
  await answerPermission('denied');
  const toasts = recordToasts();
  const fixes = recordFixes();
  await LocationManager.startLocation();
  await vi.waitFor(() => expect(toasts).toEqual(['需要定位权限!']));
  expect(await new AmapLocation().getLoction()).toBeNull();
  expect(fixes).toEqual([]);
});

test('a screen that closes before the location has started leaves none running', async () => {
  await answerPermission('granted');
  await movePhone(33.5, 119.1);
  const fixes = recordFixes();
  const start = LocationManager.startLocation();
  LocationManager.stopLocation();
  await start;
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(fixes).toEqual([]);
});

test('a single position comes without an address', async () => {
  await answerPermission('granted');
  await movePhone(33.5, 119.1);
  const place = await new AmapLocation().getLoction();
  expect(place).toMatchObject({ latitude: '33.5', longitude: '119.1', address: '' });
});

test('an address is asked for once in five minutes', async () => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10), toFake: ['Date'] });
  const { requests } = await useSignedInGateway();
  const ask = () =>
    LocationService.getLocationService(GetLocationReq.with({ location: '119.1,33.5' }));
  const answers = [...(await Promise.all([ask(), ask()])), await ask()];
  for (const answer of answers) expect(answer).toMatchObject({ district: '泽安县' });
  expect(requests).toHaveLength(1);
  expect(await requests[0]?.json()).toEqual({ location: '119.1,33.5' });

  vi.setSystemTime(new Date(2026, 4, 17, 10, 5, 1));
  await ask();
  expect(requests).toHaveLength(2);
});

test('a refusal is told and not kept', async () => {
  const toasts = recordToasts();
  const ask = () => LocationService.getLocationService(GetLocationReq.with({ location: '1,2' }));
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '配额已用完' }));
  expect(await ask()).toBeNull();
  await vi.waitFor(() => expect(toasts).toEqual(['服务异常!']));
  answerRequests(() => Response.json({ formattedAddress: '新圩村' }));
  expect(await ask()).toMatchObject({ formattedAddress: '新圩村' });
  answerRequests(noNetwork);
  expect(await ask()).toMatchObject({ formattedAddress: '新圩村' });
  await CacheManager.openCache().clear();
  await expect(ask()).rejects.toThrow('Failed to fetch');
});
