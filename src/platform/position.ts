// Where the phone is.
import { onResume } from './application';

/** In degrees, as satellites give them (WGS 84). */
export interface Position {
  latitude: number;
  longitude: number;
}

const atBest: PositionOptions = { enableHighAccuracy: true };

const positionOf = ({ coords: { latitude, longitude } }: GeolocationPosition): Position => ({
  latitude,
  longitude,
});

/** Whether the application may know the position; the user is asked if that is open. */
export async function askForPosition(): Promise<boolean> {
  const permission = await navigator.permissions.query({ name: 'geolocation' });
  if (permission.state !== 'prompt') return permission.state === 'granted';
  return new Promise((answer) => {
    permission.onchange = () => answer(permission.state === 'granted');
    navigator.geolocation.getCurrentPosition(
      () => answer(true),
      ({ code, PERMISSION_DENIED }) => answer(code !== PERMISSION_DENIED),
      // Safari never tells what was answered before, and shall not look for the phone each time.
      { maximumAge: Number.POSITIVE_INFINITY },
    );
  });
}

/** The first position accurate to so many metres, or the best one found in time; null without any. */
export function findPosition(accuracy: number, timeoutMs: number): Promise<Position | null> {
  return new Promise((resolve) => {
    let best: GeolocationPosition | null = null;
    const end = () => {
      clearTimeout(timer);
      navigator.geolocation.clearWatch(watch);
      resolve(best && positionOf(best));
    };
    const watch = navigator.geolocation.watchPosition(
      (found) => {
        if (!best || found.coords.accuracy <= best.coords.accuracy) best = found;
        if (found.coords.accuracy <= accuracy) end();
      },
      // Anything else may pass.
      ({ code, PERMISSION_DENIED }) => code === PERMISSION_DENIED && end(),
      atBest,
    );
    const timer = setTimeout(end, timeoutMs);
  });
}

/**
 * Tells the position as soon as it is found and then every `intervalMs`, also of a phone that lies
 * still; null while it is lost. The function given back ends it.
 */
export function followPosition(
  intervalMs: number,
  listener: (position: Position | null) => void,
): () => void {
  /** Not set before the first answer. */
  let newest: Position | null | undefined;
  const watch = () =>
    navigator.geolocation.watchPosition(
      (found) => {
        const wasLost = !newest;
        newest = positionOf(found);
        if (wasLost) listener(newest);
      },
      () => {
        newest = null;
      },
      atBest,
    );
  let watching = watch();
  // Nobody knows how far a phone was carried while it slept.
  const endWaking = onResume(() => {
    navigator.geolocation.clearWatch(watching);
    newest = null;
    listener(null);
    watching = watch();
  });
  const timer = setInterval(() => newest !== undefined && listener(newest), intervalMs);
  return () => {
    clearInterval(timer);
    endWaking();
    navigator.geolocation.clearWatch(watching);
  };
}
