import { expect, test, vi } from 'vitest';
import { interceptBack } from '@/platform/back_button';

/** Presses back and waits until the browser has told the page. */
const pressBack = () =>
  new Promise<void>((resolve) => {
    addEventListener('popstate', () => resolve(), { once: true });
    history.back();
  });

test('back reaches only the topmost thing, and again the one beneath after it closed', async () => {
  const pressed: string[] = [];
  const releasePage = interceptBack(() => pressed.push('page'));
  const releaseDialog = interceptBack(() => {
    pressed.push('dialog');
    releaseDialog();
  });
  await pressBack();
  await pressBack();
  await pressBack();
  expect(pressed).toEqual(['dialog', 'page', 'page']);
  releasePage();
});

test('a thing that closed by itself takes no back press', async () => {
  const page = vi.fn();
  const dialog = vi.fn();
  const releasePage = interceptBack(page);
  interceptBack(dialog)();
  await pressBack();
  expect(dialog).not.toHaveBeenCalled();
  expect(page).toHaveBeenCalledOnce();
  releasePage();
});
