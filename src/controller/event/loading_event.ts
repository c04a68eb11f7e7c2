// Counts the requests that are under way, so that they share one loading overlay.
import { eventBus, LoadingEvent } from './event_declaration';

/** A call that starts this soon after another keeps the overlay up without a flicker. */
const lingerMs = 100;

let open = 0;
let shown = 0;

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

/** Shows what would lie beneath the overlay, such as a question that comes up while something is saved. */
export async function aboveOverlay<T>(show: () => Promise<T>): Promise<T> {
  shown++;
  eventBus.fire(new LoadingEvent(false));
  try {
    return await show();
  } finally {
    shown--;
    eventBus.fire(new LoadingEvent(isLoading()));
  }
}

export const isLoading = () => open > 0 && shown === 0;

/** The overlay has gone: whoever closed more often than opened starts afresh. */
export function resetLoading(): void {
  open = Math.max(open, 0);
}
