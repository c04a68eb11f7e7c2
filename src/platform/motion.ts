// How the user holds the phone, and where it looks.

/** A direction in the phone's own axes: to its right edge, its top edge and out of the screen. */
export type Vector = readonly [x: number, y: number, z: number];

/** Tells again and again what the phone's acceleration is; at rest it points up. */
export function followAcceleration(listener: (acceleration: Vector) => void): () => void {
  const moved = ({ accelerationIncludingGravity: felt }: DeviceMotionEvent) => {
    if (felt && felt.x !== null) listener([felt.x, felt.y!, felt.z!]);
  };
  addEventListener('devicemotion', moved);
  return () => removeEventListener('devicemotion', moved);
}

/** Tells again and again where magnetic north and the sky are, on phones that have a compass. */
export function followCompass(listener: (north: Vector, up: Vector) => void): () => void {
  const turned = ({ alpha, beta, gamma, absolute }: DeviceOrientationEvent) => {
    if (!absolute || alpha === null) return;
    const [sinA, cosA] = sineAndCosine(alpha);
    const [sinB, cosB] = sineAndCosine(beta!);
    const [sinC, cosC] = sineAndCosine(gamma!);
    listener(
      [cosC * sinA + cosA * sinB * sinC, cosA * cosB, sinA * sinC - cosA * cosC * sinB],
      [-cosB * sinC, sinB, cosB * cosC],
    );
  };
  addEventListener('deviceorientationabsolute', turned);
  return () => removeEventListener('deviceorientationabsolute', turned);
}

/** How far the screen has turned with the phone, in quarter turns. */
export const screenTurns = () => screen.orientation.angle / 90;

const sineAndCosine = (degrees: number) => {
  const angle = (degrees * Math.PI) / 180;
  return [Math.sin(angle), Math.cos(angle)] as const;
};
