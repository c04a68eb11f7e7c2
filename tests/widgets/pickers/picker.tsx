// A picker over an empty screen, used as a person does.
import { expect, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { openScreen } from '../../support/screens';

const hasSheet = () => navigator.top?.topOverlay !== undefined;

/** Hears what was chosen; by then the sheet has to be closed. */
export const heard = vi.fn<(...chosen: unknown[]) => void>(() => expect(hasSheet()).toBe(false));

export async function openForm(): Promise<void> {
  heard.mockClear();
  await openScreen(() => <input aria-label="备注" />);
}

export const button = (name: string) => page.getByRole('button', { name, exact: true });

/** Taps buttons one after the other. The last one may close the sheet, which is waited for. */
export async function tap(...names: string[]): Promise<void> {
  for (const name of names) await button(name).click();
  if (!hasSheet()) await vi.waitFor(() => expect(document.querySelector('dialog')).toBeNull());
}

/** The choice that the picker reports when it is confirmed now. */
export async function confirmed(): Promise<unknown> {
  const { length } = heard.mock.calls;
  await tap('确定');
  await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(length + 1));
  return heard.mock.lastCall![0];
}
