import { onTestFinished } from 'vitest';
import { browser } from './fingers';

/** Gives the function that leaves the phone room for so many bytes more; without a number it has room again. */
export async function useLimitedStorage() {
  const { usage } = await navigator.storage.estimate();
  const limitStorage = (more?: number) =>
    browser.send('Storage.overrideQuotaForOrigin', {
      origin: location.origin,
      quotaSize: more === undefined ? undefined : Math.max(1, usage! + more),
    });
  onTestFinished(() => limitStorage());
  return limitStorage;
}
