// Lets the workers of a test ask the same gateway as its page.
import { netUtils } from '@/services/api/net_utils';

/** What a worker's `fetch` sends: the answer, or why there is none, comes back through `port`. */
export interface RelayedRequest {
  url: string;
  headers: [string, string][];
  port: MessagePort;
}

export type RelayedAnswer =
  { body: ReadableStream | null; status: number; headers: [string, string][] } | { error: string };

const relay = new URL('./worker_fetch.ts', import.meta.url).href;

globalThis.Worker = class extends Worker {
  constructor(script: string | URL, options?: WorkerOptions) {
    // Modules run in the order in which they are imported.
    const modules = [relay, String(script)].map((url) => `import ${JSON.stringify(url)};`);
    super(URL.createObjectURL(new Blob(modules, { type: 'text/javascript' })), options);
    this.addEventListener('message', (event: MessageEvent<{ relayed?: RelayedRequest }>) => {
      const { relayed } = event.data ?? {};
      if (!relayed) return;
      event.stopImmediatePropagation();
      answer(relayed);
    });
  }
};

async function answer({ url, headers, port }: RelayedRequest): Promise<void> {
  const stopping = new AbortController();
  port.onmessage = () => stopping.abort();
  const send = (message: RelayedAnswer, transfer: Transferable[] = []) =>
    port.postMessage(message, transfer);
  try {
    const response = await netUtils.fetch(url, { headers });
    const { signal } = stopping;
    const body = response.body?.pipeThrough(new TransformStream(), { signal }) ?? null;
    send({ body, status: response.status, headers: [...response.headers] }, body ? [body] : []);
  } catch (error) {
    send({ error: String(error) });
  }
}
