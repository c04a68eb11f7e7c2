// Keeps the built application on the phone, so that it starts and works without a network.
//
// A newer build is fetched in the background. Its page shows at the next start or reload; its worker
// follows when all windows have been closed. Until then this one hands out the newer build's files,
// since requests can hang in Chromium while one worker takes over from another.
import { answerFromDocuments } from './platform/map_files';

declare const self: ServiceWorkerGlobalScope;
/** Written in when the build is made. */
declare const __BUILD__: {
  id: string;
  /** The paths of its files; "/" is the page. */
  files: string[];
  /** Files that each hold many drawings, by path. */
  drawings: string[];
};

const build = __BUILD__;

/**
 * Outlives a build: the last settings, and the ids of the newest build and of the one that is shown.
 * The page reads and writes the ids too.
 */
const keptCache = 'kept';
const read = async (name: string) => (await caches.match(name, { cacheName: keptCache }))?.text();
/** On a phone that is full, what was kept before goes on serving. */
const write = async (name: string, text: string) => {
  const cache = await caches.open(keptCache);
  await cache.put(name, new Response(text)).catch((error) => console.warn(name, error));
};

self.addEventListener('install', (event) => event.waitUntil(install()));
self.addEventListener('activate', (event) => event.waitUntil(activate()));
self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (request.method !== 'GET' || origin !== location.origin) return;
  if (pathname.startsWith('/gis/')) event.respondWith(answerFromDocuments(pathname));
  else if (pathname === '/') event.respondWith(page(event));
  else if (pathname === '/settings.json') event.respondWith(settings(event));
  else if (places.has(placeOf(pathname))) event.respondWith(file(request));
});

/** The folder at the top that a file lies in, or the file itself when it lies in none. */
const placeOf = (path: string) => path.split('/')[1];
/** Where the files of a build lie; a newer one has files there that this one doesn't know. */
const places = new Set([...build.files.map(placeOf), 'images']);

/** The name of a file below assets/ changes with its content. */
const isHashed = (path: string) => path.startsWith('/assets/');

async function install() {
  const cache = await caches.open(build.id);
  await Promise.all([cache.addAll(build.files), ...build.drawings.map(keepDrawings)]);
  // The page of a first visit has asked for them before there was a worker to keep them. Last, since
  // a notice that stands in their place may have stood in that of the files too.
  await keepSettings(await fetch('/settings.json'));
  await write('/newest', build.id);
  const needed = [keptCache, build.id, await read('/shown')];
  for (const name of await caches.keys()) if (!needed.includes(name)) await caches.delete(name);
}

async function keepDrawings(bundle: string): Promise<void> {
  const cache = await caches.open(build.id);
  const drawings: Record<string, string> = await (await fetch(bundle)).json();
  const headers = { 'Content-Type': 'image/svg+xml' };
  await Promise.all(
    Object.entries(drawings).map(([path, text]) =>
      cache.put(path, new Response(text, { headers })),
    ),
  );
}

async function activate() {
  await write('/shown', build.id);
  await self.clients.claim();
}

async function page({ request, clientId }: FetchEvent): Promise<Response> {
  const [windows, newest, shown] = await Promise.all([
    self.clients.matchAll({ type: 'window', includeUncontrolled: true }),
    read('/newest'),
    read('/shown'),
  ]);
  // `clientId` is the page that this one replaces. Any other window goes on with its build.
  const others = windows.filter(({ id, frameType }) => id !== clientId && frameType !== 'nested');
  if (!newest || newest === shown || others.length > 0) return file(request, shown);
  await write('/shown', newest);
  return file(request);
}

/** A window that goes on with an older build finds its hashed files here, though no longer there. */
async function file(request: Request, shown?: string): Promise<Response> {
  const { pathname } = new URL(request.url);
  const cacheName = isHashed(pathname) ? undefined : (shown ?? (await read('/shown')));
  return (await caches.match(pathname, { cacheName })) ?? fetch(request);
}

/** The last ones at once, since a weak network would hold up the start; newer ones serve the next. */
async function settings(event: FetchEvent): Promise<Response> {
  const kept = await caches.match('/settings.json', { cacheName: keptCache });
  const fresh = fetch(event.request);
  event.waitUntil(fresh.then((response) => keepSettings(response.clone())).catch(() => {}));
  return kept ?? fresh;
}

/** Fails where a WLAN's login or a proxy's notice has come in their place, with status 200. */
async function keepSettings(response: Response): Promise<void> {
  const text = await response.text();
  if (!response.ok || !JSON.parse(text).aesKey) throw new Error('These are no settings');
  await write('/settings.json', text);
}
