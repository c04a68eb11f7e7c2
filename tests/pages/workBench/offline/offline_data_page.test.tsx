import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { DatabaseManager } from '@/controller/db/database_manager';
import { eventBus, NetWorkChangeEvent } from '@/controller/event/event_declaration';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { TemporarySaveReq } from '@/model/workbench/claimTasks/temporary/temporary_save_req';
import OfflineDataPage from '@/pages/workBench/offline/offline_data_page';
import { documents } from '@/platform/folders';
import { Connectivity } from '@/platform/network';
import { Api } from '@/services/api/api';
import { OfflineProposals } from '@/services/workbench/offline/offline_proposals';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { holdAnswers, useSignedInGateway } from '../../../support/gateway';
import { openScreen } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const banner = page.getByRole('region', { name: '上传' });

/** Three proposals; the gateway refuses one without a risk. */
async function collect(...risks: string[]): Promise<void> {
  await OfflineService.creatTable();
  for (const [index, riskcode] of risks.entries()) {
    const record = { reservationNo: `T${index}lihua`, riskcode, appliname: `农户${index}` };
    await OfflineProposals.add(TemporarySaveReq.fromJson(record));
  }
}

const open = () => openScreen(() => <OfflineDataPage network={Connectivity.wifi} />);

async function start(): Promise<void> {
  await banner.getByRole('button', { name: '上传' }).click();
  await button('确定').click();
}

beforeEach(() =>
  AuthService.saveUserInfo(UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200' })),
);

test('father and son of one name are told apart by their numbers', async () => {
  await useSignedInGateway();
  await collect('3101');
  for (const identifynumber of ['320832196203204510', '320832198904154519']) {
    const record = { reservationNo: `T${identifynumber}`, appliname: '周德贵', identifynumber };
    await OfflineProposals.add(TemporarySaveReq.fromJson(record));
  }
  await open();
  for (const name of ['农户0', '周德贵（320******4510）', '周德贵（320******4519）']) {
    await expect.element(page.getByText(name, { exact: true })).toBeVisible();
  }
});

test('a run uploads all that is unsubmitted, whatever fails or is shown', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  await collect('3101', '', '3102');
  await documents.write('gis/images/T2lihua/1.jpg', 'photo');
  await documents.write('gis/images/T1lihua/1.jpg', 'photo');
  await open();
  await expect.element(banner).toHaveTextContent('待传输 3项');
  await button('已提交(0)').click();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  await start();
  await expect.element(banner).toHaveTextContent('上传成功！成功2项，失败1项');
  await expect.element(banner).toHaveTextContent('待传输 1项');
  expect(toasts).toEqual(['险种代码不能为空']);
  expect(state.offlineProposals.size).toBe(2);

  await button('已提交(2)').click();
  const submitted = page.getByRole('main');
  await expect.element(submitted).toHaveTextContent([...state.offlineProposals.keys()].at(0)!);
  await button('删除').first().click();
  await button('确定').click();
  await expect.element(button('已提交(1)')).toBeVisible();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('删除成功'));
  expect(await documents.size('gis/images/T2lihua')).toBe(0);
  expect(await documents.size('gis/images/T1lihua')).toBe(5);

  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await DatabaseManager.createTab('drop table bisPlot');
  await button('删除').click();
  await button('确定').click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('删除失败'));
  await expect.element(button('已提交(1)')).toBeVisible();

  await button('未提交(1)').click();
  await expect.element(button('上传').last()).toBeVisible();
  eventBus.fire(new NetWorkChangeEvent(Connectivity.none));
  await vi.waitFor(() => expect(button('上传').elements()).toEqual([]));
});

test('a run goes on without its page, can be stopped, and nothing is edited meanwhile', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  const opened = vi.spyOn(RouterUtil, 'navigateWithParameter').mockResolvedValue(undefined);
  await collect('3101', '3102');
  const release = holdAnswers(Api.SAVE_OFFLINE);
  await open();
  await start();
  await expect.element(banner).toHaveTextContent('待传输 2项取消');
  RouterUtil.pop();
  await vi.waitFor(() => expect(navigator.screens).toHaveLength(1));

  await open();
  await expect.element(banner).toHaveTextContent('待传输 2项取消');
  await button('编辑').first().click();
  await vi.waitFor(() => expect(toasts).toEqual(['正在上传，请稍后操作！']));
  await button('取消').click();
  await button('确定').click();
  await expect.element(banner).toHaveTextContent('待传输 2项上传');
  release();
  await expect.element(banner).toHaveTextContent('待传输 1项上传');
  await expect.element(button('已提交(1)')).toBeVisible();
  expect(state.offlineProposals.size).toBe(1);
  expect(opened).not.toHaveBeenCalled();
  await button('编辑').click();
  expect(opened.mock.lastCall).toEqual([
    '/offline_detail/',
    '{"reservationNo":"T0lihua","enableEdit":true}',
  ]);
});

test('a single upload gives the number to copy, once for two quick taps', async () => {
  const { state } = await useSignedInGateway();
  await collect('3101');
  await open();
  await expect.element(button('上传').last()).toBeVisible();
  const upload = button('上传').elements().at(-1) as HTMLElement;
  upload.click();
  upload.click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent('暂存单号 Z');
  await expect
    .element(page.getByRole('dialog'))
    .toHaveTextContent([...state.offlineProposals.keys()][0]!);
});
