import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import InsuranceCopyPage from '@/pages/workBench/policyTasks/insurance/insurance_copy_page';
import { useSignedInGateway } from '../../../../support/gateway';
import { openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('the proposal that is seen chosen is copied, and no other', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await openScreen(InsuranceCopyPage);
  await button('查询').click();
  await vi.waitFor(() => expect(toasts).toEqual(['请输入投保单号或投保人名称']));
  expect(requests).toEqual([]);

  await button('选择农户').click();
  await page.getByText('徐兰英').click();
  await button('确定').click();
  const name = page.getByRole('textbox', { name: '投保人名称' });
  await expect.element(name).toHaveValue('徐兰英');
  await button('查询').click();
  const first = page.getByText('水稻完全成本保险').first();
  await first.click();
  await expect.element(page.getByRole('img', { name: '已选择' })).toBeVisible();

  await name.fill('高文斌');
  await button('查询').click();
  await expect.element(page.getByText('玉米种植收入保险')).toBeVisible();
  await button('开始录单').click();
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('请选择投保单'));
  await page.getByText('玉米种植收入保险').click();
  await button('开始录单').click();
  expect(open).toHaveBeenCalledExactlyOnceWith(
    '/insureGuide/',
    { proposalno: expect.stringMatching(/^131/), edittype: '2' },
    { replace: true },
  );
});
