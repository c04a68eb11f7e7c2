import { expect } from 'vitest';
import { type Locator, page } from 'vitest/browser';

/** A finger that trembles: the second tap comes before anything could cover the button. */
export function tapTwice(button: Locator): void {
  const element = button.element() as HTMLElement;
  element.click();
  element.click();
}

/** What a form under test takes for the user's first entry. */
export const typeKey = () => document.body.dispatchEvent(new Event('input', { bubbles: true }));

/** Chooses on the wheel that a row opens: what it offers first, or the named entry. */
export async function chooseIn(row: Locator, entry?: string): Promise<void> {
  await row.click();
  if (entry) {
    const option = page.getByRole('option', { name: entry });
    await option.click();
    await expect.element(option).toHaveAttribute('aria-selected', 'true');
  }
  await page.getByRole('button', { name: '确定', exact: true }).last().click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
}
