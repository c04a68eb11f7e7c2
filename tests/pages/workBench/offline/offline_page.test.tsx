import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { DatabaseManager } from '@/controller/db/database_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { DownloadEvent, eventBus } from '@/controller/event/event_declaration';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import OfflinePage from '@/pages/workBench/offline/offline_page';
import { TemporaryService } from '@/services/workbench/claimTasks/temporary_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { openScreen } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const button = (name: string | RegExp) => page.getByRole('button', { name });
const downloads = page.getByRole('list').getByRole('button');

const open = () => openScreen(OfflinePage, { path: '/off_line/' });

/** As the download of the county's only package, or its deletion, ends. */
async function changeMaps(sql: string): Promise<void> {
  await DatabaseManager.createTab(sql);
  eventBus.fire(new DownloadEvent());
}

test('a proposal can be entered once map, photo types and risks are on the phone', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const opened = vi.spyOn(RouterUtil, 'navigateWithParameter').mockResolvedValue(undefined);
  await open();
  await expect.element(button('请选择行政区划')).toBeVisible();
  expect(page.getByText('离线数据检查').elements()).toEqual([]);
  await button('请选择行政区划').click();
  for (const name of ['江苏省', '淮安市', '泽安县', '稻香镇']) {
    await page.getByRole('dialog').getByRole('button', { name, exact: true }).last().click();
  }
  await expect.element(button('前庄村')).toBeVisible();
  await button('确定').click();
  await expect.element(button('江苏省淮安市泽安县稻香镇')).toBeVisible();

  const tile = button('新增投保信息');
  await tile.click();
  await vi.waitFor(() =>
    expect(toasts.at(-1)).toBe('该行政区划下未下载离线地图，请下载地图后重试'),
  );
  await changeMaps("insert into layer (pac, download) values ('320832101', 1)");
  await expect.element(page.getByText('已通过')).toBeVisible();
  await tile.click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('请先下载验标影像资料数据'));
  await downloads.last().click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('影像资料数据下载成功'));
  await tile.click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('请先下载险种数据'));
  await downloads.first().click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('险种数据下载成功'));

  // What the phone has stays when it can't be renewed.
  answerRequests(() => Response.error());
  await downloads.first().click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('网络错误，请稍候再试(0)'));
  await tile.click();
  await vi.waitFor(() => expect(opened).toHaveBeenCalled());
  const [path, text] = opened.mock.lastCall!;
  expect(path).toBe('/temporary_add/');
  expect(JSON.parse(text)).toMatchObject({
    administrationname4: '稻香镇',
    administration5: '',
    isOffline: true,
  });

  await changeMaps('delete from layer');
  await expect.element(page.getByText('未检测到该区域下最新数据包，')).toBeVisible();

  // Photos name its area while their own place has no address, but not after it has closed.
  expect(CommonTools.offlineAddress).toBe('江苏省淮安市泽安县稻香镇');
  navigator.pop();
  await vi.waitFor(() => expect(CommonTools.offlineAddress).toBeNull());
});

test('the workbench follows the network, and remembers its area', async () => {
  const area = { administration1: '320000000000', administrationname1: '江苏省' };
  await CacheManager.openOffline().save('ADMINISTRATION', JSON.stringify(area));
  await open();
  await expect.element(page.getByText('当前网络畅通，可提交')).toBeVisible();
  const request = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('当前网络不佳')).toBeVisible();
  request.mockRestore();
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('当前网络畅通，可提交')).toBeVisible();

  const toasts = recordToasts();
  await button('点击下载').last().click();
  await vi.waitFor(() => expect(toasts).toEqual(['请先选择行政区划']));
});

test('after a new sign-in, a neighbouring village can be chosen without a network', async () => {
  const area = {
    administration1: '320000000000',
    administrationname1: '江苏省',
    administration2: '320800000000',
    administrationname2: '淮安市',
    administration3: '320832000000',
    administrationname3: '泽安县',
    administration4: '320832101000',
    administrationname4: '稻香镇',
    administration5: '',
    administrationname5: '',
  };
  await CacheManager.openOffline().save('ADMINISTRATION', JSON.stringify(area));
  await CacheManager.openCache().clear('harvo_cache_box');
  const { requests } = await useSignedInGateway();
  await open();
  await expect
    .poll(() => requests.map(({ url }) => url).join())
    .toMatch(/getByCodeType.*getByCodeType/);
  // Without it, the plots of this area would go out under another code.
  const codeOffline = () =>
    TemporaryService.checkAdministrative(area.administration4, CacheType.offline);
  await expect.poll(codeOffline).not.toBeNull();

  vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  dispatchEvent(new Event('online'));
  await expect.element(page.getByText('当前网络不佳')).toBeVisible();
  await button('江苏省淮安市泽安县稻香镇').click();
  await button('村').click();
  await expect.element(button('前庄村')).toBeVisible();
});
