import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { ScreenRoute } from '@/controller/router/screen_route';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import TemporaryPage from '@/pages/workBench/policyTasks/temporary/temporary_page';
import { TemporaryPageState } from '@/pages/workBench/policyTasks/temporary/temporary_page_state';
import { Api } from '@/services/api/api';
import { ScreenStack } from '@/widgets/base/screen_stack';
import { answerRequests, useSignedInGateway } from '../../../../support/gateway';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

async function open() {
  navigator.screens = [];
  navigator.push(new ScreenRoute('', TemporaryPage), () => {});
  await render(<ScreenStack />);
}

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200' }));
});

/** What has been asked of the list since the last look. */
const queries = async (requests: Request[]) =>
  Promise.all(
    requests
      .splice(0)
      .filter(({ url }) => url === Api.TEMPORARY_LIST)
      .map((request) => request.json()),
  );

test('records are found by class, and by applicant or number', async () => {
  const { requests } = await useSignedInGateway();
  await open();
  await expect.element(button('全部(4)')).toHaveAttribute('aria-pressed', 'true');
  // One of them was made at an office.
  expect(button('编辑').elements()).toHaveLength(3);
  expect(button('删除').elements()).toHaveLength(4);
  await button('养殖险(1)').click();
  await expect.element(page.getByText('公益林综合保险')).not.toBeInTheDocument();
  await expect.element(page.getByText('江苏省淮安市泽安县稻香镇前庄村')).toBeVisible();

  const field = page.getByRole('textbox');
  const search = async (text: string) => {
    await field.fill(text);
    await button('搜索').click();
  };
  await queries(requests);
  for (const text of ['王宝林', 'T3208', '']) {
    await search(text);
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    expect(await queries(requests)).toMatchObject([
      {
        page: 1,
        classcode: 'T02',
        appliname: text === '王宝林' ? text : '',
        reservationNo: text === 'T3208' ? text : '',
      },
    ]);
    await expect.element(page.getByText('王宝林')).toBeVisible();
  }
});

test('what the editor saves and what is deleted shows at once', async () => {
  const { state, requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const editor = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(undefined);
  await open();
  await page.getByText('王宝林').click();
  await button('编辑').first().click();
  await button('新增').click();
  expect(editor.mock.calls.map(([, { reservationNo, edit }]) => [reservationNo, edit])).toEqual([
    ['T3208322026000092', false],
    ['T3208322026000092', true],
    [null, true],
  ]);
  await queries(requests);
  editor.mockResolvedValue(true);
  await button('编辑').first().click();
  const firstPage = expect.objectContaining({ page: 1 });
  await vi.waitFor(async () => expect(await queries(requests)).toContainEqual(firstPage));
  editor.mockRestore();

  await button('删除').first().click();
  await expect.element(page.getByText('确认删除该暂存单?')).toBeVisible();
  // Somebody else was faster.
  state.temporaryRecords.delete('T3208322026000097');
  await button('确定').click();
  await expect.element(button('全部(3)')).toBeVisible();
  expect(toasts).toEqual(['暂存单不存在或已删除']);
});

test('only a page that doesn’t arrive is a failure', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '机构已停用' }));
  await open();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  expect(toasts).toEqual(['机构已停用']);
  answerRequests(() => new Response());
  const { list } = new TemporaryPageState(navigator.top!, undefined);
  expect(await list.refresh()).toBe(false);
  expect(list.hasFailed).toBe(true);
});

test('a short page ends the list, but not the first one', async () => {
  await useSignedInGateway();
  const { list } = new TemporaryPageState(navigator.top!, undefined);
  await list.refresh();
  expect(list.controller.footer.value).not.toBe('noMore');
  await list.more();
  expect(list.controller.footer.value).toBe('noMore');
});
