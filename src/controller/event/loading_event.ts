// Counts the requests that are under way, so that they share one loading overlay.
import { eventBus, LoadingEvent } from './event_declaration';

/** A call that starts this soon after another keeps the overlay up without a flicker. */
const lingerMs = 100;

let open = 0;
let questions = 0;

export function showLoading(): void {
  open++;
  eventBus.fire(new LoadingEvent(true));
}

export function closeLoading(): void {
  open--;
  setTimeout(() => {
    if (!isLoading()) eventBus.fire(new LoadingEvent(false));
  }, lingerMs);
}

/** Covers the screen from the first to the last of several calls. */
export async function underOverlay<T>(work: () => Promise<T>): Promise<T> {
  showLoading();
  try {
    return await work();
  } finally {
    closeLoading();
  }
}

/** Uncovers the screen for a question that comes up while something is under way. */
export async function aboveOverlay<T>(ask: () => Promise<T>): Promise<T> {
  questions++;
  eventBus.fire(new LoadingEvent(false));
  try {
    return await ask();
  } finally {
    questions--;
    if (isLoading()) eventBus.fire(new LoadingEvent(true));
  }
}

export const isLoading = () => open > 0 && questions === 0;

/** The overlay has gone: whoever closed more often than opened starts afresh. */
export function resetLoading(): void {
  open = Math.max(open, 0);
}
