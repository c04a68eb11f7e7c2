/**
 * Keeps a tap that comes too soon from what has just come under the finger: it is the second of a double
 * tap, or was meant for what lay there before.
 */
export function dropSecondTap(area: Element = document.body): void {
  area.animate({ pointerEvents: ['none', 'none'] }, 350);
}
