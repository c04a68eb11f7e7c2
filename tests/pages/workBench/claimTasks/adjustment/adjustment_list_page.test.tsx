// What the list has in common with that of registrations is tested there.
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import { Api } from '@/services/api/api';
import { AdjustmentService } from '@/services/workbench/claimTasks/adjustment_service';
import type { Fields } from '../../../../../gateway/proposals';
import { loseAnswers, refuseAt, useSignedInGateway } from '../../../../support/gateway';
import { newRoute, openRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const inTab = (name: string) => page.getByRole('tabpanel', { name });

async function useList() {
  const gateway = await useSignedInGateway();
  await openRoute('/adjustment_list/');
  const { sent } = gateway;
  const queries = () => sent(Api.QUERYADJUSTMENTLIST);
  await expect.poll(queries).toHaveLength(1);
  const search = async (text: string) => {
    const { length } = await queries();
    await page.getByPlaceholder('请输入报案号/立案号或保单号').fill(text);
    await page.getByRole('button', { name: '搜索', exact: true }).click();
    await expect.poll(queries).toHaveLength(length + 1);
    return (await queries()).at(-1)!;
  };
  return { ...gateway, search };
}

test('a text is searched for as the number that it begins like', async () => {
  const { sent, search } = await useList();
  const [first] = await sent(Api.QUERYADJUSTMENTLIST);
  expect(first).toMatchObject({ registno: null, claimno: null, policyno: null, pageNum: 1 });
  const none = { registno: '', claimno: '', policyno: '', compeStatus: '0' };
  expect(await search('432')).toMatchObject({ ...none, registno: '432' });
  expect(await search('532')).toMatchObject({ ...none, claimno: '532' });
  expect(await search('232')).toMatchObject({ ...none, policyno: '232' });
  expect(await search('高')).toMatchObject({ ...none, policyno: '高' });
  expect(await search('')).toMatchObject(none);
});

test('a case is edited only when nobody else has it and it is one of this system', async () => {
  const toasts = recordToasts();
  const { sent, search } = await useList();
  const opened = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  const find = async (registno: string) => {
    await search(registno);
    await expect.element(inTab('未处理').getByText(registno)).toBeVisible();
    await vi.waitFor(() => expect(inTab('未处理').getByText('报案号').elements()).toHaveLength(1));
  };
  const tap = (name: string) => inTab('未处理').getByRole('button', { name }).click();
  await find('43208002026000006');
  await tap('编辑');
  await expect
    .poll(() => toasts)
    .toEqual(['该案件已经在老核心系统进行过查勘立案处理，请在老系统中处理!']);

  // Without an answer nobody knows whose case it is.
  const relent = refuseAt(Api.JUDGEAGRICASE);
  await find('43208002026000009');
  await tap('编辑');
  await expect.poll(() => toasts.slice(1)).toEqual(['系统繁忙']);
  expect(opened).not.toHaveBeenCalled();

  relent();
  await tap('编辑');
  await expect.poll(() => opened.mock.calls).toHaveLength(1);
  await tap('查看');
  await expect.poll(() => opened.mock.calls).toHaveLength(2);
  const [[path, edited], [, viewed]] = opened.mock.calls as [[string, Fields], [string, Fields]];
  opened.mockRestore();
  expect(path).toBe('/adjustment_detail/');
  expect(edited).toMatchObject({ registno: '43208002026000009', canEdit: true });
  expect(viewed).toEqual({ ...edited, canEdit: false });
  expect((await sent(Api.CHECKADJUSTMENT)).at(-1)).toMatchObject({
    swflogflowid: edited.flowid,
    swfloglogno: String(edited.logno),
  });
});

test('a case that was taken up without an answer is no longer among the untouched', async () => {
  const { state, search } = await useList();
  const { registno, flowid, tasks } = state.claims.find(
    (claim) => claim.registno === '43208002026000009',
  )!;
  await search(registno);
  const row = inTab('未处理').getByText(registno);
  await expect.element(row).toBeVisible();
  RouterUtil.push(newRoute());
  loseAnswers(Api.TAKEUPADJUST);
  const { logno } = tasks.at(-1)!;
  await expect(AdjustmentService.takeUpForAdjust(flowid, String(logno))).rejects.toThrow();
  RouterUtil.pop();
  await expect.element(row).not.toBeInTheDocument();
});

test('a submitted case can be taken back, also when it is the only one', async () => {
  const toasts = recordToasts();
  const { state, sent, search } = await useList();
  await page.getByRole('tab', { name: '已处理' }).click();
  const withdraw = inTab('已处理').getByRole('button', { name: '撤回' }).first();
  await expect.element(withdraw).toBeVisible();
  const [registno] = inTab('已处理')
    .element()
    .textContent.match(/4\d{16}/)!;
  await search(registno);
  await vi.waitFor(() => expect(inTab('已处理').getByText('报案号').elements()).toHaveLength(1));
  await withdraw.click();
  await expect.element(page.getByText(`是否撤回该理算任务？报案号：${registno}`)).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await expect.poll(() => toasts).toEqual([`${registno}撤回成功`]);
  await expect.element(inTab('已处理').getByText('暂无数据')).toBeVisible();
  expect(toasts).toHaveLength(1);
  const { claimno, flowid, compensateno } = state.claims.find(
    (claim) => claim.registno === registno,
  )!;
  expect(await sent(Api.CANCELADJUST)).toMatchObject([
    { claimno, flowid, compensateno, usercode: 'lihua' },
  ]);
});
