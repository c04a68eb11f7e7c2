/** Keeps the second tap of a double one from what the first has brought under the finger. */
export function dropSecondTap(area: Element = document.body): void {
  area.animate({ pointerEvents: ['none', 'none'] }, 300);
}
