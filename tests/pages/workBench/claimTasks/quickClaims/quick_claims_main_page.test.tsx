import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import { Api } from '@/services/api/api';
import { useSignedInGateway } from '../../../../support/gateway';
import { openRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tab = (name: string) => page.getByRole('tab', { name });
const panel = (name: string) => page.getByRole('tabpanel', { name });
const field = page.getByRole('textbox', { name: '请输入报案号或保单号' });
const insured = page.getByPlaceholder('请输入投保人或被保人名称');

test('a search is for a number, or for a name that begins with a Chinese character', async () => {
  const { requests } = await useSignedInGateway();
  await openRoute('/quick_claims/');
  await expect.element(button('编辑').first()).toBeVisible();
  /** What the next reload asks for. */
  const asked = async () => {
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    const [request] = requests.splice(0);
    await expect.element(page.getByText('加载中…')).not.toBeInTheDocument();
    return request!.json();
  };
  expect(await asked()).toEqual({
    pageNum: 1,
    businessno: null,
    insuredname: null,
    pageSize: 10,
    nodestatus: '1',
  });

  await field.fill('王宝林');
  expect(requests).toEqual([]);
  await button('搜索').click();
  expect(await asked()).toMatchObject({ businessno: '', insuredname: '王宝林' });
  await button('筛选').click();
  await insured.fill('徐');
  await button('确定').click();
  expect(await asked()).toMatchObject({ businessno: '王宝林', insuredname: '徐' });
  await field.fill('432');
  // The other tabs load by what was typed last.
  await tab('已通过').click();
  expect(await asked()).toMatchObject({ nodestatus: '3', businessno: '432', insuredname: '徐' });
  await button('筛选').click();
  await button('重置').click();
  await expect.element(insured).toHaveValue('');
  expect(requests).toEqual([]);
  await button('确定').click();
  expect(await asked()).toMatchObject({ nodestatus: '3', businessno: '432', insuredname: '' });

  // A claim has been submitted.
  CommonTools.refreshStream.add(true);
  expect(await asked()).toMatchObject({ nodestatus: '3', businessno: '432' });
});

test('a claim can be edited, explained, given up or verified, as far as it is', async () => {
  await CacheManager.openCache().clear();
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  await openRoute('/quick_claims/');
  for (const [name, buttons] of [
    ['待处理', ['编辑', '放弃']],
    ['已退回', ['编辑', '查看', '放弃']],
    ['已通过', ['放弃', '验证']],
    ['已处理', []],
  ] as const) {
    await tab(name).click();
    await expect.element(panel(name).getByText('流入时间').first()).toBeVisible();
    const card = panel(name).getByText('流入时间').first().element().closest('[class*=card]')!;
    const shown = [...card.querySelectorAll('button')].map(({ textContent }) => textContent);
    expect(shown.filter((text) => /^(编辑|放弃|验证)$/.test(text))).toEqual(
      buttons.filter((text) => text !== '查看'),
    );
  }

  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await panel('已处理').getByText('流入时间').click();
  await tab('已退回').click();
  await panel('已退回').getByRole('button', { name: '编辑' }).click();
  expect(open.mock.calls).toMatchObject([
    ['/quick_claims_detail/', { status: '4', canEdit: false }],
    ['/quick_claims_detail/', { status: '2', canEdit: true }],
  ]);
  open.mockRestore();

  await panel('已退回').getByRole('button', { name: '查看' }).last().click();
  await expect.element(page.getByText(/超过小额快赔限额10000元/)).toBeVisible();
  await button('确定').click();
  const returned = state.claims.find(({ quick }) => quick?.status === '2')!;
  await panel('已退回').getByRole('button', { name: '放弃' }).click();
  await expect.element(page.getByRole('dialog')).toHaveTextContent(returned.registno);
  await button('确定').click();
  await expect.element(panel('已退回').getByText('暂无数据')).toBeVisible();
  expect(toasts).toEqual(['放弃成功']);
  expect(returned).toMatchObject({ quick: undefined });
});

test('the insured confirm a claim with their face, by a code that can be kept', async () => {
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  await openRoute('/quick_claims/');
  await tab('已通过').click();
  await panel('已通过').getByRole('button', { name: '验证' }).first().click();
  const saved: string[] = [];
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    saved.push(this.download);
  });
  await expect.element(page.getByRole('img', { name: '二维码' })).toBeVisible();
  await button('下载二维码').click();
  await vi.waitFor(() => expect(toasts).toEqual(['保存成功']));
  save.mockRestore();
  const { registno } = state.claims.find(({ quick }) => quick?.status === '3')!;
  expect(saved).toEqual([`${registno}二维码.png`]);
  expect(Api.FACE_RECOGNITION).toMatch(/\/face\?registno=$/);
});
