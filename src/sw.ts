// Keeps the built application on the phone, so that it starts and works without a network.
import { answerFromDocuments } from './platform/map_files';

declare const self: ServiceWorkerGlobalScope;
/** This build's id and the paths of its files, written in when it is made; "/" is the page. */
declare const __BUILD__: { id: string; files: string[] };

const build = __BUILD__;
/** How long a start waits for the network when it could go on with the settings it has. */
const PATIENCE = 1500;

/** What outlives a build: the last settings, and the id of the build that was active last. */
const lasting = () => caches.open('lasting');

self.addEventListener('install', (event) => {
  event.waitUntil(install());
  // Whoever edits the code wants to see it, not the build that this browser opened before.
  if (import.meta.env.DEV) self.skipWaiting();
});

self.addEventListener('activate', (event) => event.waitUntil(takeOver()));

self.addEventListener('message', ({ data }) => {
  if (data === 'activate') self.skipWaiting();
});

self.addEventListener('fetch', (event) => {
  const { request } = event;
  const url = new URL(request.url);
  if (request.method !== 'GET' || url.origin !== location.origin) return;
  if (url.pathname.startsWith('/gis/')) event.respondWith(answerFromDocuments(url.pathname));
  else if (url.pathname === '/' && request.mode === 'navigate') event.respondWith(page(event));
  else if (url.pathname === '/settings.json') event.respondWith(settings(event));
  else if (isBuilt(url.pathname)) event.respondWith(file(request));
});

/** Files below assets/ may belong to the previous build, whose page can still be open. */
const isBuilt = (path: string) => build.files.includes(path) || path.startsWith('/assets/');

async function install() {
  await (await caches.open(build.id)).addAll(build.files);
  // The page of a first visit has asked for them before there was a worker to keep them.
  await (await lasting()).add('/settings.json');
}

async function takeOver() {
  const records = await lasting();
  const previous = await (await records.match('/build'))?.text();
  await records.put('/build', new Response(build.id));
  for (const name of await caches.keys()) {
    if (![build.id, previous, 'lasting'].includes(name)) await caches.delete(name);
  }
  await self.clients.claim();
}

async function page({ request, clientId }: FetchEvent): Promise<Response> {
  const { waiting } = self.registration;
  if (waiting) {
    const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
    // `clientId` is the page that this one replaces, as in a reload.
    if (windows.every(({ id }) => id === clientId)) {
      waiting.postMessage('activate');
      return new Response('', { headers: { Refresh: '0' } });
    }
  }
  return (await (await caches.open(build.id)).match('/')) ?? fetch(request);
}

async function file(request: Request): Promise<Response> {
  const own = await caches.open(build.id);
  return (await own.match(request)) ?? (await caches.match(request)) ?? fetch(request);
}

async function settings(event: FetchEvent): Promise<Response> {
  const records = await lasting();
  const kept = await records.match('/settings.json');
  const fresh = fetch(event.request).then(async (response) => {
    if (response.ok) await records.put('/settings.json', response.clone());
    return response;
  });
  if (!kept) return fresh;
  event.waitUntil(fresh.catch(() => {}));
  const patience = new Promise<Response>((end) => setTimeout(end, PATIENCE, kept));
  return Promise.race([fresh.then((r) => (r.ok ? r : kept)).catch(() => kept), patience]);
}
