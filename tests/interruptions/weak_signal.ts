// A sample gateway on a line that breaks when it is told to, and whose records the journey can read.
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { createGateway, createState, type State } from '../../gateway';
import { answer } from '../../server/gateway';
import { test as base, startServer } from '../journeys/application';

interface Break {
  /** Where the call goes that breaks off. */
  path: string;
  /** Whether the gateway gets it, and only its answer is lost. */
  arrives: boolean;
}

export interface WeakSignal {
  state: State;
  /** Breaks the next such call off, and resolves when that has happened. */
  breakNext: (broken: Break) => Promise<void>;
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
      breakNext: async () => {},
      reset() {
        this.state = { ...newState(), tokens: this.state.tokens };
      },
    });
  },
  gatewayUrl: async ({ signal }, use) => {
    let next: (Break & { happened: () => void }) | undefined;
    signal.breakNext = (broken) =>
      new Promise((happened) => {
        next = { ...broken, happened };
      });
    const server = createServer(async (request, response) => {
      const gateway = (call: Request) => createGateway(signal.state)(call);
      const [path = ''] = (request.url ?? '').split('?', 1);
      if (!next || path !== next.path) return void answer(gateway, request, response);
      const { arrives, happened } = next;
      next = undefined;
      const loseAnswer = async (call: Request) => {
        await gateway(call);
        response.destroy();
        return new Response();
      };
      if (arrives) await answer(loseAnswer, request, response);
      else response.destroy();
      happened();
    });
    server.listen(0);
    await new Promise((listening) => server.once('listening', listening));
    await use(`http://localhost:${(server.address() as AddressInfo).port}`);
    server.closeAllConnections();
    server.close();
  },
  baseURL: async ({ gatewayUrl, variables }, use) => {
    const server = await startServer({
      GATEWAY_URL: gatewayUrl,
      CONTENT_URL: gatewayUrl,
      GIS_URL: `${gatewayUrl}/gis-data`,
      GIS_TOKEN: 'token',
      AES_KEY: aesKey,
      ...variables,
    });
    await use(server.url);
    await server.stop();
  },
});
