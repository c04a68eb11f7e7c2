// What the phone's motion says about a photograph: which side is up, and where the camera looked.
import type { Lens } from '@/platform/camera';
import type { Vector } from '@/platform/motion';

/** How the phone is held: upright, with its right edge up, upside down, with its left edge up. */
export type Orientation = 0 | 1 | 2 | 3;

/** Nothing while the phone lies flat, where no edge is up. */
export function orientationOf([x, y]: Vector): Orientation | null {
  if (Math.hypot(x, y) < 2) return null;
  const angle = Math.abs(Math.atan2(x, y) * degree);
  if (angle > 45 && angle < 135) return x > 0 ? 1 : 3;
  return y < 0 ? 2 : 0;
}

/** The clockwise quarter turns that put a picture upright; one taken upside down stays so. */
export function quarterTurns(orientation: Orientation, lens: Lens): number {
  if (orientation % 2 === 0) return 0;
  return lens === 'front' ? orientation : 4 - orientation;
}

/**
 * The compass bearing of the camera's view, or of the top edge of a phone that lies flat: above 0 and
 * up to 360 degrees. What lies in the direction of gravity doesn't count in the magnetic field.
 */
export function calculateAzimuth([ax, ay, az]: Vector, [mx, my, mz]: Vector): number {
  const roll = Math.atan2(ax, ay);
  const [sin, cos] = [Math.sin(roll), Math.cos(roll)];
  const pitch = Math.atan(az / (ax * sin + ay * cos));
  const yaw = Math.atan2(
    (mx * sin + my * cos) * Math.sin(-pitch) + mz * Math.cos(-pitch),
    mx * cos - my * sin,
  );
  const turned = yaw * degree;
  // The insurer's other photographs have these 2 degrees too.
  const direction = 270 - (turned > 0 ? turned - 360 : turned) - 2;
  return direction > 360 ? direction - 360 : direction;
}

const degree = 180 / Math.PI;
