import { isIPhone } from './application';

/**
 * Call it when what a part of the page scrolls to has been exchanged for other elements. Safari counts
 * them, and would go on to the one that has the same number now; without any for a moment it forgets that.
 */
export function forgetSnapping(scroller: HTMLElement): void {
  // Elsewhere it would only cut a swing short.
  if (!isIPhone()) return;
  scroller.style.scrollSnapType = 'none';
  scroller.getBoundingClientRect();
  scroller.style.scrollSnapType = '';
}
