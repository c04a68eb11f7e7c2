// A newer build is fetched in the background, and shows when the user wants it or at the next start.

/** Keeps the application on the phone. Where that isn't possible it needs the network to start. */
export async function startServiceWorker(): Promise<void> {
  try {
    await navigator.serviceWorker.register('/sw.js', { type: 'module' });
  } catch (error) {
    console.warn('The application is not kept on this device.', error);
  }
}

/** Looks for a newer build and fetches it; null when that has failed and none has come before. */
export async function newerBuildWaits(): Promise<boolean | null> {
  const registration = await navigator.serviceWorker?.getRegistration();
  // Without an active one, this visit is the first, and its build the newest.
  if (!registration?.active) return false;
  const hasLooked = await registration.update().then(
    () => true,
    () => false,
  );
  const { installing } = registration;
  if (installing) {
    await new Promise((done) => installing.addEventListener('statechange', done, { once: true }));
  }
  // The service worker keeps both.
  const [newest, shown] = await Promise.all(
    ['/newest', '/shown'].map(async (name) => (await caches.match(name))?.text()),
  );
  // Without a network, what has been fetched before counts.
  if (newest !== shown) return true;
  return hasLooked && installing?.state !== 'redundant' ? false : null;
}

/** Starts the application again with the newest build. */
export async function activateNewerBuild(): Promise<void> {
  const newest = await caches.match('/newest');
  if (newest) await (await caches.open('kept')).put('/shown', newest);
  location.reload();
}
