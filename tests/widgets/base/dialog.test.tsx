import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { navigator } from '@/controller/router/navigator';
import { ScreenRoute } from '@/controller/router/screen_route';
import { askForConsent } from '@/pages/welcome_page/policy_dialogs';
import { showSheet } from '@/widgets/base/dialog';
import { ScreenStack } from '@/widgets/base/screen_stack';
import { doubleTap } from '../../support/fingers';

const dialog = page.getByRole('dialog');

beforeEach(async () => {
  navigator.screens = [];
  const open = () => showSheet(() => <p>机构</p>);
  const view = () => (
    <button type="button" onClick={open}>
      切换机构
    </button>
  );
  navigator.push(new ScreenRoute('', view), () => {});
  await render(<ScreenStack />);
});

test('a sheet that a double tap opened stays, until a tap outside closes it', async () => {
  const { x, y } = page.getByRole('button').element().getBoundingClientRect();
  await doubleTap(x + 5, y + 5);
  await expect.element(dialog).toBeVisible();
  await new Promise((resolve) => setTimeout(resolve, 300));
  await expect.element(dialog).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click({ position: { x: 200, y: 5 } });
  await expect.element(dialog).not.toBeInTheDocument();
});

test('the consent can be given on a low screen', async () => {
  await page.viewport(640, 360);
  askForConsent();
  await expect.element(page.getByRole('button', { name: '不同意' })).toBeInViewport({ ratio: 1 });
});
