import { useReducer } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DownloadItem } from '@/pages/workBench/offline/widgets/download_item';
import { documents } from '@/platform/folders';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import { DownloadTask } from '@/services/workbench/offline/download_task';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { useSampleGateway } from '../../../support/gateway';
import '../../../support/worker_requests';
import { openScreen } from '../../../support/screens';

const deleted = vi.fn();
let all: DownloadTask[] = [];

function Tabs() {
  const [, redraw] = useReducer((changes: number) => changes + 1, 0);
  const tasks = (download: number) => all.filter(({ town }) => town.download === download);
  const onDelete = (id: string) => {
    deleted(id);
    redraw();
  };
  return (
    <>
      <DownloadItem type={0} tasks={tasks(0)} onRefresh={redraw} />
      <DownloadItem type={1} tasks={tasks(1)} onDelete={onDelete} />
    </>
  );
}

test('a package is paused, resumed, finished and deleted by taps', async () => {
  const { state } = useSampleGateway();
  await OfflineService.creatTable();
  const towns = await OfflineService.getTownList('320832', '江苏省淮安市泽安县');
  const task = new DownloadTask(towns.find(({ name }) => name === '稻香镇')!);
  await DownloadManager.addTasks([task]);
  all = await DownloadManager.allTasks();
  await openScreen(Tabs);
  const button = page.getByRole('listitem').getByRole('button');

  await expect.element(page.getByText(/^稻香镇 \(\d\.\dM\)$/)).toBeVisible();
  await expect.element(page.getByText('0.00%')).toBeVisible();
  await DownloadManager.startTasks([task]);
  await expect.element(page.getByText(/^[1-9]\d?\.\d\d%$/)).toBeVisible();
  await expect.element(button).toHaveTextContent('下载中');
  await button.click();
  await expect.element(button).toHaveTextContent('暂停');

  state.mapSignal.bytesPerSecond = Number.POSITIVE_INFINITY;
  await button.click();
  await expect.element(page.getByText('解压中')).toBeVisible();
  await expect.element(page.getByRole('button', { name: '删除' })).toBeVisible();
  expect(page.getByRole('heading', { name: '江苏省淮安市泽安县' }).elements()).toHaveLength(1);

  await page.getByRole('button', { name: '删除' }).click();
  await expect.element(page.getByText('是否删除该地图切片？')).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await vi.waitFor(() => expect(page.getByText('暂无数据').elements()).toHaveLength(2));
  expect(deleted.mock.calls).toEqual([['M320832101']]);
  expect(await documents.size('gis')).toBe(0);
});
