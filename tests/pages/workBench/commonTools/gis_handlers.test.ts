import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { eventBus, LoadingEvent } from '@/controller/event/event_declaration';
import { navigator as screens } from '@/controller/router/navigator';
import { gisHandlers } from '@/pages/workBench/commonTools/gis_handlers';
import { documents } from '@/platform/folders';
import { Api } from '@/services/api/api';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { LocationManager } from '@/services/common/location_manager';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { answerPermission, losePhone, movePhone } from '../../../support/position';
import { resetScreens } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const page = { isOpen: true, close: vi.fn() };
const open = (parameters = {}) =>
  gisHandlers({ proposalno: 'T1', administrationname: '稻香镇', ...parameters }, page);

const materials = '/temp/api/v1/insurance/public/getByMoreCodeType';
const photos = '/api/v1/proposal/public/savePrptImageGis';
const plots = '/api/v1/GIS/business/bis-plot/get-plot-condition-level';

test.each([
  ['GET', '/api/v1/any', undefined, 'GET /api/v1/any', null],
  ['GET', '/api/v1/any', { a: 1 }, 'GET /api/v1/any?a=1', null],
  ['POST', '/api/v1/any', null, 'POST /api/v1/any', {}],
  ['PUT', materials, { a: 1 }, `POST ${materials}`, [{ codeType: 'MaterialType' }]],
  ['POST', photos, {}, `POST ${photos}`, { fileList: [] }],
  [
    'POST',
    photos,
    { businessno: 'T1', fileList: [{ latitude: '33', longitude: '119' }, { latitude: '33' }] },
    `POST ${photos}`,
    {
      businessno: 'T1',
      fileList: [{ latitude: '33', longitude: '119', origin: 'APP' }, { latitude: '33' }],
    },
  ],
])('a call reaches the gateway: %s %s', async (method, path, body, sent, sentBody) => {
  answerRequests(async (request) => {
    expect(`${request.method} ${request.url.slice(Api.TEST_OPEN_URL.length)}`).toBe(sent);
    expect(JSON.parse((await request.text()) || 'null')).toEqual(sentBody);
    return Response.json({ rtnCode: '0001', plotList: [] });
  });
  expect(await open().request(path, method, body)).toEqual({ rtnCode: '0001', plotList: [] });
});

test('what is no call of the gateway goes nowhere', async () => {
  const sent = vi.fn(() => Response.json({}));
  answerRequests(sent);
  const { request } = open();
  expect(await request()).toBeNull();
  expect(await request('/api/v1/any', 'PUT')).toBeNull();
  for (const path of ['@example.com/api/', '.example.com/', '0/api/']) {
    expect(await request(path, 'POST'), path).toEqual({ rtnCode: '9999' });
  }
  expect(sent).not.toHaveBeenCalled();
});

test('a failed call gives the answer of the gateway, if there was one', async () => {
  const { request } = open();
  answerRequests(() => Response.json({ rtnMsg: '服务器繁忙' }, { status: 500 }));
  expect(await request('/api/v1/any', 'POST')).toEqual({ rtnMsg: '服务器繁忙' });
  answerRequests(() => Promise.reject(new TypeError('Failed to fetch')));
  expect(await request('/api/v1/any', 'POST')).toBeNull();
});

test('only the search for plots shows no loading overlay', async () => {
  answerRequests(() => Response.json({}));
  const shown = vi.fn();
  onTestFinished(eventBus.on(LoadingEvent, ({ show }) => show && shown()));
  for (const path of [plots, `${plots}-other`]) await open().request(path, 'POST');
  expect(shown).not.toHaveBeenCalled();
  await open().request(`${plots}s`, 'POST');
  expect(shown).toHaveBeenCalledOnce();
});

const target = { name: '东田', lat: '33.02', lng: '119.04', blockId: 'lihua1' };
const photo = { angle: '86.0', image: btoa('photo'), lat: '33.02', lng: '119.04' };
const filePath = 'images/T1/lihua1/a.jpg';

/** Leaves the camera with a photo or without one, and tells what it was opened for. */
async function leaveCamera(result?: object) {
  const camera = await vi.waitFor(() => {
    expect(screens.top?.map.selectType).toBeDefined();
    return screens.top!.map;
  });
  screens.pop(result);
  return camera;
}

beforeEach(() => resetScreens());

