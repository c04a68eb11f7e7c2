import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CommonTools } from '@/controller/event/common_tools';
import { RouterUtil } from '@/controller/router/router_util';
import OneKeyPolicyMainPage from '@/pages/workBench/policyTasks/one_key_policy_main';
import { OneKeyPolicyMainPageState } from '@/pages/workBench/policyTasks/one_key_policy_main_state';
import PolicyInfoDetailPage from '@/pages/workBench/policyTasks/policy_info_detail';
import { mainOf } from '../../../../gateway/proposals';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { newRoute, openScreen } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

test('policies that end soon are listed until they are renewed', async () => {
  const { state, requests } = await useSignedInGateway();
  const navigate = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await openScreen(OneKeyPolicyMainPage);
  await expect.element(page.getByRole('heading', { name: '刘长富' })).toBeInTheDocument();
  expect(button('一键续保').elements()).toHaveLength(3);
  const [request] = await Promise.all(requests.map((sent) => sent.json()));
  expect(request).toEqual({ pageNum: 0, pageSize: 10, participation: '', querytype: null });

  await page.getByRole('textbox').fill('刘长富');
  await button('搜索').click();
  await vi.waitFor(() => expect(button('一键续保').elements()).toHaveLength(1));
  await button('一键续保').click();
  const { policyno } = navigate.mock.calls[0]![1] as { policyno: string };
  expect(navigate).toHaveBeenCalledWith('/insureGuide/', { policyno });
  navigate.mockRestore();

  mainOf(state.proposals[0]!).repolicyno = policyno;
  CommonTools.refreshStream.add(true);
  await expect.element(page.getByText('暂无数据')).toBeVisible();
});

test('the renewals end on a page without rows, silently but for one that is missing', async () => {
  const toasts = recordToasts();
  const { list } = new OneKeyPolicyMainPageState(newRoute(), undefined);
  const answer = (reply: object) => answerRequests(() => Response.json(reply));
  answer({ appQueryPolicyBaseInfolist: { content: [{ policyno: 'P1' }] } });
  await list.refresh();
  expect(list.controller.footer.value).not.toBe('noMore');
  answer({ rtnCode: '0000' });
  await list.more();
  expect(list.controller.footer.value).toBe('noMore');
  expect(list.rows).toMatchObject([{ policyno: 'P1', startdate: null }]);
  await list.refresh();
  expect(list.rows).toEqual([]);
  expect(toasts).toEqual(['没有更多数据了']);
});

test('a policy shows its main facts, with amounts that have a decimal', async () => {
  const toasts = recordToasts();
  let reply: object | null = {
    policyno: 'P9',
    appliname: '周德贵',
    businesstype1: '01',
    businesstype1name: '中央政策性',
    sumamount: 10000.5,
    sumpremium: 300,
  };
  answerRequests(async (request) => {
    expect(await request.json()).toEqual({ policyno: 'P1' });
    return reply ? Response.json(reply) : new Response();
  });
  const open = () => openScreen(PolicyInfoDetailPage, { text: 'P1' });
  const rows = () => document.querySelector('header + div')?.textContent;
  await open();
  await vi.waitFor(() =>
    expect(rows()).toBe(
      '保单号P1投保人姓名周德贵被保人姓名险种归属机构名称政策/商业性标志中央政策性投保方式' +
        '保险起期保险止期总保险金额(元)10000.5总保险费(元)300.0自缴保费(元)0.0',
    ),
  );

  reply = { rtnCode: '9999', rtnMsg: '保单不存在' };
  await open();
  await expect.element(page.getByText('0.0').nth(2)).toBeVisible();
  expect(toasts.splice(0)).toEqual(['保单不存在']);

  // Nothing is known of its amounts then.
  reply = null;
  await open();
  await expect.element(button('重试')).toBeVisible();
  expect(page.getByText('0.0').elements()).toEqual([]);
  expect(toasts).toEqual(['服务异常!']);
});
