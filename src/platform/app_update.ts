// A newer build is fetched in the background, and shows when the user asks for it or starts anew.

/** Keeps the application on the phone. Where that isn't possible it needs the network to start. */
export async function startServiceWorker(): Promise<void> {
  try {
    await navigator.serviceWorker.register('/sw.js', { type: 'module' });
  } catch (error) {
    console.warn('The application is not kept on this device.', error);
  }
}

/** Looks for a newer build and fetches it. */
export async function newerBuildWaits(): Promise<boolean> {
  const registration = await navigator.serviceWorker?.getRegistration();
  // Without an active one, this visit is the first, and its build the newest.
  if (!registration?.active) return false;
  // Without a network, what has been fetched before counts.
  await registration.update().catch(() => {});
  const { installing } = registration;
  if (installing) {
    await new Promise((done) => installing.addEventListener('statechange', done, { once: true }));
  }
  return registration.waiting !== null;
}

/** Puts the newer build in place and starts the application again with it. */
export async function activateNewerBuild(): Promise<void> {
  const waiting = (await navigator.serviceWorker?.getRegistration())?.waiting;
  if (waiting) {
    const activated = new Promise((done) => {
      navigator.serviceWorker.addEventListener('controllerchange', done, { once: true });
    });
    waiting.postMessage('activate');
    await activated;
  }
  location.reload();
}
