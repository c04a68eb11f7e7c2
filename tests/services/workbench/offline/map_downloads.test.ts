import { strToU8, zipSync } from 'fflate';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { DatabaseManager } from '@/controller/db/database_manager';
import { DownloadEvent, eventBus } from '@/controller/event/event_declaration';
import { Town } from '@/model/workbench/town';
import { Wyxarchive } from '@/packages/wyxarchive/wyxarchive';
import { documents } from '@/platform/folders';
import type * as Manager from '@/services/workbench/offline/download_manager';
import { DownloadManager } from '@/services/workbench/offline/download_manager';
import { DownloadTask } from '@/services/workbench/offline/download_task';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { useLimitedStorage } from '../../../support/full_phone';
import { answerRequests } from '../../../support/gateway';
import { restarted } from '../../../support/restart';
import { recordToasts } from '../../../support/toasts';
import '../../../support/worker_requests';

const packageOf = (pac: string) =>
  zipSync({ [pac]: { '12': { 'a.png': strToU8('tile'.repeat(200)) } } }, { level: 0 });
const size = packageOf('320832101').length;

/** A town as the service lists it. */
const town = (pac = '320832101', more: Partial<Town> = {}) =>
  Object.assign(
    Town.fromJson({
      pac,
      name: '稻香镇',
      fileid: `M${pac}`,
      filename: `${pac}.zip`,
      filesize: size,
    }),
    more,
  );

type Part = Uint8Array<ArrayBuffer>;

/** Bytes that arrive, after which the connection breaks off, stays silent or ends. */
function body(bytes: Part, then: 'breaks' | 'waits' | 'ends' = 'ends') {
  return new ReadableStream({
    start(controller) {
      controller.enqueue(bytes);
      if (then === 'breaks') setTimeout(() => controller.error(new Error('lost')), 20);
      if (then === 'ends') controller.close();
    },
  });
}

/** The service: what it was asked, and how it answers when it doesn't simply send what was asked. */
let asked: string[];
let answers: ((rest: Part, from: number) => Response)[];

const partly = (then: 'breaks' | 'waits', length: number) => (rest: Part, from: number) =>
  new Response(body(rest.slice(0, length), then), {
    status: 206,
    headers: { 'Content-Range': `bytes ${from}-${size - 1}/${size}` },
  });
const whole = (rest: Part, from: number) =>
  new Response(rest, {
    status: 206,
    headers: { 'Content-Range': `bytes ${from}-${size - 1}/${size}` },
  });

beforeEach(async () => {
  await OfflineService.creatTable();
  asked = [];
  answers = [];
  answerRequests(({ url, headers }) => {
    const range = headers.get('Range') ?? '';
    asked.push(range);
    const from = Number(/\d+/.exec(range)?.[0]);
    const bytes = packageOf(url.slice(-9)) as Part;
    return (answers.shift() ?? whole)(bytes.slice(from), from);
  });
});

const rows = () => DatabaseManager.query('select * from layer');
const partial = (pac = '320832101') => documents.size(`gis/layer/M${pac}temp0`);

async function add(...towns: Town[]): Promise<DownloadTask[]> {
  const chosen = towns.map((chosenTown) => new DownloadTask(chosenTown));
  await DownloadManager.addTasks(chosen);
  return chosen;
}

