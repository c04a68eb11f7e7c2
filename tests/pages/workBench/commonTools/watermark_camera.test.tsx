import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DatabaseManager } from '@/controller/db/database_manager';
import { navigator as screens } from '@/controller/router/navigator';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import {
  openWatermarkCamera,
  type WatermarkCameraParameters,
  WatermarkCameraSelectType,
} from '@/pages/workBench/commonTools/watermark_camera';
import { documents } from '@/platform/folders';
import { settings } from '@/platform/settings';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { decodeBase64 } from '@/utils/base64';
import { DateFormat, DateUtil } from '@/utils/date_util';
import { answerRequests, useSampleGateway } from '../../../support/gateway';
import { answerPermission, movePhone } from '../../../support/position';
import { openMainPage } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const { savePhotos, selectUpload, takeForGIS, saveToLocal } = WatermarkCameraSelectType;
const button = (name: string) => page.getByRole('button', { name, exact: true });
const database = { dbNmae: 'hesuitong.db' };
const rows = () => DatabaseManager.query('select * from file order by fileName', null, database);
let toasts: string[];

beforeEach(async () => {
  settings.aesKey = '0123456789abcdef';
  await AuthService.setToken('T1');
  const user = { usercode: 'u1', username: '李华', comCode: '32083200' };
  await AuthService.saveUserInfo(Object.assign(UserInfo.signedOut(), user));
  await OfflineService.creatTable_camera();
  await answerPermission('granted');
  await movePhone(33.024817, 119.036254);
  useSampleGateway();
  toasts = recordToasts();
  await openMainPage();
});

afterEach(leave);

async function leave(): Promise<void> {
  screens.pop();
  await vi.waitFor(() => expect(screens.screens).toHaveLength(1));
}

/** Opens the camera and waits for its view and, unless told otherwise, for the place. */
async function open<T extends WatermarkCameraSelectType>(
  type: T,
  parameters: WatermarkCameraParameters = {},
  place = '纬度:',
) {
  const result = openWatermarkCamera(type, parameters);
  // The one before may still be moving away.
  await vi.waitFor(() => expect(screens.screens).toEqual(screens.open));
  await vi.waitFor(() => expect(document.querySelector('video')?.videoWidth).toBe(1920));
  if (place) await expect.element(page.getByText(place)).toBeVisible();
  return { result };
}

async function take(): Promise<void> {
  await button('拍照').click();
  await expect.element(button('保存')).toBeVisible();
}

async function save(): Promise<void> {
  const count = toasts.length;
  await button('保存').click();
  await vi.waitFor(() => expect(toasts.length).toBeGreaterThan(count));
}

async function sizeOf(picture: Blob) {
  const { width, height } = await createImageBitmap(picture);
  return [width, height];
}

test('photos are kept in the album one after the other', async () => {
  await open(savePhotos, {}, '江苏省淮安市泽安县稻香镇新圩村');
  for (let count = 0; count < 2; count++) {
    await take();
    await save();
    await expect.element(button('拍照')).toBeVisible();
  }
  expect(toasts).toEqual(['保存成功', '保存成功']);
  await take();
  history.back();
  await expect.element(button('拍照')).toBeVisible();
  const [first, second] = await rows();
  expect(first).toMatchObject({
    fileAbsolutePath: `cameraimages/camera/${first?.fileName}`,
    fileName: expect.stringMatching(/^u1\d{14}\.jpg$/),
    latitude: '33.024817',
    longitude: '119.036254',
    userCode: 'u1',
    userName: '李华',
    loginComCode: '32083200',
    directionangle: '0.0',
    creatTime: DateUtil.getNowDateStr(DateFormat.ZH_YEAR_MONTH_DAY),
    aspectRatio: '1.7777777777777777',
  });
  for (const { fileAbsolutePath } of [first!, second!]) {
    expect(await sizeOf((await documents.read(String(fileAbsolutePath)))!)).toEqual([1920, 1296]);
  }
});

