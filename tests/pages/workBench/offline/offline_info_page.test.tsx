import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import OfflineFinishPage from '@/pages/workBench/offline/offline_finish_page';
import OfflineInfoPage from '@/pages/workBench/offline/offline_info_page';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { keepPhoto } from '@/services/workbench/offline/phone_photos';
import { ScreenStack } from '@/widgets/base/screen_stack';
import { useSignedInGateway } from '../../../support/gateway';
import { drawPicture } from '../../../support/pictures';
import { openScreen } from '../../../support/screens';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('plots and photos of a new offline proposal are shown as they are collected', async () => {
  await useSignedInGateway();
  await OfflineService.creatTable();
  await OfflineService.cacheInsurancesData(CacheType.offline_refresh);
  const map = {
    reservationNo: 'T1lihua',
    administration1: '320000000000',
    administrationname1: '江苏省',
    riskname: '水稻完全成本保险',
    appliname: '沈桂芳',
    subjectMatterLists: [{ itemcname: '水稻' }, { itemcname: '制种水稻' }],
  };
  await openScreen(OfflineInfoPage, { map });
  await expect.element(page.getByText('暂无地块信息')).toBeVisible();
  await expect.element(button('添加 标的全景照片')).toBeInTheDocument();
  // These come from the map and from signatures.
  for (const name of ['地块截图', '地块总览图', '电子签名']) {
    await expect.element(page.getByRole('heading', { name })).toBeInTheDocument();
    expect(button(`添加 ${name}`).elements()).toEqual([]);
  }

  // On the map the user draws two plots and takes a photo.
  const opened = vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async () => {
    const facts = { fileTypeCode: '41', latitude: '', longitude: '', directionangle: '' };
    await keepPhoto('T1lihua', 'GIS1.jpg', await drawPicture(30, 20), facts);
    for (const code of ['P1', 'P2']) {
      await DatabaseManager.insert('insert into bisPlot (code, beforePolicyNum) values (?, ?)', [
        code,
        'T1lihua',
      ]);
    }
  });
  await button('绘制地块').click();
  await expect.element(page.getByText('已绘制地块数量：2')).toBeVisible();
  await expect.element(button('标的全景照片 1/1')).toBeInTheDocument();
  expect(opened.mock.lastCall).toMatchObject([
    '/gis_webview/',
    {
      offline: true,
      proposalno: 'T1lihua',
      administrationname: '江苏省',
      subjectMatterLists: '水稻、制种水稻',
      classname: null,
      businesstype1name: null,
      city: '',
      distance: '0.0',
      isStrongVerification: false,
    },
  ]);
});

test('a finished proposal leads back to the workbench, or on to the next one', async () => {
  const paths = ['/', '/off_line/', '/temporary_add/%7B%7D', '/offline_info/%7B%7D'];
  const openAll = () => {
    navigator.screens = [];
    for (const path of paths) navigator.push(new ScreenRoute(path, () => null), () => {});
    navigator.push(new ScreenRoute('/offline_finish/', OfflineFinishPage), () => {});
  };
  openAll();
  await render(<ScreenStack />);
  await button('继续录入').click();
  expect(navigator.top).toMatchObject({
    name: paths[2],
    arguments: { result: 'hello world' },
  });
  openAll();
  await button('返回离线工作台').click();
  expect(navigator.top).toMatchObject({ name: '/off_line/', arguments: {} });
});