test('a package goes on where the signal was lost, and is finished when it is unpacked', async () => {
  const finished = vi.fn();
  eventBus.on(DownloadEvent, finished);
  const toasts = recordToasts();
  answers = [partly('breaks', 400), partly('breaks', 300)];
  const [task] = await add(town());

  await task!.startDownload();
  expect([await partial(), task!.received, task!.status]).toEqual([400, 400, 0]);
  await task!.startDownload();
  expect([await partial(), task!.received, task!.status]).toEqual([700, 700, 0]);
  expect(await rows()).toMatchObject([
    { pac: '320832101', download: 0, path: 'layer/320832/320832101' },
  ]);
  expect(finished).not.toHaveBeenCalled();
  expect(toasts.splice(0)).toEqual(Array(2).fill('地图包下载中断，请在下载管理中继续'));

  await task!.startDownload();
  expect(toasts).toEqual([]);
  expect(asked).toEqual([0, 400, 700].map((from) => `bytes=${from}-${size - 1}`));
  expect(await rows()).toMatchObject([{ download: 1, decodesize: 800 }]);
  expect(task!.town.download).toBe(1);
  expect(finished).toHaveBeenCalledTimes(1);
  expect(await documents.size('gis/layer')).toBe(800);
  expect(await documents.size('gis/layer/320832/320832101/12/a.png')).toBe(800);
});

test('after a restart, a package goes on from what is on the phone', async () => {
  const bytes = packageOf('320832101') as Part;
  const cases: [where: string, content: Part, from: number | undefined][] = [
    ['gis/layer/M320832101temp0', bytes.slice(0, 500), 500],
    // All of it came, but was not unpacked any more.
    ['gis/layer/M320832101temp0', bytes, undefined],
    // More than there is to it is something else.
    ['gis/layer/M320832101temp0', new Uint8Array(size + 1), 0],
  ];
  await add(town());
  for (const [where, content, from] of cases) {
    asked = [];
    await documents.delete('gis/layer');
    await documents.write(where, content);
    await DatabaseManager.update('update layer set download = 0');
    const { DownloadManager: restartedManager } = await restarted<typeof Manager>(
      'services/workbench/offline/download_manager.ts',
    );
    const [task] = await restartedManager.allTasks();
    expect(task).toMatchObject({ status: 0, received: content.length });
    await task!.startDownload();
    expect(asked).toEqual(from === undefined ? [] : [`bytes=${from}-${size - 1}`]);
    expect(await rows()).toMatchObject([{ download: 1 }]);
    expect(await documents.size('gis/layer')).toBe(800);
  }
});

test('only the missing bytes are added to those that are there', async () => {
  const [task] = await add(town());
  const attempt = async (answer: (rest: Part) => Response) => {
    await documents.write('gis/layer/M320832101temp0', new Uint8Array(300));
    answers = [answer];
    await task!.startDownload();
    return partial();
  };
  const headers = { 'Content-Range': `bytes 0-${size - 1}/${size}` };
  expect(await attempt(() => new Response('网关错误', { status: 502 }))).toBe(300);
  expect(await attempt(() => Response.json({ code: 500, message: '文件不存在' }))).toBe(300);
  expect(await attempt(() => new Response(null, { status: 416 }))).toBe(300);
  const empty = { headers: { 'Content-Length': '0' } };
  expect(await attempt(() => new Response(null, empty))).toBe(300);
  expect(await attempt((rest) => new Response(rest, { status: 206, headers }))).toBe(300);
  expect(await attempt(() => Response.error())).toBe(300);
  // Everything from the start.
  expect(await attempt(() => new Response(packageOf('320832101') as Part))).toBe(0);
  expect(await rows()).toMatchObject([{ download: 1 }]);
});

test('a pause ends the transfer, and whatever follows it at once starts one only', async () => {
  const toasts = recordToasts();
  const [task] = await add(town());
  answers = [partly('waits', 400), partly('waits', 200)];
  task!.startDownload();
  await vi.waitFor(() => expect(task!.received).toBe(400));
  expect(task!.status).toBe(1);
  await DownloadManager.startTasks([task!]);
  await task!.stop();
  expect(task!.status).toBe(0);
  expect(asked).toHaveLength(1);

  task!.startDownload();
  await vi.waitFor(() => expect(task!.received).toBe(600));
  task!.stop();
  task!.startDownload();
  await task!.startDownload();
  expect(asked.slice(1)).toEqual([400, 600].map((from) => `bytes=${from}-${size - 1}`));
  expect(task!.town.download).toBe(1);
  expect(toasts).toEqual([]);
});

