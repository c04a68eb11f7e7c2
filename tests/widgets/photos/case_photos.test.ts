import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { isLoading } from '@/controller/event/loading_event';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { proposalPhotos } from '@/pages/workBench/policyTasks/proposal_photos';
import { documents, temporary } from '@/platform/folders';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { fileToBase64 } from '@/utils/base64';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { CasePhotos } from '@/widgets/photos/case_photos';
import { DirectPhotos } from '@/widgets/photos/direct_photos';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import { toggle } from '@/widgets/photos/selected_photos';
import { UploadStatus } from '@/widgets/photos/upload_status';
import type { State } from '../../../gateway';
import { answerAt, answerRequests, useSignedInGateway } from '../../support/gateway';
import { drawPicture } from '../../support/pictures';
import { recordToasts } from '../../support/toasts';

const [panorama, closeUp] = ['41', '42'];
const picture = new File([await drawPicture(60, 40)], 'IMG_1.jpg');

let number: string;
let count = 0;

beforeEach(async () => {
  number = `1313208322026${String(++count).padStart(6, '0')}`;
  await AuthService.saveUserInfo(
    UserInfo.fromJson({ userCode: 'lihua', userName: '李华', comCode: '32083200' }),
  );
  await OfflineService.creatTable();
});

const caseOf = (options: Partial<CasePhotos['options']> = {}, Photos = CasePhotos) =>
  new Photos({
    number,
    archive: proposalPhotos(number),
    canEdit: ({ flag }) => flag !== '1',
    ...options,
  });

async function open(options?: Partial<CasePhotos['options']>): Promise<CasePhotos> {
  const photos = caseOf(options);
  await photos.load();
  return photos;
}

/** As after a start of the application, which knows only what lies on the phone. */
function restart(): Promise<CasePhotos> {
  PhotoUpload.of(number).photos = [];
  return open();
}

const groupOf = (photos: CasePhotos, code: string) =>
  photos.groups.find(({ itemResult }) => itemResult!.codeCode === code)!;

const take = (photos: CasePhotos, code: string, amount = 1) =>
  photos.add(
    Array.from({ length: amount }, () => ({
      imageDataModel: groupOf(photos, code),
      file: picture,
      latitude: '33.02',
      longitude: '119.04',
      directionangle: '86',
    })),
  );

const rows = () =>
  DatabaseManager.query('select * from file where beforePolicyNum = ? order by id', [number]);

/** Lets some requests fail, and counts what arrives. */
function disturb(fails: (request: Request, body: string) => boolean, { arrives = false } = {}) {
  const gateway = netUtils.fetch;
  answerRequests(async (request) => {
    const isLost = fails(request, await request.clone().text());
    const answer = isLost && !arrives ? null : await gateway(request);
    if (isLost || !answer) throw new TypeError('Failed to fetch');
    return answer;
  });
}

const sentTo = (requests: Request[], url: string) =>
  Promise.all(requests.filter((request) => request.url === url).map((request) => request.json()));

test('photos taken offline wait on the phone, and each is filed once', async () => {
  const { state, requests } = await useSignedInGateway();
  const photos = await open();
  await take(photos, panorama, 2);
  await take(photos, closeUp);
  expect(photos.upload.totalCount).toBe(3);
  const names = (await rows()).map(({ fileName }) => String(fileName));
  expect(new Set(names).size).toBe(3);
  expect(await documents.size(`gis/images/${number}`)).toBe(3 * picture.size);
  expect(await sentTo(requests, Api.FILE_UPLOAD)).toEqual([]);

  const again = await restart();
  expect(groupOf(again, panorama).imageList).toHaveLength(2);
  disturb((request, body) => request.url === Api.FILE_UPLOAD && body.includes(names[1]!));
  await again.send(true);
  const { upload } = again;
  expect(upload.status).toBe(UploadStatus.finished);
  expect([upload.successList.length, upload.failList.length, upload.totalCount]).toEqual([2, 1, 3]);
  const [saved, ...others] = await sentTo(requests, Api.FILE_SAVE);
  expect(others).toEqual([]);
  expect(saved).toMatchObject({
    proposalno: number,
    standardflag: '1',
    userCode: 'lihua',
    fileList: [
      { fileName: names[0], fileTypeCode: panorama, origin: 'APP', latitude: '33.02' },
      { fileName: names[2], fileTypeCode: closeUp },
    ],
  });
  expect((await rows()).map(({ fileName }) => fileName)).toEqual([names[1]]);
  expect(await documents.size(`gis/images/${number}`)).toBe(picture.size);
  await vi.waitFor(() => expect(upload.status).toBe(UploadStatus.idle));
  expect(upload.totalCount).toBe(1);
  expect(state.photos.filter(({ businessno }) => businessno === number)).toHaveLength(2);
});

