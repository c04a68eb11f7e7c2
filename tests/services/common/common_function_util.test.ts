import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { documents, temporary } from '@/platform/folders';
import { CommonFunctionUtil } from '@/services/common/common_function_util';
import { PermissionsUtil } from '@/utils/permissions_util';
import { answerRequests } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';

const load = (latitude: string, longitude: string, options = {}) =>
  CommonFunctionUtil.fileLoad('01', '验标', '86', 'AAAA', 'a.jpg', latitude, longitude, options);

test('an uploaded photo keeps its position, and is the application’s own only with one', async () => {
  const folders: unknown[] = [];
  answerRequests(async (request) => {
    const { busType, filePath } = await request.json();
    folders.push([busType, filePath]);
    return Response.json({ fileId: 'F1', fileUrl: '/F1' });
  });
  const photo = await load('33.02', '119.03', { filePath: '/own' });
  expect(photo?.toJson()).toEqual({
    dealflag: null,
    familyname: null,
    familyno: null,
    fileBase64: null,
    fileId: 'F1',
    fileName: 'a.jpg',
    fileTypeCode: '01',
    fileUrl: '/F1',
    picName: null,
    latitude: '33.02',
    longitude: '119.03',
    directionangle: '86',
    origin: 'APP',
  });
  expect(await load('33.02', '')).toMatchObject({ latitude: '33.02', origin: null });
  expect(folders).toEqual([
    ['prpall', '/own'],
    ['prpall', expect.stringMatching(/^\/\d{4}\/\d\d\/\d\d$/)],
  ]);
});

test('a photo that is not in the store is named, and gives nothing', async () => {
  const toasts = recordToasts();
  const errorCallback = vi.fn();
  for (const [status, calls] of [
    [200, 0],
    [500, 1],
  ] as const) {
    answerRequests(() => Response.json({}, { status }));
    expect(await load('', '', { errorCallback })).toBeNull();
    await vi.waitFor(() => expect(toasts.at(-1)).toBe('验标图片上传失败,请重新上传'));
    expect(errorCallback).toHaveBeenCalledTimes(calls);
  }
});

/** Lets the user choose that many files in the browser's file chooser; none is to cancel it. */
function chooseFiles(count: number, content = 'GIF89a'): HTMLInputElement[] {
  const choosers: HTMLInputElement[] = [];
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    choosers.push(this);
    const chosen = new DataTransfer();
    for (let i = 1; i <= count; i++) chosen.items.add(new File([content], `${i}.jpg`));
    this.files = chosen.files;
    this.dispatchEvent(new Event(count ? 'change' : 'cancel'));
  });
  return choosers;
}

test('the album gives as many photos as are wanted, in order', async () => {
  const toasts = recordToasts();
  const picked: string[][] = [];
  const callback = (photos: File[]) => picked.push(photos.map(({ name }) => name));

  const choosers = chooseFiles(4);
  await CommonFunctionUtil.pickImageMulti(callback, { maxCount: 3 });
  await vi.waitFor(() => expect(toasts).toEqual(['一次最多选择3张图片，其余的未添加']));
  await CommonFunctionUtil.pickImageMulti(callback);
  chooseFiles(1);
  await CommonFunctionUtil.pickImageMulti(callback, { maxCount: 1 });
  chooseFiles(0);
  await CommonFunctionUtil.pickImageMulti(callback);

  expect(picked).toEqual([
    ['1.jpg', '2.jpg', '3.jpg'],
    ['1.jpg', '2.jpg', '3.jpg', '4.jpg'],
    ['1.jpg'],
  ]);
  expect(toasts).toHaveLength(1);
  expect(choosers.map(({ multiple }) => multiple)).toEqual([true, true]);
  expect(choosers[0]).toMatchObject({ type: 'file', accept: 'image/*', isConnected: false });
});

test('the camera gives one photo', async () => {
  const callback = vi.fn();
  const choosers = chooseFiles(1);
  await CommonFunctionUtil.camera(callback);
  expect(choosers[0]).toMatchObject({ multiple: false, capture: 'environment' });
  expect(callback).toHaveBeenCalledExactlyOnceWith([expect.objectContaining({ name: '1.jpg' })]);
});

test.for([
  ['that the phone lists and cannot give', ''],
  ['that is none', '被保险人姓名,证件号码'],
])('a photo %s is told, and not added', async ([, content]) => {
  const toasts = recordToasts();
  const callback = vi.fn();
  chooseFiles(2, content);
  await CommonFunctionUtil.pickImageMulti(callback);
  await vi.waitFor(() => expect(toasts).toEqual(['2张图片无法读取，未添加']));
  expect(callback).not.toHaveBeenCalled();
});

test('whoever refused album or camera for good learns where to change that', async () => {
  vi.spyOn(navigator.permissions, 'query').mockImplementation(async ({ name }) => {
    return { state: `${name}` === 'storage' ? 'prompt' : 'denied' } as PermissionStatus;
  });
  const toasts = recordToasts();
  const callback = vi.fn();
  await CommonFunctionUtil.pickImageMulti(callback);
  await CommonFunctionUtil.camera(callback);
  await vi.waitFor(() =>
    expect(toasts).toEqual([
      '无法访问相册，请在设置中打开相册权限',
      '无法访问相机，请在设置中打开相机权限',
    ]),
  );
  expect(document.querySelector('input')).toBeNull();
  expect(await PermissionsUtil.requestPermissions(['photos', 'storage'])).toBe(true);
  expect(await PermissionsUtil.requestPermissions(['photos', 'camera'])).toBe(false);
});

test('clearing the cache spares what the user downloaded or entered', async () => {
  const boxes = [CacheManager.openCache(), CacheManager.openData(), CacheManager.openOffline()];
  for (const box of boxes) await box.save('key', 'kept');
  await temporary.write('compressed/1.jpg', 'photo');
  await documents.write('gis/index.html', 'map');
  await CommonFunctionUtil.clearCache();
  expect(await Promise.all(boxes.map((box) => box.get('key')))).toEqual([null, 'kept', 'kept']);
  expect(await temporary.size()).toBe(0);
  expect(await documents.size()).toBe(3);
});

test('a temporary file that is in use does not keep the cached answers', async () => {
  await temporary.write('a.jpg', 'photo');
  const file = await (await temporary.directory()).getFileHandle('a.jpg');
  const writable = await file.createWritable();
  await CacheManager.openCache().save('key', 'cached');
  await CommonFunctionUtil.clearCache();
  expect(await temporary.size()).toBe(5);
  expect(await CacheManager.openCache().get('key')).toBeNull();
  await writable.abort();
});

test('the birth date in an identity number', () => {
  expect(CommonFunctionUtil.computedBir('320832196805123427')).toBe('1968-05-12');
  expect(CommonFunctionUtil.computedBir('320832680512342')).toBe('1968-05-12');
  expect(CommonFunctionUtil.computedBir('3208321968051')).toBe('');
});