test('a pause that comes too late costs no second transfer', async () => {
  const [task] = await add(town());
  const { extractZipToDisk } = Wyxarchive;
  onTestFinished(() => {
    Wyxarchive.extractZipToDisk = extractZipToDisk;
  });
  let again: Promise<void> | undefined;
  Wyxarchive.extractZipToDisk = async (...paths) => {
    const isUnpacked = await extractZipToDisk(...paths);
    task!.stop();
    again = task!.startDownload();
    return isUnpacked;
  };
  await task!.startDownload();
  await again;
  expect(asked).toHaveLength(1);
  expect(await rows()).toMatchObject([{ download: 1 }]);
});

test('once the downloads are cleared, their files can go and nothing comes after', async () => {
  const chosen = await add(town(), town('320832102'));
  answers = [partly('waits', 400), partly('waits', 400)];
  await DownloadManager.startTasks(chosen);
  await vi.waitFor(() => expect(chosen.map(({ received }) => received)).toEqual([400, 400]));
  await DownloadManager.clear();
  await documents.delete('gis');
  await DatabaseManager.update('delete from layer');
  expect(await DownloadManager.allTasks()).toEqual([]);
  expect(await documents.size()).toBe(0);
});

test('a few packages come at a time, so that other pages keep a connection', async () => {
  const codes = ['101', '102', '103', '104', '105'].map((last) => `320832${last}`);
  const chosen = await add(...codes.map((pac) => town(pac)));
  answers = codes.map(() => partly('waits', 10));
  await DownloadManager.startTasks(chosen);
  await vi.waitFor(() => expect(asked).toHaveLength(3));
  // One that waits can be paused too.
  await chosen[3]!.stop();
  await chosen[0]!.stop();
  await vi.waitFor(() => expect(chosen[4]!.received).toBe(10));
  expect(chosen.map(({ status }) => status)).toEqual([0, 1, 1, 0, 1]);
  expect(asked).toHaveLength(4);
});

test('a damaged package is downloaded anew, not unpacked for ever', async () => {
  const [task] = await add(town());
  // The second one is the package of another town.
  for (const bytes of [new Uint8Array(size), packageOf('320832102') as Part]) {
    answers = [() => new Response(bytes)];
    await task!.startDownload();
    expect(task).toMatchObject({ status: 0, received: 0, town: { download: 0 } });
  }
  await task!.startDownload();
  expect(asked).toEqual([0, 0, 0].map((from) => `bytes=${from}-${size - 1}`));
  expect(await rows()).toMatchObject([{ download: 1 }]);
});

test('a package that finds no room keeps what has arrived, and the user is told', async () => {
  const toasts = recordToasts();
  const limitStorage = await useLimitedStorage();
  const tiles = { '320832101': { 'a.png': new Uint8Array(6_000_000) } };
  const zip = zipSync(tiles, { level: 0 }) as Part;
  const [task] = await add(town('320832101', { filesize: zip.length }));
  const rest = (_: Part, from: number) =>
    new Response(zip.slice(from), {
      status: 206,
      headers: { 'Content-Range': `bytes ${from}-${zip.length - 1}/${zip.length}` },
    });
  answers = [rest, rest];

  await limitStorage(3_000_000);
  await task!.startDownload();
  const arrived = task!.received;
  expect(arrived).toBeGreaterThan(1_000_000);
  expect(await partial()).toBe(arrived);
  // Now there is room for the package, but not for what is in it.
  await limitStorage(9_000_000);
  await task!.startDownload();
  expect(task).toMatchObject({ status: 0, received: zip.length, town: { download: 0 } });
  expect(toasts).toEqual(Array(2).fill('手机存储空间不足，请清理后重试'));
  await limitStorage();
  await task!.startDownload();
  expect(asked).toEqual([0, arrived].map((from) => `bytes=${from}-${zip.length - 1}`));
  expect(task!.town.download).toBe(1);
});

