// Lets the development server answer settings and gateway paths like the real one.
import type { Plugin } from 'vite';
import { readDeployment } from './deployment.ts';
import type * as Gateway from './gateway';

export function gatewayInDevelopment(): Plugin {
  return {
    name: 'gateway-in-development',
    apply: 'serve',
    configureServer(server) {
      const deployment = readDeployment();
      let loaded: typeof Gateway | undefined;
      let answer: ReturnType<typeof Gateway.gatewayHandler>;
      server.middlewares.use(async (request, response, next) => {
        try {
          // Loaded through Vite: a change in the sample gateway shows at the next request.
          const current = (await server.ssrLoadModule('/server/gateway.ts')) as typeof Gateway;
          if (current !== loaded) answer = current.gatewayHandler(deployment);
          loaded = current;
          answer(request, response, next);
        } catch (error) {
          next(error);
        }
      });
    },
  };
}