test.each([
  { what: 'the call is lost', arrives: false, restarts: true },
  { what: 'its answer is lost', arrives: true, restarts: true },
  { what: 'its answer is lost', arrives: true, restarts: false },
])(
  'when photos can’t be filed because $what, they are neither sent nor filed twice',
  async ({ arrives, restarts }) => {
    const { state, requests } = await useSignedInGateway();
    const gateway = netUtils.fetch;
    const photos = await open();
    await take(photos, panorama, 2);
    disturb(({ url }) => [Api.FILE_SAVE, Api.FILE_QUERY].includes(url), { arrives });
    await photos.send(true);
    expect(photos.upload.failList).toHaveLength(2);
    expect(photos.upload.photos.every(({ fileId }) => fileId === '')).toBe(true);
    expect((await rows()).every(({ fileId }) => String(fileId).startsWith('F'))).toBe(true);

    // Nor are they while nobody knows what is filed.
    netUtils.fetch = gateway;
    disturb(({ url }) => url === Api.FILE_QUERY);
    await photos.send(true);
    expect(photos.upload.failList).toHaveLength(2);

    netUtils.fetch = gateway;
    const next = restarts ? await restart() : photos;
    await next.send(true);
    expect(next.upload.failList).toEqual([]);
    expect(await rows()).toEqual([]);
    expect(groupOf(next, panorama).imageList).toHaveLength(2);
    expect(await sentTo(requests, Api.FILE_UPLOAD)).toHaveLength(2);
    expect(state.photos.filter(({ businessno }) => businessno === number)).toHaveLength(2);
  },
);

test.each([true, false])(
  'a lost answer is made up for at once, working offline: %s',
  async (isOffline) => {
    const { requests } = await useSignedInGateway();
    const toasts = recordToasts();
    const photos = await open({ isOffline });
    disturb(({ url }) => url === Api.FILE_SAVE, { arrives: true });
    await take(photos, panorama, 2);
    await photos.send(true);
    expect(groupOf(photos, panorama).imageList!.every(({ fileId }) => fileId)).toBe(true);
    expect([await rows(), photos.upload.failList]).toEqual([[], []]);
    expect(await sentTo(requests, Api.FILE_SAVE)).toHaveLength(isOffline ? 1 : 2);
    expect(toasts).not.toContain('影像资料上传失败!');
  },
);

const lostAnswers = [
  { what: 'was filed without an answer', isFiledFirst: false },
  { what: 'is filed, when that isn’t answered', isFiledFirst: true },
];

/** A photo that the gateway has, whatever the phone knows, and a signal that loses the next answer. */
async function useUnansweredPhoto(isFiledFirst: boolean) {
  const { state } = await useSignedInGateway();
  const gateway = netUtils.fetch;
  const photos = await open();
  await take(photos, panorama);
  const lose = () =>
    disturb(({ url }) => [Api.FILE_SAVE, Api.FILE_QUERY, Api.CHANGEMATERIATYPE].includes(url), {
      arrives: true,
    });
  if (!isFiledFirst) lose();
  await photos.send(true);
  netUtils.fetch = gateway;
  if (isFiledFirst) lose();
  const [photo] = groupOf(photos, panorama).imageList!;
  expect(Boolean(photo!.fileId)).toBe(isFiledFirst);
  const filed = () => state.photos.filter(({ businessno }) => businessno === number);
  expect(filed()).toHaveLength(1);
  return { photos, photo: photo!, filed, gateway };
}

