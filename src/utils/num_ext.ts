// The factor of all plain sizes: 1 on phones, 2 on tablets.
let factor = 1;

export class NumExt {
  /** A size of the design in pixels of this screen, for the few sizes that a style sheet can't hold. */
  static scale(size: number): number {
    return size * factor;
  }
}

/**
 * Doubles all sizes when the window's shorter side exceeds 600. To be called at the start and
 * whenever the window's size changes; nothing makes the sizes small again.
 */
export function fitScale(width = innerWidth, height = innerHeight): void {
  if (Math.min(width, height) <= 600) return;
  factor = 2;
  document.documentElement.dataset.tablet = '';
}
