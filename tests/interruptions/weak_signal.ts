// A sample gateway whose records the journey can read, with lines that break when they are told to: the phone's
// to our server, and our server's to the gateway.
import { once } from 'node:events';
import { createServer, type RequestListener, request as send } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createGateway, createState, type State } from '../../gateway';
import { answer } from '../../server/answers';
import { askSample } from '../../server/gateway';
import { test as base, startServer } from '../journeys/application';

async function serve(listener: RequestListener, use: (url: string) => Promise<void>) {
  const server = createServer(listener);
  // Longer than a journey rests: only on a connection that it has used does a browser repeat a request.
  server.keepAliveTimeout = 60_000;
  await once(server.listen(0), 'listening');
  await use(`http://localhost:${(server.address() as AddressInfo).port}`);
  server.closeAllConnections();
  server.close();
}

interface Break {
  /** Where the call goes that breaks off. */
  path: string;
  /** Whether it arrives, and only its answer is lost. */
  arrives: boolean;
}

class Line {
  private next?: Break & { happened: () => void };

  /** Breaks the next such call off, and resolves when that has happened. */
  breakNext(broken: Break): Promise<void> {
    return new Promise((happened) => {
      this.next = { ...broken, happened };
    });
  }

  to =
    (url: string): RequestListener =>
    (request, response) => {
      const isBroken = request.url?.split('?', 1)[0] === this.next?.path;
      const broken = isBroken ? this.next : undefined;
      if (isBroken) this.next = undefined;
      const breakOff = () => {
        response.destroy();
        broken?.happened();
      };
      if (broken?.arrives === false) return breakOff();
      const { method, headers } = request;
      const call = send(url + request.url, { method, headers, agent: false }, (reply) => {
        if (broken) return breakOff();
        response.writeHead(reply.statusCode!, reply.headers);
        reply.pipe(response);
      });
      request.pipe(call.on('error', () => response.destroy()));
    };
}

export interface WeakSignal {
  state: State;
  phone: Line;
  gateway: Line;
  /** Starts over with the sample data; who is signed in stays so. */
  reset: () => void;
}

const aesKey = 'key-of-a-journey';
const newState = () => ({ ...createState(), aesKey });

export const test = base.extend<{ signal: WeakSignal; gatewayUrl: string }>({
  // biome-ignore lint/correctness/noEmptyPattern: the runner reads from it what a fixture needs
  signal: async ({}, use) => {
    // The gateway's clock is that of the phones.
    process.env.TZ = 'Asia/Shanghai';
    await use({
      state: newState(),
      phone: new Line(),
      gateway: new Line(),
      reset() {
        this.state = { ...newState(), tokens: this.state.tokens };
      },
    });
  },
  gatewayUrl: async ({ signal }, use) => {
    const gateway = (call: Request) => createGateway(signal.state)(call);
    await serve(
      (request, response) => answer(request, response, (body) => askSample(gateway, request, body)),
      (url) => serve(signal.gateway.to(url), use),
    );
  },
  baseURL: async ({ signal, gatewayUrl, variables }, use) => {
    const server = await startServer({
      GATEWAY_URL: gatewayUrl,
      CONTENT_URL: gatewayUrl,
      GIS_URL: `${gatewayUrl}/gis-data`,
      GIS_TOKEN: 'token',
      AES_KEY: aesKey,
      ...variables,
    });
    await serve(signal.phone.to(server.url), use);
    await server.stop();
  },
});