test.each(lostAnswers)('a photo that $what stays deleted', async ({ isFiledFirst }) => {
  const { photos, photo, filed, gateway } = await useUnansweredPhoto(isFiledFirst);
  const thumbnail = `photos/100/${photo.fileId || `${photo.filePath}/1`}`;
  await temporary.write(thumbnail, 'small');
  const toasts = recordToasts();
  await photos.delete([photo]);
  if (isFiledFirst) {
    expect(toasts).not.toContain('删除失败');
    netUtils.fetch = gateway;
    await photos.delete([photo]);
  }
  expect([filed(), groupOf(photos, panorama).imageList]).toEqual([[], []]);
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('删除成功'));
  await vi.waitFor(async () => expect(await temporary.size(thumbnail)).toBe(0));
  expect(groupOf(await restart(), panorama).imageList).toEqual([]);
});

test.each(lostAnswers)('a photo that $what stays under its new type', async ({ isFiledFirst }) => {
  const { photos, photo, filed, gateway } = await useUnansweredPhoto(isFiledFirst);
  const dialog = vi.spyOn(ShowDialogPage, 'showBatchDialog').mockResolvedValue();
  toggle(photos.selectList, groupOf(photos, panorama), photo);
  photos.askToMove();
  const [, , move] = dialog.mock.lastCall!;
  dialog.mockRestore();
  await move(closeUp);
  if (isFiledFirst) {
    expect(photos.selectList).toHaveLength(1);
    netUtils.fetch = gateway;
    expect(await photos.isComplete()).toBe(true);
  }
  expect(filed()).toMatchObject([{ typecode: closeUp }]);
  expect(groupOf(photos, closeUp).imageList).toEqual([photo]);
  expect(groupOf(await restart(), closeUp).imageList).toHaveLength(1);
});

test('a case has one run, which screens that open later find at work', async () => {
  const { requests } = await useSignedInGateway();
  const photos = await open();
  await take(photos, panorama, 3);
  const gateway = netUtils.fetch;
  let goOn = () => {};
  const pause = new Promise<void>((resolve) => {
    goOn = resolve;
  });
  answerRequests(async (request) => {
    if (request.url === Api.FILE_UPLOAD) await pause;
    return gateway(request);
  });
  const run = photos.send(true);
  const reopened = await open();
  expect(reopened.upload.status).toBe(UploadStatus.running);
  const toasts = recordToasts();
  reopened.setOffline(false);
  expect(reopened.isOffline).toBe(true);
  await vi.waitFor(() => expect(toasts).toEqual(['正在上传图片中，请稍后操作！']));
  goOn();
  await Promise.all([run, reopened.send(true)]);
  const filed = groupOf(reopened, panorama).imageList!;
  expect(filed.map(({ fileId }) => Boolean(fileId))).toEqual([true, true, true]);
  expect(await sentTo(requests, Api.FILE_UPLOAD)).toHaveLength(3);
  expect(await sentTo(requests, Api.FILE_SAVE)).toHaveLength(1);
});

test('a stopped run files what it has sent, and goes on when it is started again', async () => {
  const { requests } = await useSignedInGateway();
  const photos = await open();
  await take(photos, panorama, 3);
  let uploads = 0;
  disturb(({ url }) => {
    if (url === Api.FILE_UPLOAD && ++uploads === 2) photos.send(false);
    return false;
  });
  await photos.send(true);
  const [filed] = await sentTo(requests, Api.FILE_SAVE);
  const left = await rows();
  expect([filed.fileList.length, left.length]).toEqual([2, 1]);

  const restarted = photos.send(true);
  photos.send(false);
  photos.send(true);
  await restarted;
  expect(await rows()).toEqual([]);
  expect(await sentTo(requests, Api.FILE_UPLOAD)).toHaveLength(3);
});

