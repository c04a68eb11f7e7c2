import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { OutLineWidget } from '@/widgets/photos/out_line_widget';
import { UploadStatus } from '@/widgets/photos/upload_status';
import { UploadWidget } from '@/widgets/photos/upload_widget';
import { openScreen } from '../../support/screens';

const { idle, running, finished } = UploadStatus;
const uploadCallback = vi.fn();

/** A banner over items of which some are uploaded and some have failed. */
const banner = (
  uploadStatus: UploadStatus,
  totalCount: number,
  uploaded = 0,
  failed = 0,
  type: 0 | 1 = 0,
) => (
  <UploadWidget
    {...{ uploadStatus, totalCount, uploadCallback, type }}
    successList={Array(uploaded)}
    failList={Array(failed)}
  />
);
const shown = () => page.getByRole('region', { name: '上传' }).element() as HTMLElement;

test('counts what is left, and what has arrived', async () => {
  const { rerender } = await render(banner(running, 10, 3, 1));
  expect(shown().textContent).toBe('影像待传输 6项取消30.0%');
  const progress = page.getByRole('progressbar').element() as HTMLProgressElement;
  expect(progress.position).toBe(0.3);

  await rerender(banner(idle, 2, 0, 0, 1));
  expect(shown().textContent).toBe('待传输 2项上传0.0%');
});

test.for([
  [3, 1, '上传成功！', '成功3项，失败1项'],
  [0, 0, '上传失败！', '成功0项，失败0项'],
] as const)('tells how %i uploads and %i failures ended', async ([uploaded, failed, ...texts]) => {
  await render(banner(finished, 10, uploaded, failed));
  expect(page.getByRole('status').element()).toHaveTextContent(texts.join(''));
});

test.for([
  [idle, '上传', '需消耗流量，是否确认开始上传?', true],
  [running, '取消', '文件上传中，中断会导致部分上传失败，是否确认中断?', false],
] as const)('asks first in the state %i', async ([status, name, question, start]) => {
  await openScreen(() => banner(status, 2));
  await page.getByRole('region').getByRole('button', { name }).click();
  await expect.element(page.getByText(question)).toBeVisible();
  expect(uploadCallback).not.toHaveBeenCalled();
  await page.getByRole('button', { name: '确定' }).click();
  await vi.waitFor(() => expect(uploadCallback).toHaveBeenCalledExactlyOnceWith(start));
});

test('takes up room only while there is something to say, and keeps its last words until then', async () => {
  const { rerender } = await render(banner(finished, 2, 2));
  const element = shown();
  expect(element.clientHeight).toBe(75);
  await rerender(banner(idle, 0));
  expect(element).toHaveTextContent('上传成功！');
  await vi.waitFor(() => expect(element).not.toBeVisible());
  expect(element.clientHeight).toBe(0);
});

test('the switch reports its new position, and shows the one it is given', async () => {
  const onChanged = vi.fn();
  const { rerender } = await render(<OutLineWidget value={false} onChanged={onChanged} />);
  const position = page.getByRole('switch', { name: '离线作业模式' });
  await position.click();
  expect(onChanged).toHaveBeenCalledExactlyOnceWith(true);
  expect(position).not.toBeChecked();
  await rerender(<OutLineWidget value onChanged={onChanged} />);
  expect(position).toBeChecked();
});