test('a photo of a plot is kept with the plot, and uploaded unless the map is offline', async () => {
  await answerPermission('granted');
  const { state } = await useSignedInGateway();
  const online = open().takePhoto(target);
  expect(await leaveCamera({ ...photo, filePath })).toEqual({
    selectType: 'WatermarkCameraSelectType.saveToLocal',
    name: '东田',
    lat: '33.02',
    lng: '119.04',
    id: 'T1/lihua1',
    address: '稻香镇',
  });
  const { fileId, ...taken } = (await online)!;
  expect(taken).toMatchObject({ angle: '86.0', lat: '33.02', lng: '119.04', path: filePath });
  expect(state.files.get(fileId)?.name).toMatch(/^GIS\d{13}\.jpg$/);

  const files = state.files.size;
  const offline = open({ offline: true }).takePhoto(target);
  await leaveCamera({ ...photo, filePath });
  expect(await offline).toMatchObject({ fileId: '', zipFileId: '', path: filePath });
  expect(state.files.size).toBe(files);
});

test('a photo is uploaded again for as long as the user wants to', async () => {
  await answerPermission('granted');
  const requests = vi.fn(() => Response.error());
  answerRequests(requests);
  const answers = [true, true, false];
  const dialog = vi.spyOn(ShowDialogPage, 'showCommonDialog');
  dialog.mockImplementation(async (question, confirm) => {
    expect(question).toBe('照片上传失败，是否重试？');
    if (answers.shift()) confirm();
  });
  const taken = open().takePhoto(target);
  await leaveCamera({ ...photo, filePath });
  expect(await taken).toMatchObject({ fileId: '', lat: '33.02', path: filePath });
  expect(answers).toEqual([]);
  expect(requests).toHaveBeenCalledTimes(3);
});

test('without a plot only the photo comes back, and without a photo nothing', async () => {
  await answerPermission('granted');
  const place = open({ offline: true }).takePhoto(null);
  expect(await leaveCamera(photo)).toMatchObject({
    selectType: 'WatermarkCameraSelectType.takeForGIS',
  });
  expect(await place).toMatchObject({ angle: '86.0', path: '' });

  const none = open().takePhoto(target);
  await leaveCamera();
  expect(await none).toBeNull();
  expect(await open().takePhoto({ ...target, blockId: '../../x' })).toBeNull();

  await answerPermission('denied');
  const toasts = recordToasts();
  expect(await open().takePhoto(target)).toBeNull();
  expect(await open().location()).toBeNull();
  await vi.waitFor(() => expect(toasts).toEqual(['请打开定位权限!', '请打开定位权限!']));
});

test('the position is the last known one, or is looked for', async () => {
  await answerPermission('granted');
  await movePhone(33.5, 119.1);
  const found = { lat: '33.5', lng: '119.1' };
  expect(await open().location()).toEqual(found);
  await vi.waitFor(() => expect(LocationManager.latestFix).not.toBeNull());
  await losePhone();
  expect(await open().location()).toEqual(found);
});

test('the map reads and writes its database', async () => {
  await OfflineService.creatTable();
  const map = open();
  const insert = 'insert into bisPlot (code, name) values (?, ?)';
  expect(await map.insert({ sql: insert, arguments: ['c1', '东田'] })).toBe(true);
  expect(await map.insert({ sql: insert, arguments: ['c1', '西田'] })).toBe(false);
  const update = 'update bisPlot set name = ? where code = ?';
  expect(await map.update({ sql: update, arguments: ['西田', 'c1'] })).toBe(true);
  expect(await map.update({ sql: update, arguments: ['西田', 'c2'] })).toBe(false);
  const query = 'select code, name from bisPlot';
  expect(await map.query({ sql: query, arguments: null })).toEqual([{ code: 'c1', name: '西田' }]);
  expect(await map.delete({ sql: 'delete from bisPlot' })).toBe(true);
  expect(await map.query({ sql: 'select' })).toEqual([]);
  expect(await map.openDB({ sql: 'create' })).toBe(true);
  expect(await map.openDB(null)).toBe(true);
});

test('the map sees and writes files below its own folder only', async () => {
  await documents.write('gis/layer/1.png', 'tile');
  await documents.write('cameraimages/a.jpg', 'photo');
  const map = open();
  const exist = ['layer/1.png', 'layer', '', null, '../cameraimages/a.jpg'].map(map.isExist);
  expect(await Promise.all(exist)).toEqual([true, false, false, false, false]);

  const picture = `data:image/png;base64,${btoa('picture')}`;
  const path = 'images/T1/p1/GISFourToCapture.png';
  expect(await map.saveImageToLocal(picture, 'p1')).toBe(path);
  expect(await (await documents.read(`gis/${path}`))?.text()).toBe('picture');
  expect(await map.saveImageToLocal('picture', 'p1')).toBe('');
  expect(await map.saveImageToLocal('data:,*', 'p1')).toBe('');
  expect(await map.saveImageToLocal(picture, '../../..')).toBe('');
});

test('the types of photos are those that were loaded last', async () => {
  expect(await open().getImageTypes()).toBeNull();
  await useSignedInGateway();
  await DataDictionaryService.queryByMoreCodeType(['MaterialType'], false);
  await vi.waitFor(async () => expect(await open().getImageTypes()).toContain('codecname'));
});