test('names that are no plain names never become paths', async () => {
  const names: Partial<Town>[] = [
    { fileid: '../../secret' },
    { fileid: 'a/b' },
    { fileid: '无' },
    { filename: '..\\a.zip' },
    { filename: '.zip' },
    { filename: '' },
    { pac: '../../..' },
    { pac: '3208' },
  ];
  const chosen = await add(...names.map((name) => town('320832101', name)), town('320832102'));
  await DownloadManager.startTasks(chosen);
  expect(await DownloadManager.allTasks()).toEqual([chosen.at(-1)]);
  expect(await rows()).toMatchObject([{ pac: '320832102' }]);
});

test('a town that is listed keeps its row and its download', async () => {
  const [task] = await add(town());
  await add(town('320832101', { name: '别名' }));
  expect(await rows()).toMatchObject([{ name: '稻香镇' }]);
  expect(await DownloadManager.allTasks()).toEqual([task]);
});

test('a package that was made anew under its old id starts over with its new size', async () => {
  const half = async () => {
    await documents.write('gis/layer/M320832101temp0', new Uint8Array(size / 2));
    asked = [];
  };
  // The phone learns of it from the list, or only from the answer to its request.
  const [listed] = await add(town('320832101', { filesize: size - 100 }));
  await half();
  const [task] = await add(town());
  expect([task!.received, listed!.town.download]).toEqual([0, 0]);
  await DownloadManager.deleteTask(task!);
  for (const filesize of [size - 100, size + 100]) {
    const [older] = await add(town('320832101', { filesize }));
    await half();
    await older!.startDownload();
    expect(asked).toEqual([`bytes=${size / 2}-${filesize - 1}`, `bytes=0-${size - 1}`]);
    expect(await rows()).toMatchObject([{ download: 1, filesize: size }]);
    await DownloadManager.deleteTask(older!);
  }
});

test('a newer package of a town takes the place of the older one when it is unpacked', async () => {
  const [older] = await add(town());
  await older!.startDownload();
  // One that came and went before it was unpacked.
  await add(town('320832101', { fileid: 'O320832101', filename: 'other.zip' }));
  await documents.write('gis/layer/O320832101temp0', new Uint8Array(size));
  const [newer] = await add(town('320832101', { fileid: 'N320832v02', filename: '320832v02.zip' }));
  expect(await DownloadManager.allTasks()).toEqual([newer]);
  expect(await rows()).toMatchObject([{ fileid: 'M320832101', download: 1 }]);
  await newer!.startDownload();
  expect(await rows()).toMatchObject([
    { fileid: 'N320832v02', download: 1, path: 'layer/320832/320832v02' },
  ]);
  expect(await documents.size('gis/layer')).toBe(800);
});

test('a package that is deleted while it arrives does not come back', async () => {
  const [task] = await add(town());
  answers = [partly('waits', 400)];
  task!.startDownload();
  await vi.waitFor(() => expect(task!.received).toBe(400));
  await DownloadManager.deleteTask(task!);
  expect(task!.status).toBe(0);
  expect([await rows(), await DownloadManager.allTasks()]).toEqual([[], []]);
  expect(await documents.size()).toBe(0);
});

test('the outline of a county goes with its last package', async () => {
  const chosen = await add(town(), town('320832102'));
  await DatabaseManager.insert("insert into geoserver (pac) values ('320832')");
  const outlines = () => DatabaseManager.query('select pac from geoserver');
  for (const task of chosen) await task.startDownload();
  const deleted = vi.fn();
  eventBus.on(DownloadEvent, deleted);

  await DownloadManager.deleteTask(chosen[0]!);
  expect(await outlines()).toHaveLength(1);
  expect(await documents.size('gis/layer/320832')).toBe(800);
  // What somebody else has deleted is deleted.
  await documents.delete('gis/layer');
  await DownloadManager.deleteTask(chosen[1]!);
  expect([await outlines(), await rows(), await DownloadManager.allTasks()]).toEqual([[], [], []]);
  expect(deleted).toHaveBeenCalledTimes(2);
});
