import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { DatabaseManager } from '@/controller/db/database_manager';
import { insertRow } from '@/controller/db/insert_row';
import { navigator as screens } from '@/controller/router/navigator';
import { AuthService } from '@/controller/session/auth_service';
import { LocationDataModel } from '@/model/common/location_data_model';
import { gisHandlers } from '@/pages/workBench/commonTools/gis_handlers';
import type { CallHandler, MapParameters } from '@/pages/workBench/commonTools/map_window';
import { documents, temporary } from '@/platform/folders';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { AmapLocation } from '@/services/common/amap_location';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import { map } from '../../map/bridge';
import { calls } from '../../map/gateway_calls';
import { MapPage } from '../../map/map_page';
import { MapState } from '../../map/map_state';
import {
  answerAt,
  answerRequests,
  loseAnswers,
  refuseAt,
  useSignedInGateway,
} from '../support/gateway';
import { answerPermission, losePhone, movePhone } from '../support/position';
import { resetScreens } from '../support/screens';

const place = { latitude: 33.0195, longitude: 119.0405 };
const close = vi.fn();

beforeEach(async () => {
  await answerPermission('granted');
  await movePhone(place.latitude, place.longitude);
});

/** Opens the map as the page around it does. */
async function openMap(change: Partial<MapParameters> = {}) {
  const parameters: MapParameters = {
    usercode: 'lihua',
    username: '李华',
    loginComCode: '32083200',
    adminstration: '320832101201',
    proposalno: 'T3208322026000118',
    url: Api.TEST_OPEN_URL,
    distance: '0.0',
    isStrongVerification: false,
    ...change,
  };
  const handlers = gisHandlers({ ...parameters }, { isOpen: true, close });
  map.callHandler = ((name, ...args: never[]) =>
    (handlers[name] as (...args: never[]) => unknown)(...args)) as CallHandler;
  const state = new MapState(parameters);
  await state.open();
  const shown = await render(<MapPage state={state} />, {
    container: Object.assign(document.body.appendChild(document.createElement('div')), {
      style: 'height: 667px',
    }),
  });
  onTestFinished(() => shown.unmount());
  state.load();
  return shown;
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const press = (name: string) => button(name).click();
const text = (content: string | RegExp) => expect.element(page.getByText(content)).toBeVisible();

async function mark(...corners: [x: number, y: number][]) {
  const ground = document.querySelector<HTMLElement>('.ol-viewport')!;
  // Until the phone knows where it is, there may be nothing to mark.
  await expect.element(page.elementLocator(ground.querySelector('.ol-layers')!)).toBeVisible();
  for (const [x, y] of corners) await page.elementLocator(ground).click({ position: { x, y } });
}

const square: [number, number][] = [
  [120, 180],
  [220, 180],
  [220, 280],
  [120, 280],
];

/** Draws the first plot, and opens the camera for it. */
async function photographNewPlot(): Promise<void> {
  await press('绘制地块');
  await mark(...square);
  await press('完成');
  await press('保存');
  await text('地块已保存');
  resetScreens();
  await press('拍照');
  await vi.waitFor(() => expect(screens.top?.map.name).toBe('地块1'));
}

test('a boundary is marked, corrected, named, saved, seen again and deleted', async () => {
  const { state } = await useSignedInGateway();
  const first = await openMap();
  await text('共3块');
  await press('绘制地块');
  await mark(...square, [60, 230], [300, 230]);
  await text('已标记6点');
  await press('撤销');
  await text('已标记5点');
  await press('完成');
  await press('取消');
  await text('已标记5点');
  await press('完成');
  await expect.element(page.getByLabelText('地块名称')).toHaveValue('地块4');
  await page.getByLabelText('地块名称').fill('河边田');
  await press('保存');
  await text('地块已保存');

  const saved = [...state.plots.values()].at(-1)!;
  expect(saved).toMatchObject({
    name: '河边田',
    beforePolicyNum: 'T3208322026000118',
    createdBy: 'lihua',
    userName: '李华',
  });
  const [ring] = saved.bounds.coordinates;
  expect(ring).toHaveLength(6);
  expect(ring!.at(-1)).toEqual(ring![0]);
  expect(Number(saved.area)).toBeGreaterThan(1);

  await first.unmount();
  await openMap();
  await text('共4块');
  await press('绘制地块');
  await press('取消');
  await text('共4块');
});

test('a plot is photographed and deleted', async () => {
  const { state } = await useSignedInGateway();
  await openMap({ proposalno: '23208322026000031', registno: '43208322026000027', type: '2' });
  await text('受灾地块共1块');
  // The view was fitted to all plots: the damaged one lies left of the middle.
  await mark([150, 220]);
  await text(/受淹地块/);
  resetScreens();
  await press('拍照');
  await vi.waitFor(() => expect(screens.top?.map.name).toBe('受淹地块'));
  const { lat, lng, id } = screens.top!.map;
  const { fetch } = netUtils;
  netUtils.fetch = (request, options) => {
    const isRegistration = String(request).includes('savePrptImageGis');
    if (isRegistration) netUtils.fetch = fetch;
    return isRegistration ? Promise.reject(new TypeError()) : fetch(request, options);
  };
  screens.pop({ angle: '86.0', image: btoa('photo'), lat, lng, filePath: `images/${id}/a.jpg` });
  await text('照片未保存到地块，是否重试？');
  await press('确定');
  await text('照片已保存');
  expect(state.photos.at(-1)).toMatchObject({
    businessno: '43208322026000027',
    typecode: 'Z207',
    latitude: lat,
    directionangle: '86.0',
    origin: 'APP',
    blockno: String(id).split('/')[1],
  });

  const photos = state.photos.length;
  await press('删除');
  await press('确定');
  await text('共0块');
  expect(state.photos).toHaveLength(photos - 1);
});

test('plots drawn without a network stay on the phone, with their photos', async () => {
  await OfflineService.creatTable();
  const town = { pac: '320832101', path: 'layer/320832/320832101', minzoom: '12', maxzoom: '15' };
  await insertRow('layer', { ...town, ...place, download: 1 });
  await openMap({ proposalno: 'T1lihua', offline: true });
  await text('共0块');
  await photographNewPlot();
  const { id } = screens.top!.map;
  await documents.write(`gis/images/${id}/a.jpg`, 'photo');
  await temporary.write(`photos/100/gis/images/${id}/a.jpg/1`, 'small');
  screens.pop({ angle: '0.0', image: '', lat: '33', lng: '119', filePath: `images/${id}/a.jpg` });
  await text('照片已保存');
  const [plot] = await DatabaseManager.query('select * from bisPlot');
  expect(plot).toMatchObject({ name: '地块1', beforePolicyNum: 'T1lihua', pac: '320832101201' });
  expect(JSON.parse(String(plot!.bounds)).coordinates[0]).toHaveLength(5);
  expect(await DatabaseManager.query('select * from file')).toMatchObject([
    { fileAbsolutePath: `images/${id}/a.jpg`, fileTypeCode: '26', blockno: plot!.code },
  ]);
  await press('删除');
  await press('确定');
  await text('共0块');
  expect(await DatabaseManager.query('select * from file')).toEqual([]);
  const path = `gis/images/${id}`;
  expect([await documents.size(path), await temporary.size(`photos/100/${path}`)]).toEqual([0, 0]);
});

test.each([{ offline: false }, { offline: true }])(
  'an unsaved boundary is there again with its name when the page was ended: %o',
  async ({ offline }) => {
    await useSignedInGateway();
    await OfflineService.creatTable();
    const proposalno = 'T9lihua';
    const first = await openMap({ proposalno, offline });
    await press('绘制地块');
    await mark(...square);
    await press('完成');
    await page.getByLabelText('地块名称').fill('河边田');
    await first.unmount();

    const second = await openMap({ proposalno, offline });
    await text('是否继续标记上次未保存的边界？');
    await press('确定');
    await text('已标记4点');
    await press('完成');
    await expect.element(page.getByLabelText('地块名称')).toHaveValue('河边田');
    await press('保存');
    await text('地块已保存');
    await second.unmount();
    await openMap({ proposalno, offline });
    await text('共1块');
    await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument();
  },
);

test.each(['gives it up', 'leaves the map'])(
  'a plot whose save isn’t answered is shown when the user %s, and not drawn again',
  async (way) => {
    const { state } = await useSignedInGateway();
    const plots = state.plots.size;
    const first = await openMap();
    await press('绘制地块');
    await mark(...square);
    await press('完成');
    const regain = loseAnswers(Api.TEST_OPEN_URL + calls.savePlot);
    await press('保存');
    await text('未收到结果，请重试');
    regain();
    if (way === 'leaves the map') {
      await first.unmount();
      await openMap();
    } else {
      await press('取消');
      await press('取消');
      await press('确定');
    }
    await text('共4块');
    await expect.element(page.getByRole('alertdialog')).not.toBeInTheDocument();
    expect(state.plots.size).toBe(plots + 1);
  },
);

test('all photos of plots whose saves aren’t answered are there in the end', async () => {
  const { state } = await useSignedInGateway();
  const photos = state.photos.length;
  const claim = { proposalno: '23208322026000031', type: '2', registno: 'R1' } as const;
  const first = await openMap(claim);
  await photographNewPlot();
  const failure = answerAt(Api.TEST_OPEN_URL + calls.savePhotos, () => Response.error());
  const giveUp = async () => {
    screens.pop({ angle: '86.0', image: btoa('photo'), lat: '33.02', lng: '119.04', filePath: '' });
    await text('照片未保存到地块，是否重试？');
    await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click();
  };
  await giveUp();
  resetScreens();
  await press('拍照');
  await vi.waitFor(() => expect(screens.top?.map.name).toBe('地块1'));
  await giveUp();
  await first.unmount();
  failure();
  await openMap(claim);
  await vi.waitFor(() => expect(state.photos).toHaveLength(photos + 2));
});

test.each(['tries again', 'leaves the map'])(
  'a plot’s photo whose save isn’t answered is there once when the user %s',
  async (way) => {
    const { state, sent } = await useSignedInGateway();
    const photos = state.photos.length;
    const first = await openMap({ proposalno: '23208322026000031', type: '2', registno: 'R1' });
    await photographNewPlot();
    const regain = loseAnswers(Api.TEST_OPEN_URL + calls.savePhotos);
    screens.pop({ angle: '86.0', image: btoa('photo'), lat: '33.02', lng: '119.04', filePath: '' });
    await text('照片未保存到地块，是否重试？');
    regain();
    if (way === 'tries again') {
      await press('确定');
      await text('照片已保存');
    } else {
      await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click();
      await first.unmount();
      await openMap({ proposalno: '23208322026000031', type: '2', registno: 'R1' });
      await text('共1块');
      await vi.waitFor(async () => expect(await sent(Api.FILE_QUERY)).toHaveLength(1));
    }
    expect(state.photos).toHaveLength(photos + 1);
    expect(await sent(Api.TEST_OPEN_URL + calls.savePhotos)).toHaveLength(1);
  },
);

test('a boundary stays kept while a photo of an earlier visit is on its way', async () => {
  await useSignedInGateway();
  const { usercode } = await AuthService.getUserInfo();
  const draft = gisHandlers({ usercode, proposalno: 'T9lihua' }, { isOpen: true, close });
  const corners = [0, 1, 2].map((step): [number, number] => [
    119.04 + step * 0.001,
    33 + step ** 2,
  ]);
  const photo = { fileName: 'GIS1.jpg', blockno: 'P1', beforePolicyNum: 'T9lihua', isOpen: true };
  await draft.keepWork({
    boundary: { code: 'P2', corners, name: '河边田' },
    photos: [{ ...photo, angle: '', fileId: 'F1', zipFileId: '', lat: '', lng: '', path: '' }],
  });
  // The draft is saved for good.
  const beforePolicyNum = '1313208322026009999';
  await PhotoUpload.renumber('T9lihua', async () => beforePolicyNum);
  const parameters = { usercode, proposalno: beforePolicyNum };
  const phone = gisHandlers(parameters, { isOpen: true, close });
  const asked = vi.fn(() => new Promise<Response>(() => {}));
  answerAt(Api.FILE_QUERY, asked);
  await openMap(parameters);
  await press('确定');
  await vi.waitFor(() => expect(asked).toHaveBeenCalled());
  expect(await phone.keptWork()).toMatchObject({
    boundary: { name: '河边田' },
    photos: [{ ...photo, beforePolicyNum }],
  });
});

test('a photo that was kept on the phone just before the page ended is there once', async () => {
  await OfflineService.creatTable();
  const parameters = { usercode: 'lihua', proposalno: 'T8lihua', offline: true };
  const phone = gisHandlers(parameters, { isOpen: true, close });
  const photo = { fileName: 'GIS1.jpg', blockno: 'P1', beforePolicyNum: 'T8lihua' };
  await insertRow('file', photo);
  const facts = { angle: '', fileId: '', zipFileId: '', lat: '', lng: '', path: 'a.jpg' };
  await phone.keepWork({ photos: [{ ...photo, ...facts, isOpen: true }] });
  await openMap(parameters);
  await vi.waitFor(async () => expect(await phone.keptWork()).toBeNull());
  const kept = 'select * from file where beforePolicyNum = ?';
  expect(await DatabaseManager.query(kept, ['T8lihua'])).toMatchObject([photo]);
});

test('nothing is drawn over plots that could not be read', async () => {
  answerRequests(() => new Response(null, { status: 500 }));
  await openMap();
  await text('地块加载失败');
  await expect.element(button('绘制地块')).not.toBeInTheDocument();
  await useSignedInGateway();
  const relent = refuseAt(Api.TEST_OPEN_URL + calls.plots);
  await press('重试');
  await text(/地块信息：“系统繁忙”/);
  await expect.element(button('绘制地块')).not.toBeInTheDocument();
  relent();
  await press('重试');
  await text('共3块');
  await expect.element(button('绘制地块')).toBeVisible();
});

test('where a refusal means that there are no plots, the first is drawn', async () => {
  await useSignedInGateway();
  answerAt(Api.TEST_OPEN_URL + calls.plots, { rtnCode: '9999', plotList: [] });
  await openMap();
  await text(/地块信息：“服务异常!”/);
  await press('继续');
  await text('共0块');
  await expect.element(button('绘制地块')).toBeVisible();
});

test.each([
  ['opened for reading', { readOnly: '1' }, '共3块'],
  ['of a policy', { proposalno: '23208322026000031' }, '共1块'],
] as const)('a map %s changes nothing', async (_, parameters, found) => {
  await useSignedInGateway();
  await openMap(parameters);
  await text(found);
  await expect.element(page.getByRole('heading')).toHaveTextContent('查看地块');
  await expect.element(button('绘制地块')).not.toBeInTheDocument();
});

test('a plot of a proposal that was handed in meanwhile is refused in the words of the gateway', async () => {
  const { state } = await useSignedInGateway();
  await openMap();
  await press('绘制地块');
  await mark(...square);
  await press('完成');
  state.proposals.find(({ stage }) => stage === 'temporary')!.stage = 'underwriting';
  await press('保存');
  await text('投保单已提交，不能修改地块');
  await expect.element(page.getByLabelText('地块名称')).toHaveValue('地块4');
});

test('a boundary that cannot be one is refused, and unsaved corners are asked about', async () => {
  await useSignedInGateway();
  await openMap();
  await press('绘制地块');
  await mark(...square.slice(0, 2));
  await press('完成');
  await text('请至少标记3个边界点');
  await mark(square[3]!, square[2]!);
  await press('完成');
  await text('地块边界有交叉，请撤销后重新标记');
  await press('返回');
  await text('地块尚未保存，是否离开？');
  const question = page.getByRole('alertdialog');
  await question.getByRole('button', { name: '取消' }).click();
  expect(close).not.toHaveBeenCalled();
  await press('取消');
  await text('是否放弃已标记的边界？');
  await question.getByRole('button', { name: '取消' }).click();
  await text('已标记4点');
  await press('返回');
  await press('确定');
  expect(close).toHaveBeenCalledOnce();
});

test.each([
  { isStrongVerification: true, problem: /超过5公里，不能绘制该地块/ },
  { isStrongVerification: false, problem: '当前位置距离地块超过5公里，是否继续？' },
])('a plot far from the user: $problem', async ({ isStrongVerification, problem }) => {
  await useSignedInGateway();
  await movePhone(33.5, 119.5);
  await openMap({ checkUserAndBlockRegional: true, distance: '5000.0', isStrongVerification });
  await press('绘制地块');
  await mark(...square);
  await press('完成');
  await text(problem);
  if (isStrongVerification) return;
  await press('确定');
  await expect.element(page.getByLabelText('地块名称')).toBeVisible();
});

test('who walks along a boundary marks where they are, when that is known well enough', async () => {
  await useSignedInGateway();
  await openMap();
  await press('绘制地块');
  await press('标记当前位置');
  await text('已标记1点');
  await press('标记当前位置');
  await text('该位置已标记');
  await movePhone(place.latitude + 0.001, place.longitude, 80);
  await vi.waitFor(async () => {
    await press('标记当前位置');
    await text('当前定位误差约80米，请到开阔处稍候重试');
  });
  // The phone was carried on in a pocket.
  document.dispatchEvent(new Event('visibilitychange'));
  let latitude = place.latitude + 0.002;
  await vi.waitFor(async () => {
    latitude += 0.0001;
    await movePhone(latitude, place.longitude);
    await press('标记当前位置');
    await expect.element(page.getByText('已标记2点'), { timeout: 1000 }).toBeVisible();
  });
});

test('who draws while the position is still sought is told so until it is found', async () => {
  await useSignedInGateway();
  await losePhone();
  let find!: (position: LocationDataModel) => void;
  vi.spyOn(AmapLocation.prototype, 'getLoction').mockReturnValueOnce(
    new Promise((resolve) => {
      find = resolve;
    }),
  );
  await openMap({ proposalno: 'T3208322026000999' });
  await text('正在定位…');
  await press('绘制地块');
  await text('已标记0点');
  await text('正在定位…');
  find(LocationDataModel.fromJson(place));
  await expect.element(page.getByText('正在定位…')).not.toBeInTheDocument();
});
