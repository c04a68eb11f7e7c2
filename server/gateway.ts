// Answers what the page asks of its server besides files: the settings and the gateway's services.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { createGateway } from '../gateway';
import type { Deployment } from './deployment';
import { forward } from './forward';

const SERVICES = /^(\/uat|\/test)?(?:\/temp)?\/api\//;
/** The insurer's web pages. Those of a real gateway open at their own address. */
const SAMPLE_PAGES = /^(?:\/uat|\/test)?\/(?:app|cms)\//;

/** Whether a path goes up a folder, however it is written: that could lead out of the services. */
function climbs(path: string) {
  const plain = path.replace(/%(?:25)*2e/gi, '.').replace(/%(?:25)*(?:2f|5c)|\\/gi, '/');
  return /\/\.\.(?:[/;]|$)/.test(plain);
}

/** Takes the requests that are for the gateway, and leaves the others to `next`. */
export function gatewayHandler({ gateways, settings }: Deployment) {
  const sample = Object.values(gateways).some(Boolean) ? undefined : createGateway();

  return (request: IncomingMessage, response: ServerResponse, next: () => void) => {
    const url = request.url ?? '';
    const [path] = url.split('?', 1);
    if (path === '/settings.json') {
      response.writeHead(200, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' });
      response.end(JSON.stringify(settings));
      return;
    }

    const service = SERVICES.exec(path);
    const [, base = ''] = service ?? [];
    if (climbs(path)) next();
    else if (sample && (service || SAMPLE_PAGES.test(path))) answer(sample, request, response);
    else if (service && gateways[base]) {
      forward(request, response, gateways[base], url.slice(base.length));
    } else next();
  };
}

async function answer(
  sample: (request: Request) => Promise<Response>,
  request: IncomingMessage,
  response: ServerResponse,
) {
  try {
    const hasBody = !['GET', 'HEAD'].includes(request.method ?? '');
    const reply = await sample(
      new Request(`http://${request.headers.host}${request.url}`, {
        method: request.method,
        headers: request.headers as HeadersInit,
        ...(hasBody && { body: Readable.toWeb(request) as BodyInit, duplex: 'half' }),
      }),
    );
    response.statusCode = reply.status;
    response.setHeaders(reply.headers);
    response.end(Buffer.from(await reply.arrayBuffer()));
  } catch (error) {
    console.error(request.method, request.url, error);
    response.writeHead(500).end();
  }
}
