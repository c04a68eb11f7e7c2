import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import QueryPolicyMainPage from '@/pages/workBench/policyTasks/query_policy_main';
import { Api } from '@/services/api/api';
import {
  answerRequests,
  expectLostAnswers,
  holdAnswers,
  newlyAsked,
  nextAsked,
  useSignedInGateway,
} from '../../../support/gateway';
import { openScreen } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const tab = (name: string) => page.getByRole('tab', { name });
const tabs = () =>
  tab('')
    .elements()
    .map(({ textContent }) => textContent);
const card = (riskname: string) => page.getByRole('heading', { name: riskname });

const open = () => openScreen(QueryPolicyMainPage);

test('all policies of the institution come first, each tab loads anew by itself', async () => {
  const { requests } = await useSignedInGateway();
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua', comCode: '32083200' }));
  const answer = holdAnswers(Api.QUERY_POLICY_LIST);
  await open();
  await expect.element(tab('全部()')).toBeVisible();
  answer();
  await expect.element(tab('全部(8)')).toHaveAttribute('aria-selected', 'true');
  expect(tabs()).toEqual(['全部(8)', '种植险(5)', '养殖险(2)', '森林险(1)']);
  expect(await newlyAsked(requests)).toEqual([
    {
      pageNum: 0,
      pageSize: 10,
      participation: '',
      querytype: '0',
      comCode: '32083200',
      appliName: '',
    },
  ]);
  for (const [name, querytype] of [
    ['森林险', '3'],
    ['全部', '0'],
  ]) {
    await tab(name!).click();
    await expect.element(card('公益林综合保险')).toBeVisible();
    expect(await nextAsked(requests)).toMatchObject([{ querytype }]);
  }
});

test('a search reaches the tab in view, a filter sends the name twice', async () => {
  const { requests } = await useSignedInGateway();
  await open();
  await expect.element(tab('全部(8)')).toBeVisible();
  await newlyAsked(requests);

  await button('筛选').click();
  await page.getByRole('textbox', { name: '投保人名称' }).fill('王宝林');
  await button('查询').click();
  await expect.element(tab('养殖险(1)')).toBeVisible();
  expect(await newlyAsked(requests)).toMatchObject([
    { participation: '王宝林', appliName: '王宝林' },
  ]);

  // A tab that is opened later knows the keyword alone.
  await tab('养殖险').click();
  await expect.element(card('能繁母猪养殖保险')).toBeVisible();
  expect(await nextAsked(requests)).toMatchObject([{ participation: '王宝林', appliName: '' }]);

  await button('筛选').click();
  const name = page.getByRole('textbox', { name: '投保人名称' });
  await expect.element(name).toHaveValue('王宝林');
  await button('重置').click();
  await expect.element(name).toHaveValue('');
  navigator.top!.topOverlay!.close();
  expect(requests).toEqual([]);
  await button('搜索').click();
  await expect.element(tab('全部(8)')).toBeVisible();
  expect(await newlyAsked(requests)).toMatchObject([{ participation: '', appliName: '' }]);
});

test('a card tells its kind, and opens the policy', async () => {
  const rows = ['T04', '', 'T02'].map((templatecode, index) => ({
    templatecode,
    policyno: `P${index}`,
    riskname: `保险${index}`,
  }));
  answerRequests(() =>
    Response.json({ rtnCode: '0000', sumcount: 3, appQueryPolicyBaseInfolist: { content: rows } }),
  );
  const navigate = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await open();
  await expect.element(tab('全部(3)')).toBeVisible();
  expect(tabs()[1]).toBe('种植险(0)');
  const heads = [...document.querySelectorAll('h2 + span')].map(({ textContent }) => textContent);
  expect(heads).toEqual(['种植', '其他', '养殖']);
  await expect.element(page.getByText('至').first()).toHaveTextContent(/^ ?至 ?$/);
  await card('保险2').click();
  expect(navigate).toHaveBeenCalledWith('/proposalDetail/', { policyno: 'P2' });
});

test('a page that never came changes nothing, one that is refused is empty', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  await open();
  await expect.element(tab('全部(8)')).toBeVisible();

  expectLostAnswers();
  answerRequests(() => new Response(null, { status: 204 }));
  await button('搜索').click();
  await expect.element(page.getByText('刷新失败').first()).toBeVisible();
  expect(tabs()[0]).toBe('全部(8)');
  await expect.element(card('公益林综合保险')).toBeInTheDocument();
  expect(toasts.splice(0)).toEqual(['网络异常,下拉刷新试试!']);

  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '机构无权限' }));
  await button('搜索').click();
  await vi.waitFor(() => expect(toasts).toEqual(['机构无权限']));
  await expect.element(card('公益林综合保险')).not.toBeInTheDocument();
});