/** While a photo is under way its user signs out, and the next one signs in. */
const changeUsers = ({ tokens }: State) =>
  answerAt(Api.FILE_UPLOAD, async (request, ask) => {
    const answer = await ask(request);
    await AuthService.loginOut();
    tokens.set('T2', 'zhouping');
    await AuthService.setToken('T2');
    return answer;
  });

test('photos that are sent directly end with their user’s session', async () => {
  const { state, requests } = await useSignedInGateway();
  const photos = caseOf({}, DirectPhotos);
  await photos.load();
  changeUsers(state);
  await take(photos, panorama, 2);
  expect(await sentTo(requests, Api.FILE_UPLOAD)).toHaveLength(1);
  expect(await sentTo(requests, Api.FILE_SAVE)).toEqual([]);
});

test('a run ends when its user signs out, and files nothing for the next one', async () => {
  const { state, requests } = await useSignedInGateway();
  const photos = await open();
  await take(photos, panorama, 2);
  const goOn = changeUsers(state);
  requests.length = 0;
  await photos.send(true);
  expect(requests.map(({ headers }) => headers.get('Authorization'))).toEqual(['T1']);
  goOn();
  await (await open()).send(true);
  expect(await rows()).toEqual([]);
  expect(await sentTo(requests, Api.FILE_UPLOAD)).toHaveLength(2);
});

test('a photo without a file, or of a type that is no more, stays out of a run', async () => {
  await useSignedInGateway();
  const photos = await open();
  await take(photos, panorama, 2);
  await documents.delete(photos.upload.photos[0]!.filePath!);
  await DatabaseManager.update('update file set fileTypeCode = ? where beforePolicyNum = ?', [
    '77',
    number,
  ]);
  Object.assign(photos.upload.photos[1]!, { typecode: '77' });
  await photos.send(true);
  const { successList, failList } = photos.upload;
  expect([...successList, ...failList]).toEqual([]);
  expect(await rows()).toHaveLength(2);
});

test('sent at once, a photo that doesn’t arrive stays and waits, and the others go on', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const photos = await open({ isOffline: false });
  let uploads = 0;
  disturb(({ url }) => url === Api.FILE_UPLOAD && ++uploads === 1);
  await take(photos, panorama, 2);
  const waiting = groupOf(photos, panorama).imageList!.map(({ fileId }) => !fileId);
  expect(waiting).toEqual([true, false]);
  expect(photos.upload.totalCount).toBe(1);
  expect(await sentTo(requests, Api.FILE_SAVE)).toHaveLength(1);
  await vi.waitFor(() => expect(toasts).toContain('影像资料上传失败!'));
});

test('photos are named after their type and the moment, each differently', async () => {
  await useSignedInGateway();
  const photos = await open();
  groupOf(photos, panorama).itemResult!.codecname = '全景/远景';
  vi.useFakeTimers({ now: 1_790_000_000_000, toFake: ['Date'] });
  await take(photos, panorama, 2);
  expect(photos.upload.photos.map(({ fileName }) => fileName)).toEqual([
    'app影像资料全景／远景1790000000000.jpg',
    'app影像资料全景／远景1790000000001.jpg',
  ]);
});

test('a full phone is told, and keeps nothing by halves', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const photos = await open();
  await take(photos, closeUp);
  const change = vi
    .spyOn(DatabaseManager, 'getCurrentDB')
    .mockRejectedValue(new Error('SQLITE_FULL: sqlite3 result code 13: database or disk is full'));
  await take(photos, panorama);
  await photos.delete(groupOf(photos, closeUp).imageList!);
  change.mockRestore();
  const message = '手机存储空间不足，请清理后重试';
  await vi.waitFor(() => expect(toasts).toEqual([message, message]));
  expect(groupOf(photos, panorama).imageList).toEqual([]);
  expect(await documents.size(`gis/images/${number}`)).toBe(0);
  expect(isLoading()).toBe(false);
});

