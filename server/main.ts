// Serves the built application, and the gateway on the same address.
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { readDeployment } from './deployment';
import { fileHandler } from './files';
import { gatewayHandler } from './gateway';

function stop(reason: string): never {
  console.error(reason);
  process.exit(1);
}

function start() {
  const deployment = readDeployment();
  const files = fileHandler(fileURLToPath(new URL('../client', import.meta.url)));
  const gateway = gatewayHandler(deployment);
  const server = createServer((request, response) => {
    gateway(request, response, () => files(request, response));
  });
  server.on('error', (error: NodeJS.ErrnoException) => {
    stop(
      error.code === 'EADDRINUSE'
        ? `Port ${deployment.port} is in use: stop what uses it, or set PORT.`
        : error.message,
    );
  });
  server.listen(deployment.port, () => {
    console.log(`禾穗通: http://localhost:${(server.address() as AddressInfo).port}`);
  });
}

try {
  start();
} catch (error) {
  stop((error as Error).message);
}
