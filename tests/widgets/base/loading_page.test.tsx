import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { replaceEventBus } from '@/controller/event/event_declaration';
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { initLoadingDialog, LoadingDialog } from '@/widgets/base/loading_page';
import { sendTouch } from '../../support/fingers';

let cancel = () => {};
afterEach(() => cancel());

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
const overlay = () => document.querySelector('[aria-label="加载中"]');

test('one overlay stays until the last request has ended', async () => {
  cancel = initLoadingDialog();
  await render(<LoadingDialog />);
  showLoading();
  showLoading();
  await vi.waitFor(() => expect(overlay()).not.toBeNull());
  closeLoading();
  await wait(150);
  expect(overlay()).not.toBeNull();
  closeLoading();
  // A call that starts at once keeps it up.
  showLoading();
  await wait(150);
  expect(overlay()).not.toBeNull();
  closeLoading();
  await vi.waitFor(() => expect(overlay()).toBeNull());

  // Closing too often spoils nothing.
  closeLoading();
  await wait(150);
  showLoading();
  await vi.waitFor(() => expect(overlay()).not.toBeNull());
  closeLoading();
  await vi.waitFor(() => expect(overlay()).toBeNull());
});

test('a new event bus neither loses the overlay nor leaves it for ever', async () => {
  const cancelOld = initLoadingDialog();
  await render(<LoadingDialog />);
  showLoading();
  replaceEventBus();
  cancel = initLoadingDialog();
  cancelOld();
  await vi.waitFor(() => expect(overlay()).not.toBeNull());
  closeLoading();
  await vi.waitFor(() => expect(overlay()).toBeNull());
});

test('a tap that leaves a field, and so starts a request, still reaches its button', async () => {
  cancel = initLoadingDialog();
  const press = vi.fn();
  await render(
    <>
      <input aria-label="证件号码" onBlur={showLoading} />
      <button type="button" onClick={press}>
        查询
      </button>
      <LoadingDialog />
    </>,
  );
  const field = page.getByRole('textbox');
  const { x, y, width, height } = page.getByRole('button').element().getBoundingClientRect();
  const middle: [number, number] = [x + width / 2, y + height / 2];
  await field.click();
  await sendTouch('touchStart', [middle]);
  await sendTouch('touchEnd', []);
  await vi.waitFor(() => expect(press).toHaveBeenCalledOnce());
  expect(overlay()).not.toBeNull();
  // What is pressed now is covered.
  await sendTouch('touchStart', [middle]);
  await sendTouch('touchEnd', []);
  await wait(100);
  expect(press).toHaveBeenCalledOnce();
  closeLoading();
});

test('a quick second tap is left out, also in a dialog, although the button is still active', async () => {
  cancel = initLoadingDialog();
  const press = vi.fn(showLoading);
  await render(
    <>
      <dialog open>
        <button type="button" onClick={press}>
          提交
        </button>
      </dialog>
      <LoadingDialog />
    </>,
  );
  const button = page.getByRole('button').element() as HTMLElement;
  const tap = () => {
    button.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    button.click();
  };
  tap();
  await vi.waitFor(() => expect(overlay()).not.toBeNull());
  tap();
  expect(press).toHaveBeenCalledOnce();
  closeLoading();
  await vi.waitFor(() => expect(overlay()).toBeNull());
  tap();
  expect(press).toHaveBeenCalledTimes(2);
  closeLoading();
});