test('a phone that is too full to note what was uploaded still sends its photos', async () => {
  const { state } = await useSignedInGateway();
  const photos = await open();
  await take(photos, panorama, 2);
  await DatabaseManager.createTab(
    "create trigger full before update on file begin select raise(abort, 'SQLITE_FULL'); end",
  );
  await photos.send(true);
  await DatabaseManager.createTab('drop trigger full');
  expect(state.photos.filter(({ businessno }) => businessno === number)).toHaveLength(2);
  expect([await rows(), await documents.size(`gis/images/${number}`)]).toEqual([[], 0]);
});

test('photos of an older store become photos of the phone; the others stay there', async () => {
  await useSignedInGateway();
  const key = `${number}_32083200`;
  const base64Image = await fileToBase64(picture);
  const old = [
    { fileName: '稻田.jpg', typecode: panorama, base64Image, latitude: '33.02', longitude: '119' },
    { fileName: '', typecode: closeUp, base64Image },
    { fileName: '损坏.jpg', typecode: panorama, base64Image: '%' },
  ];
  const box = CacheManager.open('IMAGECACHEBOXNAME');
  await box.save(
    key,
    old.map((photo) => JSON.stringify(photo)),
  );
  const photos = await open();
  expect(await rows()).toMatchObject([
    { fileName: '稻田.jpg', fileTypeCode: panorama, latitude: '33.02', standardflag: '1' },
    { fileName: expect.stringMatching(/^app影像资料\d+\.jpg$/), fileTypeCode: closeUp },
  ]);
  expect(photos.upload.totalCount).toBe(2);
  expect(await box.get<string[]>(key)).toEqual([expect.stringContaining('损坏.jpg')]);
  expect(await documents.size(`gis/images/${number}`)).toBe(2 * picture.size);
});

/** Two photos at the gateway, then one on the phone, all selected. */
async function openSelected() {
  const photos = await open();
  await take(photos, panorama, 2);
  await photos.send(true);
  await take(photos, panorama);
  photos.toggleBatch();
  const group = groupOf(photos, panorama);
  for (const photo of group.imageList!) toggle(photos.selectList, group, photo);
  return photos;
}

const refusal = (path: string) => {
  const gateway = netUtils.fetch;
  answerRequests((request) =>
    request.url === path
      ? Response.json({ rtnCode: '9999', rtnMsg: '投保单已提交核保' })
      : gateway(request),
  );
};

test('selected photos move to another type, those on the phone also against the gateway', async () => {
  const { state } = await useSignedInGateway();
  const photos = await openSelected();
  const dialog = vi.spyOn(ShowDialogPage, 'showBatchDialog').mockResolvedValue();
  photos.askToMove();
  const [summary, , move] = dialog.mock.lastCall!;
  dialog.mockRestore();
  expect(summary).toBe('标的全景照片: 3张, ');

  await move(closeUp);
  expect(groupOf(photos, closeUp).imageList).toHaveLength(3);
  expect([photos.isBatch, photos.selectList]).toEqual([false, []]);
  const types = state.photos.filter(({ businessno }) => businessno === number);
  expect(types.map(({ typecode }) => typecode)).toEqual([closeUp, closeUp]);
  expect(await rows()).toMatchObject([{ fileTypeCode: closeUp }]);

  // A colleague has deleted one of them, so the gateway refuses to move any.
  state.photos.pop();
  const group = groupOf(photos, closeUp);
  for (const photo of group.imageList!) toggle(photos.selectList, group, photo);
  await move(panorama);
  expect(group.imageList).toHaveLength(1);
  expect(await rows()).toMatchObject([{ fileTypeCode: panorama }]);
  // The next run files it under its new type.
  await photos.send(true);
  expect(state.photos.at(-1)).toMatchObject({ typecode: panorama });
});

test('deleting asks once for all, and those on the phone go also against the gateway', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const photos = await openSelected();
  const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  photos.askToDelete();
  const [question, confirm] = dialog.mock.lastCall!;
  dialog.mockRestore();
  expect(question).toBe('已选影像类型资料数：3\n删除后不可恢复，请确认是否继续删除？');

  refusal(Api.FILE_SAVE);
  await confirm();
  await vi.waitFor(() => expect(toasts).toContain('删除失败'));
  const left = groupOf(photos, panorama).imageList!;
  expect(left.map(({ fileId }) => Boolean(fileId))).toEqual([true, true]);
  expect([await rows(), await documents.size(`gis/images/${number}`)]).toEqual([[], 0]);
  expect(photos.selectList).toEqual([]);
  photos.askToDelete();
  await vi.waitFor(() => expect(toasts).toContain('请先选择影像资料'));
});

