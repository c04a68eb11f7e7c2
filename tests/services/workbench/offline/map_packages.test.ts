import { beforeEach, expect, test, vi } from 'vitest';
import { DatabaseManager } from '@/controller/db/database_manager';
import { AuthService } from '@/controller/session/auth_service';
import { documents } from '@/platform/folders';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import { DownloadTask } from '@/services/workbench/offline/download_task';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { answerRequests, useSampleGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';
import '../../../support/worker_requests';

beforeEach(() => OfflineService.creatTable());

const outlines = () => DatabaseManager.query('select * from geoserver');

test('from the choice of a town to its map, over a signal that is lost twice', async () => {
  await AuthService.setToken('T1');
  const { state, requests } = useSampleGateway();
  state.mapSignal = { bytesPerSecond: Number.POSITIVE_INFINITY, breaksOffAfter: [900_000, 1] };

  const towns = await OfflineService.getTownList('320832', '江苏省淮安市泽安县');
  expect(towns).toHaveLength(7);
  const chosen = towns.find(({ name }) => name === '稻香镇')!;
  expect(chosen).toMatchObject({ pac: '320832101', pacName: '江苏省淮安市泽安县', download: 0 });
  await OfflineService.downloadLayer('320832');
  await OfflineService.downloadLayer('320832');
  expect(await outlines()).toMatchObject([
    { pac: '320832', version: null, center: '[119.04,33.02]' },
  ]);

  const task = new DownloadTask(chosen);
  await DownloadManager.addTasks([task]);
  const ranges: string[] = [];
  while (chosen.download === 0) {
    ranges.push(`bytes=${task.received}-${chosen.filesize! - 1}`);
    await task.startDownload();
  }
  expect(chosen.download).toBe(1);
  const tile = await documents.read(`gis/${chosen.path}/12/3402/1649.png`);
  expect(await createImageBitmap(tile!)).toMatchObject({ width: 256, height: 256 });

  const asked = requests.map(({ url }) => new URL(url));
  expect(asked.map(({ pathname }) => pathname.split('/').at(-2))).toEqual([
    'get-county-cascading-menu',
    'get-bound-by-pac',
    ...Array(3).fill('resumeDownload'),
  ]);
  expect(requests.slice(2).map(({ headers }) => headers.get('Range'))).toEqual(ranges);
  expect(requests.some(({ headers }) => headers.has('Authorization'))).toBe(false);
  expect(asked.every(({ search }) => search === '')).toBe(true);
});

test('a county without packages or outline is explained', async () => {
  const toasts = recordToasts();
  const replies: [reply: object, towns: string, outline: string][] = [
    [{ code: 404, message: '服务维护中' }, '服务维护中', '服务维护中'],
    [{ code: 404, message: '' }, '该地区暂无离线地图包', '网络错误，请稍后重试'],
    [{ code: 200, message: '成功' }, '该地区暂无离线地图包', '成功'],
  ];
  for (const [reply, ...messages] of replies) {
    answerRequests(() => Response.json(reply));
    expect(await OfflineService.getTownList('320801', '')).toEqual([]);
    await OfflineService.downloadLayer('320801');
    await vi.waitFor(() => expect(toasts.splice(0)).toEqual(messages));
  }
});
