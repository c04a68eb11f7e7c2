import type { Locator } from 'vitest/browser';

/** A finger that trembles: the second tap comes before anything could cover the button. */
export function tapTwice(button: Locator): void {
  const element = button.element() as HTMLElement;
  element.click();
  element.click();
}

/** What a form under test takes for the user's first entry. */
export const typeKey = () => document.body.dispatchEvent(new Event('input', { bubbles: true }));
