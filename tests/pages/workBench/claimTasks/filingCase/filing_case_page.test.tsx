import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { Api } from '@/services/api/api';
import { answerRequests, newlyAsked, useSignedInGateway } from '../../../../support/gateway';
import { openRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tab = (name: string) => page.getByRole('tab', { name });
const field = page.getByRole('textbox', { name: '请输入报案号或保单号' });

/** What has been asked of one endpoint since the last look. */
const bodies = (requests: Request[], url = Api.FILINGCASE_LIST) => newlyAsked(requests, url);

async function search(text: string): Promise<void> {
  await field.fill(text);
  await button('搜索').click();
}

test('a search reloads the tab in view, the others when they are pulled', async () => {
  const { requests } = await useSignedInGateway();
  await openRoute('/filing_case/');
  await expect.element(button('编辑').first()).toBeVisible();
  const [first] = await bodies(requests);
  expect(first).toMatchObject({ pageNum: 1, claimstatus: '0', businessno: null, policyno: null });
  await tab('处理中').click();
  const underWay = page.getByRole('tabpanel', { name: '处理中' });
  await expect.element(underWay.getByText('朱立军').first()).toBeInViewport({ ratio: 1 });
  await bodies(requests);

  for (const [text, businessno, policyno] of [
    ['432', '432', ''],
    ['232', '', '232'],
    ['532', '532', ''],
    ['', '', ''],
  ]) {
    await search(text!);
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    expect(await bodies(requests)).toMatchObject([{ claimstatus: '2', businessno, policyno }]);
    await expect.element(page.getByText('加载中…')).not.toBeInTheDocument();
  }
  await tab('未处理').click();
  await expect.element(button('编辑').first()).toBeVisible();
  expect(requests).toEqual([]);

  // A screen above has saved something.
  CommonTools.refreshStream.add(true);
  await vi.waitFor(() => expect(requests).toHaveLength(1));
  expect(await bodies(requests)).toMatchObject([{ claimstatus: '0', businessno: '' }]);
});

test('a task opens for editing unless its report is settled as a quick claim', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  await openRoute('/filing_case/');
  await expect.element(button('编辑').first()).toBeVisible();
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await button('编辑').first().click();
  await vi.waitFor(() => expect(open).toHaveBeenCalledOnce());
  await button('查看').first().click();
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(2));
  const [[path, edited], [, viewed]] = open.mock.calls as [[string, object], [string, object]];
  expect(path).toBe('/filing_case_detail/');
  expect(edited).toMatchObject({ nodestatus: '0', canEdit: true });
  expect(viewed).toEqual({ ...edited, canEdit: false });

  for (const claim of state.claims) claim.quick = { status: '1' };
  await button('编辑').first().click();
  await vi.waitFor(() => expect(toasts).toEqual(['该案件正在进行小额快赔处理，不能操作']));
  expect(open).toHaveBeenCalledTimes(2);
});

test('a task opens as it is now, not as the list showed it', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  await openRoute('/filing_case/');
  await expect.element(button('编辑').first()).toBeVisible();
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const panel = page.getByRole('tabpanel', { name: '未处理' });
  const first = () => panel.element().textContent.match(/4\d{16}/)![0];
  const registno = first();
  const task = state.claims.find((claim) => claim.registno === registno)!.tasks.at(-1)!;
  // A colleague saves it, and submits another one.
  task.status = '2';
  await button('编辑').first().click();
  await vi.waitFor(() => expect(open).toHaveBeenCalledOnce());
  expect(open.mock.lastCall![1]).toMatchObject({ registno, nodestatus: '2', canEdit: true });
  await expect.poll(first).not.toBe(registno);

  const other = first();
  state.claims.find((claim) => claim.registno === other)!.tasks.at(-1)!.status = '4';
  await button('编辑').first().click();
  await vi.waitFor(() => expect(open).toHaveBeenCalledTimes(2));
  expect(open.mock.lastCall![1]).toMatchObject({ nodestatus: '4', canEdit: false });
  await vi.waitFor(() => expect(toasts).toEqual(['该任务已提交']));
});

test('a submitted registration is taken back', async () => {
  const { state, requests } = await useSignedInGateway();
  const toasts = recordToasts();
  await openRoute('/filing_case/');
  await tab('已处理').click();
  const panel = page.getByRole('tabpanel', { name: '已处理' });
  await expect.element(button('撤回').first()).toBeVisible();
  await expect.element(panel.getByRole('button', { name: '编辑' })).not.toBeInTheDocument();
  const claim = state.claims.find(({ tasks }) => tasks.at(-1)!.node === 'compe')!;
  await search(claim.registno);
  await expect.element(panel.getByText(claim.registno)).toBeVisible();
  await vi.waitFor(() => expect(button('撤回').elements()).toHaveLength(1));
  await button('撤回').click();
  await expect
    .element(page.getByText(`是否撤回该立案任务？报案号：${claim.registno}`))
    .toBeVisible();
  await bodies(requests);
  await button('确定').click();
  await expect.element(panel.getByText('暂无数据')).toBeVisible();
  expect(toasts).toEqual([`${claim.registno}撤回成功`]);
  expect(await bodies(requests, Api.FILINGCASE_CANCEL)).toMatchObject([
    { claimno: claim.claimno, registno: claim.registno, usercode: 'lihua' },
  ]);
});

test('statuses that can’t be had are asked for again', async () => {
  await CacheManager.openOffline().clear('harvo_offline_box');
  answerRequests(() => Response.json({ rtnCode: '9999', result: [] }));
  await openRoute('/filing_case/');
  await expect.element(page.getByText('加载失败')).toBeVisible();
  expect(page.getByRole('tab').elements()).toEqual([]);
  await useSignedInGateway();
  await button('重试').click();
  await expect.element(tab('已注销')).toBeVisible();
  await expect.element(button('编辑').first()).toBeVisible();
});
