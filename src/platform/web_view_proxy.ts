// The web server of the offline map: /gis/ on the application's own address.
//
// The service worker answers there from the documents directory while this page holds the lock of
// that name. The worker may end at any time and remembers nothing; the lock ends with the page.
import { startServiceWorker } from './app_update';

const lock = '/gis/';

export class WebViewProxy {
  readonly address = location.origin + lock;
  private stop?: () => void;

  /** Ends when the server answers; fails when it was started before or there is no worker. */
  async start(): Promise<void> {
    if (this.stop) throw new Error(`The server is already started at ${this.address}`);
    const stopped = new Promise<void>((resolve) => {
      this.stop = resolve;
    });
    try {
      await untilWorkerAnswers();
    } catch (error) {
      this.stop = undefined;
      throw error;
    }
    await new Promise<void>((started) => {
      navigator.locks.request(lock, () => {
        started();
        return stopped;
      });
    });
  }

  /** Ends when the server has stopped. */
  async close(): Promise<void> {
    if (!this.stop) return;
    this.stop();
    this.stop = undefined;
    await navigator.locks.request(lock, () => {});
  }
}

export const localhostServer = new WebViewProxy();

async function untilWorkerAnswers(): Promise<void> {
  await startServiceWorker();
  const registration = await navigator.serviceWorker.getRegistration();
  const worker = registration?.active ?? registration?.waiting ?? registration?.installing;
  while (worker?.state !== 'activated') {
    if (!worker || worker.state === 'redundant') throw new Error('There is no service worker');
    await new Promise((changed) => {
      worker.addEventListener('statechange', changed, { once: true });
    });
  }
}
