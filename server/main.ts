// Serves the built application, and the gateway at the same address.
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { fileURLToPath } from 'node:url';
import { readDeployment } from './deployment';
import { fileHandler } from './files';
import { gatewayHandler } from './gateway';

try {
  const deployment = readDeployment();
  const gateway = gatewayHandler(deployment);
  const files = fileHandler(fileURLToPath(new URL('../client', import.meta.url)));

  const server = createServer((request, response) => {
    gateway(request, response, () => files(request, response));
  });
  server.on('error', (error: NodeJS.ErrnoException) => {
    // Once it listens, an error concerns one connection.
    if (server.listening) console.error(error.message);
    else if (error.code !== 'EADDRINUSE') stop(error.message);
    else stop(`Port ${deployment.port} is in use: end what uses it, or set PORT to another one.`);
  });
  server.listen(deployment.port, () => {
    console.log(`禾穗通: http://localhost:${(server.address() as AddressInfo).port}`);
  });
} catch (error) {
  stop((error as Error).message);
}

function stop(reason: string) {
  console.error(reason);
  process.exit(1);
}
