import { expect, test } from 'vitest';
import { type HttpRequest, sendRequest } from '@/platform/http';

test('a request whose time is up is told from a cancelled one', async () => {
  const request: HttpRequest = { url: '/', method: 'GET', headers: new Headers() };
  // Safari rejects with the same error for both.
  const transport: typeof fetch = (_, options) =>
    new Promise((_, reject) => {
      const end = () => reject(new DOMException('Fetch is aborted', 'AbortError'));
      options!.signal!.addEventListener('abort', end);
    });
  const late = sendRequest(request, AbortSignal.timeout(10), transport);
  await expect(late).rejects.toMatchObject({ reason: 'timeout' });

  const user = new AbortController();
  const cancelled = sendRequest(request, user.signal, transport);
  user.abort();
  await expect(cancelled).rejects.toMatchObject({ reason: 'cancelled' });
});
