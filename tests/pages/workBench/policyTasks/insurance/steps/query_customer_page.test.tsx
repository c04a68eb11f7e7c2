import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import QueryCustomersPage from '@/pages/workBench/policyTasks/insurance/steps/query_customer_page';
import { QueryCustomersPageState } from '@/pages/workBench/policyTasks/insurance/steps/query_customer_page_state';
import { Api } from '@/services/api/api';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { useSignedInGateway } from '../../../../../support/gateway';
import { newRoute, openScreen, startState } from '../../../../../support/screens';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('a customer is found and handed back', async () => {
  await useSignedInGateway();
  const screen = await openScreen(QueryCustomersPage);
  await expect.element(button('确定')).toBeVisible();
  expect(page.getByText('无查询结果').elements()).toEqual([]);

  const search = async (name: string) => {
    await page.getByRole('textbox', { name: '客户名称' }).fill(name);
    await button('查询').click();
  };
  await search('泽安');
  const row = page.getByRole('radio', {
    name: '泽安县清荷生态养殖有限公司-统一社会信用代码证书-913******QX8B',
  });
  await row.click();
  await expect.element(row).toBeChecked();

  // A new search drops the choice.
  await search('无此人');
  await expect.element(page.getByText('无查询结果')).toBeVisible();
  // The first one is the arrow at the top.
  await expect.element(button('返回').nth(1)).toBeVisible();
  expect(page.getByText('请从以下查询结果中选择一项').elements()).toEqual([]);
  await search('清荷');
  await expect.element(row).not.toBeChecked();
  await row.click();
  await button('确定').click();
  expect(await screen.closed).toMatchObject({
    customerMainReqDto: { customerCName: '泽安县清荷生态养殖有限公司' },
    totalPremium: 86400,
  });
});

test('more customers come page by page, by what the first were found by', async () => {
  const { state: gateway, requests } = await useSignedInGateway();
  const [farmer] = gateway.farmers;
  gateway.farmers = Array.from({ length: 45 }, (_, i) => ({
    ...farmer!,
    customerBasicInfoDto: { ...farmer!.customerBasicInfoDto, phoneNumber: `${i}` },
  }));
  const { list, criteria } = startState(new QueryCustomersPageState(newRoute()));
  Object.assign(criteria, { customerName: '周', identityType: '01' });
  await list.refresh();
  criteria.customerName = '徐';
  for (const [count, footer] of [
    [40, 'idle'],
    [45, 'noMore'],
  ] as const) {
    await list.more();
    expect(list.rows).toHaveLength(count);
    expect(list.controller.footer.value).toBe(footer);
  }
  const sent = await Promise.all(
    requests
      .filter(({ url }) => url.includes(Api.QUERY_CUSTOMERS))
      .map(async (request) => JSON.parse(EncryptUtils.aesDecrypt((await request.json()).data))),
  );
  const common = { customerName: '周', identityType: '01', identifyNumber: '', inceptionDate: '' };
  expect(sent).toMatchObject([0, 2, 3].map((pageNo) => ({ ...common, pageNo, pageSize: 20 })));

  // A short first page doesn't end the list.
  gateway.farmers = [farmer!];
  criteria.customerName = '';
  await list.refresh();
  expect(list.controller.footer.value).not.toBe('loading');
  await list.more();
  await vi.waitFor(() => expect(list.controller.footer.value).toBe('noMore'));
  expect(list.rows).toHaveLength(1);
});
