// Answers what the page asks of its server besides files: the settings and the gateway's services.
import type { IncomingMessage, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import type { ReadableStream } from 'node:stream/web';
import { createGateway, createState } from '../gateway';
import { type Answer, answer } from './answers';
import type { Deployment } from './deployment';
import { forward } from './forward';

const services = /^(\/uat|\/test)?(?:\/temp)?\/api\//;
/** The insurer's web pages. Those of a real gateway open at their own address. */
const samplePages = /^(?:\/uat|\/test)?\/(?:app|cms)\//;

/** The map-data service, which has a host of its own. */
const maps = /^\/gis-data(\/jssc_data\/.+)/;
/** The one of its lists that asks for the access token. */
const towns = '/get-county-cascading-menu/';

/** Whether a path goes up a folder, however it is written: that could lead out of the services. */
function climbs(path: string) {
  const plain = path.replace(/%(?:25)*2e/gi, '.').replace(/%(?:25)*(?:2f|5c)|\\/gi, '/');
  return /\/\.\.(?:[/;]|$)/.test(plain);
}

/** Takes the requests that are for the gateway, and leaves the others to `next`. */
export function gatewayHandler({ gateways, gis, settings }: Deployment) {
  const { aesKey } = settings;
  const sample = Object.values(gateways).some(Boolean)
    ? undefined
    : createGateway({ ...createState(), aesKey });

  return (request: IncomingMessage, response: ServerResponse, next: () => void) => {
    const url = request.url ?? '';
    const [path] = url.split('?', 1);
    if (path === '/settings.json') {
      response.writeHead(200, { 'Content-Type': 'application/json', 'Cache-Control': 'no-store' });
      response.end(JSON.stringify(settings));
      return;
    }

    const service = services.exec(path);
    const [, base = ''] = service ?? [];
    const [, map] = maps.exec(path) ?? [];
    if (climbs(path)) next();
    else if (map && gis.url) {
      const query = map.includes(towns) ? `?token=${encodeURIComponent(gis.token)}` : '';
      // It belongs to somebody else, who learns nothing of the sign-in.
      const withheld = ['authorization', 'cookie'];
      answer(request, response, (body, signal) =>
        forward(request, body, signal, gis.url, map + query, withheld),
      );
    } else if (sample && (service || map || samplePages.test(path))) {
      answer(request, response, (body) => askSample(sample, request, body));
    } else if (service && gateways[base]) {
      const gateway = gateways[base];
      answer(request, response, (body, signal) =>
        forward(request, body, signal, gateway, url.slice(base.length)),
      );
    } else next();
  };
}

/** Asks a gateway in this process. */
export async function askSample(
  sample: (request: Request) => Promise<Response>,
  request: IncomingMessage,
  sent: Readable,
): Promise<Answer> {
  const hasBody = !['GET', 'HEAD'].includes(request.method ?? '');
  const { status, headers, body } = await sample(
    new Request(`http://${request.headers.host}${request.url}`, {
      method: request.method,
      headers: request.headers as HeadersInit,
      ...(hasBody && { body: Readable.toWeb(sent) as BodyInit, duplex: 'half' }),
    }),
  );
  return {
    status,
    headers: Object.fromEntries(headers),
    // A download arrives piece by piece, and breaks off when the gateway says so.
    body: body ? Readable.fromWeb(body as ReadableStream) : Readable.from([]),
  };
}
