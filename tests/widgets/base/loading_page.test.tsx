import { afterEach, expect, test, vi } from 'vitest';
import { render } from 'vitest-browser-react';
import { replaceEventBus } from '@/controller/event/event_declaration';
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { initLoadingDialog, LoadingDialog } from '@/widgets/base/loading_page';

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
