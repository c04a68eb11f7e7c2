import { useLayoutEffect } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { DownloadEvent, eventBus } from '@/controller/event/event_declaration';
import { closeLoading, showLoading } from '@/controller/event/loading_event';
import { CommonEventPage } from '@/pages/common/common_event_page';
import { LoadingDialog } from '@/widgets/base/loading_page';
import { answerRequests } from '../support/gateway';

const heard = vi.fn();

function Screen() {
  useLayoutEffect(() => eventBus.on(DownloadEvent, heard), []);
  return <LoadingDialog />;
}

test('a screen hears events from its start, and again when the sign-in page above has closed', async () => {
  answerRequests(() => Response.json({}));
  await render(
    <CommonEventPage>
      <Screen />
    </CommonEventPage>,
  );
  eventBus.fire(new DownloadEvent());
  await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(1));

  const signIn = await render(<CommonEventPage>欢迎登录</CommonEventPage>);
  await signIn.unmount();
  eventBus.fire(new DownloadEvent());
  await vi.waitFor(() => expect(heard).toHaveBeenCalledTimes(2));
  showLoading();
  await expect.element(page.getByRole('status', { name: '加载中' })).toBeVisible();
  closeLoading();
});