test('who asked for a photo gets it with its place and direction', async () => {
  const upload = await open(selectUpload);
  // The phone is upright, and looks to the east.
  const turned = { alpha: 270, beta: 90, gamma: 0, absolute: true };
  dispatchEvent(new DeviceOrientationEvent('deviceorientationabsolute', turned));
  await take();
  await save();
  const { path, ...facts } = (await upload.result)!;
  expect(facts).toEqual({ lat: '33.024817', lng: '119.036254', directionangle: '88.0' });
  expect(path).toMatch(/^cameraimages\/camera\/u1\d{14}\.jpg$/);
  expect(await sizeOf((await documents.read(path))!)).toEqual([1920, 1296]);

  const target = { lat: '33.0249', lng: '', name: '3号地块' };
  const gis = await open(takeForGIS, target, '拍摄地址:3号地块');
  await expect.element(page.getByText('纬度:33.0249')).toBeVisible();
  await take();
  await save();
  const { image, ...place } = (await gis.result)!;
  expect(place).toEqual({ angle: '0.0', lat: '33.0249', lng: '' });
  expect(await sizeOf(new Blob([decodeBase64(image)]))).toEqual([1920, 1296]);

  const local = await open(saveToLocal, { id: 'P001/B07' });
  await take();
  await save();
  const plot = (await local.result)!;
  expect(plot.filePath).toMatch(/^images\/P001\/B07\/u1\d{14}\.jpg$/);
  expect(await documents.read(`gis/${plot.filePath}`)).not.toBeNull();
});

test('a photo keeps its time and place while it is looked at', async () => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10, 8), toFake: ['Date'] });
  answerRequests(() => Response.error());
  await movePhone(33.4, 119.4);
  const { result } = await open(selectUpload, { address: '新圩村' }, '拍摄地址:新圩村');
  await take();
  vi.setSystemTime(new Date(2026, 4, 17, 10, 30));
  useSampleGateway();
  await movePhone(33.1, 119.2);
  await new Promise((resolve) => setTimeout(resolve, 3500));
  await expect.element(page.getByText('拍摄时间:2026-05-17 10:08')).toBeVisible();
  await expect.element(page.getByText('拍摄地址:新圩村')).toBeVisible();
  vi.useRealTimers();
  await save();
  expect(await result).toMatchObject({ lat: '33.4', lng: '119.4' });
  expect(toasts).toEqual(['保存成功']);
});

test('a photo without a place is taken only of a place that is known', async () => {
  await open(savePhotos);
  document.dispatchEvent(new Event('visibilitychange'));
  // The phone has slept, and has not been found again yet.
  document.querySelector<HTMLElement>('[aria-label=拍照]')!.click();
  await vi.waitFor(() =>
    expect(toasts).toEqual(['正在获取位置信息，请稍后再试或检查定位权限设置']),
  );
  await leave();

  toasts.length = 0;
  await open(savePhotos, { lat: '33.1', lng: '119.1' });
  expect(toasts).toContain('您选择的地点与您的位置超过500米');
  await take();
});

test('an album that takes no photo says so, and loses none', async () => {
  await DatabaseManager.createTab('drop table file', database);
  await open(savePhotos);
  await take();
  await save();
  expect(toasts).toEqual(['保存失败']);
  await expect.element(button('保存')).toBeVisible();
  expect(await documents.size('cameraimages')).toBe(0);
  await leave();

  const { result } = await open(selectUpload);
  await take();
  await save();
  expect(toasts).toEqual(['保存失败', '保存失败']);
  expect(await documents.read((await result)!.path)).not.toBeNull();
});

test('a camera that is left while it starts is switched off', async () => {
  const streams: MediaStream[] = [];
  const start = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementation(async (wishes) => {
    const stream = await start(wishes);
    if (streams.push(stream) === 1) screens.pop();
    // By then the screen has gone.
    await new Promise((resolve) => setTimeout(resolve, 500));
    return stream;
  });
  expect(await openWatermarkCamera(savePhotos)).toBeUndefined();
  await vi.waitFor(() => expect(streams[0]!.getTracks()[0]!.readyState).toBe('ended'));
});

test('without the position the camera stays off, and the user is told why', async () => {
  await answerPermission('denied');
  const start = vi.spyOn(navigator.mediaDevices, 'getUserMedia');
  openWatermarkCamera(savePhotos);
  await vi.waitFor(() => expect(toasts).toEqual(['定位权限被拒绝，无法使用水印相机功能']));
  await button('拍照').click();
  await button('切换镜头').click();
  expect(start).not.toHaveBeenCalled();
});

test('another lens is tried again when it did not start', async () => {
  await open(savePhotos);
  const start = vi
    .spyOn(navigator.mediaDevices, 'getUserMedia')
    .mockRejectedValue(new DOMException('', 'NotAllowedError'));
  await button('切换镜头').click();
  await vi.waitFor(() => expect(toasts).toEqual(['切换相机失败，请重试']));
  await expect.element(page.getByText('正在初始化相机...')).toBeVisible();
  start.mockRestore();
  await button('切换镜头').click();
  await expect.element(page.getByText('正在初始化相机...')).not.toBeInTheDocument();
  await take();
});
