// Where the phone is.

export interface Position {
  latitude: number;
  longitude: number;
}

/** Thrown when the user doesn't let the application know the position. */
export class PositionDenied extends Error {}

/** One position; null when none is found in time. */
export function currentPosition(timeoutMs: number): Promise<Position | null> {
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
      ({ code, PERMISSION_DENIED }) =>
        code === PERMISSION_DENIED ? reject(new PositionDenied()) : resolve(null),
      { enableHighAccuracy: true, timeout: timeoutMs, maximumAge: 5000 },
    );
  });
}
