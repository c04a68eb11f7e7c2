import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DatabaseManager } from '@/controller/db/database_manager';
import { DownloadDialog } from '@/pages/workBench/offline/download_dialog';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { answerRequests, useSampleGateway } from '../../../support/gateway';
import { answerIn } from '../../../support/gateway_dialects';
import { openMainPage } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const dialog = page.getByRole('dialog');
const town = (name: string) => dialog.getByRole('listitem').filter({ hasText: name });

beforeEach(async () => {
  await OfflineService.creatTable();
  await openMainPage();
});

test('the maps of chosen towns are downloaded, whatever becomes of the outline', async () => {
  const { requests } = useSampleGateway();
  // A town without a map may have a blank in place of a word.
  answerIn((reply) => JSON.stringify(reply).replace('"无"', '""'));
  const toasts = recordToasts();
  const started = vi.spyOn(DownloadManager, 'startTasks').mockResolvedValue();
  await DatabaseManager.insert(
    "insert into layer (pac, fileid, filename, download) values ('320832101', 'M320832101', 'a.zip', 1)",
  );
  const closed = DownloadDialog.show('320832', '江苏省淮安市泽安县');
  await expect.element(town('稻香镇')).toHaveTextContent('稻香镇（已下载）');
  for (const name of ['稻香镇', '白鹭湖', '清荷镇', '柳湾镇', '石渡镇', '清荷镇']) {
    await town(name).getByRole('button').click();
  }
  await vi.waitFor(() => expect(toasts).toEqual(['该地区暂无地图切片']));
  expect(requests).toHaveLength(1);

  answerRequests(() => Response.error());
  await dialog.getByRole('button', { name: '已选: 2, 确定下载' }).click();
  await closed;
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('正在下载中,请前往下载中心查看'));
  const names = started.mock.lastCall![0].map((task) => task.town.name);
  expect(names).toEqual(['柳湾镇', '石渡镇']);
  expect(await DatabaseManager.query('select name from layer where download = 0')).toHaveLength(2);
});

test('without towns the dialog closes by itself; without a network it stays', async () => {
  useSampleGateway();
  const toasts = recordToasts();
  await DownloadDialog.show('110101', '北京市东城区');
  await vi.waitFor(() => expect(toasts).toEqual(['该地区暂无离线地图包']));

  answerRequests(() => Response.error());
  const closed = DownloadDialog.show('320832', '江苏省淮安市泽安县');
  await expect.element(dialog.getByText('加载失败')).toBeVisible();
  await dialog.last().getByRole('button', { name: '已选: 0, 确定下载' }).click();
  await closed;
});
