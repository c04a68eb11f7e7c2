import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { askForConsent } from '@/pages/welcome_page/policy_dialogs';
import { showDialog } from '@/widgets/base/dialog';
import { doubleTap } from '../../support/fingers';
import { openScreen } from '../../support/screens';

const dialog = page.getByRole('dialog');
const answer = vi.fn();

beforeEach(async () => {
  const question = () => (
    <button type="button" style={{ width: 200, height: 200 }} onClick={answer}>
      确定
    </button>
  );
  const open = () => showDialog(question, { barrierDismissible: true });
  const view = () => (
    <button type="button" style={{ width: '100%', height: '100%' }} onClick={open}>
      删除
    </button>
  );
  await openScreen(view);
});

test.each([
  { place: 'inside', y: 333 },
  { place: 'outside', y: 50 },
])('a double tap answers no question that it has opened: $place', async ({ y }) => {
  await doubleTap(187, y);
  await expect.element(dialog).toBeVisible();
  expect(answer).not.toHaveBeenCalled();
  await page.getByRole('button', { name: '确定' }).click();
  expect(answer).toHaveBeenCalledOnce();
  await page.getByRole('button', { name: '关闭' }).click({ position: { x: 187, y: 50 } });
  await expect.element(dialog).not.toBeInTheDocument();
});

test('a double tap on an answer does not reach what lies beneath', async () => {
  const closed = showDialog((close) => (
    <button type="button" style={{ width: 200, height: 200 }} onClick={() => close()}>
      取消
    </button>
  ));
  await expect.element(page.getByRole('button', { name: '取消' })).toBeVisible();
  await doubleTap(187, 333);
  await closed;
  await expect.element(dialog).not.toBeInTheDocument();
});

test('the consent can be given on a low screen', async () => {
  await page.viewport(640, 360);
  askForConsent();
  await expect.element(page.getByRole('button', { name: '不同意' })).toBeInViewport({ ratio: 1 });
});