test('without the types there is nothing to photograph, until they are asked for again', async () => {
  const { state } = await useSignedInGateway();
  const gateway = netUtils.fetch;
  await CacheManager.openOffline().clear('harvo_offline_box');
  disturb(() => true);
  const photos = await open();
  expect([photos.hasFailed, photos.groups]).toEqual([true, []]);
  netUtils.fetch = gateway;
  state.photos.push(
    ...['10', '2', '1'].map((serial) => ({
      businessno: number,
      fileId: `F${serial}`,
      fileName: `${serial}.jpg`,
      typecode: panorama!,
      serialno: Number(serial),
    })),
  );
  await photos.load();
  const order = groupOf(photos, panorama).imageList!.map(({ serialno }) => serialno);
  expect([photos.hasFailed, order]).toEqual([false, ['1', '10', '2']]);
});

test('who looks at a case is told when its photos can’t be had', async () => {
  await useSignedInGateway();
  const gateway = netUtils.fetch;
  disturb(({ url }) => url === Api.FILE_QUERY);
  const photos = await open({ isReadOnly: true, hidesEmpty: true });
  expect(photos.hasFailed).toBe(true);
  netUtils.fetch = gateway;
  await photos.load();
  expect(photos.hasFailed).toBe(false);
});

test('what waits follows a proposal to its final number, and nothing is filed under the old one', async () => {
  const { state } = await useSignedInGateway();
  const photos = await open();
  await take(photos, panorama, 3);
  const run = photos.send(true);
  const final = `${number}9`;
  const save = vi.fn(async () => {
    expect(photos.upload.status).toBe(UploadStatus.finished);
    return final;
  });
  expect(await PhotoUpload.renumber(number, save)).toBe(final);
  await run;
  expect(await rows()).toEqual([]);
  const filed = state.photos.filter(({ businessno }) => businessno === number).length;
  expect(filed).toBeLessThan(3);
  number = final;
  const saved = await open();
  expect(saved.upload.totalCount).toBe(3 - filed);
  await saved.send(true);
  expect(state.photos.filter(({ businessno }) => businessno === final)).toHaveLength(3 - filed);
});

test('a case says that the photos of the gateway are missing, until they have come', async () => {
  await useSignedInGateway();
  const gateway = netUtils.fetch;
  disturb(({ url }) => url === Api.FILE_QUERY);
  const photos = await open();
  await take(photos, panorama);
  expect([photos.isPartial, groupOf(photos, panorama).imageList!.length]).toEqual([true, 1]);
  expect(await photos.isComplete()).toBe(false);
  netUtils.fetch = gateway;
  expect(await photos.isComplete()).toBe(true);
  expect(photos.isPartial).toBe(false);
  expect((await open({ archive: undefined })).isPartial).toBe(false);
});

test('photos of a case that the gateway doesn’t know stay on the phone', async () => {
  const { requests } = await useSignedInGateway();
  // Their types are there since the last time.
  await open();
  requests.length = 0;
  const photos = await open({ archive: undefined, isOffline: false });
  await take(photos, panorama);
  expect([requests, (await rows()).length]).toEqual([[], 1]);
  // As the map does.
  await DatabaseManager.insert(
    'insert into file (fileAbsolutePath, fileName, fileTypeCode, beforePolicyNum) values (?, ?, ?, ?)',
    ['images/GIS1.jpg', 'GIS1.jpg', panorama, number],
  );
  await photos.loadPhone();
  const names = groupOf(photos, panorama).imageList!.map(({ fileName }) => fileName);
  expect(names).toEqual([expect.stringContaining('标的全景照片'), 'GIS1.jpg']);
});
