// The factor of all plain sizes: 1 on phones, 2 on tablets.
let factor = 1;

export class NumExt {
  /** A size of the design in pixels of this screen, for the few sizes that a style sheet can't hold. */
  static scale(size: number): number {
    return size * factor;
  }
}

let fittedWidth = 0;

/**
 * Fits the units of size to the window. To be called at the start and whenever the window's size
 * changes. Sizes double when its shorter side exceeds 600; nothing makes them small again.
 */
export function fitScale(width = innerWidth, height = innerHeight): void {
  const { dataset, style } = document.documentElement;
  // A window that only got lower shares the screen with a keyboard, which changes no sizes.
  if (width !== fittedWidth) style.setProperty('--fit-height', `${height / 667}px`);
  fittedWidth = width;
  if (Math.min(width, height) <= 600) return;
  factor = 2;
  dataset.tablet = '';
}
