import { expect, onTestFinished, test, vi } from 'vitest';
import { Connectivity, watchNetwork } from '@/platform/network';

test('a network that no event tells of is found again', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const request = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  const seen: Connectivity[] = [];
  const stop = watchNetwork((network) => seen.push(network));
  onTestFinished(stop);
  await vi.waitFor(() => expect(seen).toEqual([Connectivity.none]));
  request.mockRestore();
  const patience = { timeout: 60_000, interval: 1000 };
  await vi.waitFor(() => expect(seen.at(-1)).not.toBe(Connectivity.none), patience);
});
