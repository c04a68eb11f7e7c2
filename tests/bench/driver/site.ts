// A server for the benchmark: it can be slow, and tells what the service worker asks for.
import { once } from 'node:events';
import { createServer, type RequestListener } from 'node:http';
import type { AddressInfo } from 'node:net';
import { readDeployment } from '../../../server/deployment';
import { fileHandler } from '../../../server/files';
import { gatewayHandler } from '../../../server/gateway';

export class Site {
  url = '';
  /** How long every answer is held back. */
  lateMs = 0;
  /** How many requests there were since the service worker was asked for; nearly all are its own. */
  workerRequests = 0;

  private readonly server;

  private constructor(answer: RequestListener) {
    const pages = fileHandler('dist/bench');
    this.server = createServer((request, response) => {
      const [, page] = /^\/bench(\/.+)/.exec(request.url ?? '') ?? [];
      if (page) return pages(Object.assign(request, { url: page }), response);
      if (this.workerRequests > 0 || request.url === '/sw.js') this.workerRequests++;
      if (this.lateMs === 0) return answer(request, response);
      // The page may have closed meanwhile.
      setTimeout(() => response.destroyed || answer(request, response), this.lateMs);
    });
  }

  /** The built application with a sample gateway of its own. */
  static application(): Promise<Site> {
    const gateway = gatewayHandler(readDeployment({}));
    const files = fileHandler('dist/client');
    return Site.open((request, response) =>
      gateway(request, response, () => files(request, response)),
    );
  }

  /** The pages that stand beside it, where it keeps nothing. */
  static bare(): Promise<Site> {
    return Site.open(() => {});
  }

  private static async open(answer: RequestListener): Promise<Site> {
    const site = new Site(answer);
    await once(site.server.listen(0), 'listening');
    site.url = `http://localhost:${(site.server.address() as AddressInfo).port}`;
    return site;
  }

  close(): void {
    this.server.closeAllConnections();
    this.server.close();
  }
}
