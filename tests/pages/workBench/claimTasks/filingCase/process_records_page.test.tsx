import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { answerRequests, useSignedInGateway } from '../../../../support/gateway';
import { openRoute } from '../../../../support/screens';

const path = '/filing_process_records/';
const bodyOf = async (requests: Request[]) => {
  await vi.waitFor(() => expect(requests).toHaveLength(1));
  return requests[0]!.json();
};

test('the way of a claim is shown node by node', async () => {
  const { state, requests } = await useSignedInGateway();
  const { registno } = state.claims.find(({ tasks }) => tasks.at(-1)!.node === 'compe')!;
  await openRoute(path, { registno, nodetype: '' });
  expect(await bodyOf(requests)).toEqual({ registno });
  await expect.element(page.getByText('3立案')).toBeVisible();
  expect(page.getByText('处理人员').elements()).toHaveLength(4);
});

test('what the insured were told is shown whatever the node', async () => {
  const { state, requests } = await useSignedInGateway();
  const { registno } = state.claims.find(({ messages }) => messages.length > 0)!;
  await openRoute(path, { registno, nodetype: 'compe' });
  expect(await bodyOf(requests)).toEqual({ registno, nodetype: '' });
  await expect.element(page.getByText(/^已电话告知/)).toBeVisible();
});

test('a list that can’t be had is no empty list', async () => {
  answerRequests(() => new Response(null, { status: 204 }));
  await openRoute(path, { registno: '4', nodetype: 'claim' });
  await expect.element(page.getByText('加载失败，下拉重试')).toBeVisible();
  expect(page.getByText('暂无数据').elements()).toEqual([]);
});
