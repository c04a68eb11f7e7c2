// The application as a whole: leaving it, and coming back to it.

import { releaseBackButton } from './back_button';

/** In the address of a page that only says goodbye. */
const farewell = '?bye';

/** Closes the window where the browser allows it; elsewhere a page without the application remains. */
export async function endApplication(): Promise<void> {
  window.close();
  if (window.closed) return;
  await releaseBackButton();
  location.replace(`/${farewell}`);
}

/** Whether this page was loaded to say goodbye; the next load starts the application again. */
export function hasEnded(): boolean {
  if (location.search !== farewell) return false;
  history.replaceState(null, '', '/');
  return true;
}

/** Runs `listener` whenever the user comes back to the application. */
export function onResume(listener: () => void): () => void {
  const changed = () => {
    if (document.visibilityState === 'visible') listener();
  };
  document.addEventListener('visibilitychange', changed);
  return () => document.removeEventListener('visibilitychange', changed);
}

/** Runs `listener` whenever the phone has found a network again. */
export function onReconnect(listener: () => void): () => void {
  addEventListener('online', listener);
  return () => removeEventListener('online', listener);
}

/** Asks the browser not to clear what exists nowhere else. */
export async function keepStorage(): Promise<void> {
  await navigator.storage?.persist?.();
}

/** Only iPhones say whether they show a page from the home screen. */
export const isIPhone = (): boolean => 'standalone' in navigator;

/** Whether what is stored goes when nobody opens it for a week: so it is in Safari, but not on the home screen. */
export const isForgetful = (): boolean =>
  (navigator as { standalone?: boolean }).standalone === false;
