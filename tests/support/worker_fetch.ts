// Runs in a worker before its own code: its requests go to the page.
import type { RelayedAnswer, RelayedRequest } from './worker_requests';

self.fetch = (input, init = {}) => {
  const { port1, port2 } = new MessageChannel();
  const headers = [...new Headers(init.headers)] as [string, string][];
  const relayed: RelayedRequest = { url: String(input), headers, port: port2 };
  postMessage({ relayed }, { transfer: [port2] });
  init.signal?.addEventListener('abort', () => port1.postMessage('stop'));
  return new Promise((resolve, reject) => {
    port1.onmessage = ({ data }: MessageEvent<RelayedAnswer>) => {
      if ('error' in data) reject(new TypeError(data.error));
      else resolve(new Response(data.body, data));
    };
  });
};
