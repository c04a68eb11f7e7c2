import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import TemporaryPage from '@/pages/workBench/policyTasks/temporary/temporary_page';
import { TemporaryPageState } from '@/pages/workBench/policyTasks/temporary/temporary_page_state';
import { Api } from '@/services/api/api';
import { answerRequests, useSignedInGateway } from '../../../../support/gateway';
import { newRoute, openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

const open = () => openScreen(TemporaryPage);

beforeEach(async () => {
  await AuthService.setToken('T1');
  await AuthService.saveUserInfo(UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200' }));
});

/** Waits until the list has been asked for its first page in this way. */
const isAsked = (requests: Request[], query: object = {}) =>
  vi.waitFor(async () => {
    const lists = requests.filter(({ url }) => url === Api.TEMPORARY_LIST);
    const asked = await Promise.all(lists.map((request) => request.clone().json()));
    expect(asked).toContainEqual(expect.objectContaining({ page: 1, ...query }));
  });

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
  for (const text of ['王宝林', 'T3208', '']) {
    requests.length = 0;
    await search(text);
    await isAsked(requests, {
      classcode: 'T02',
      appliname: text === '王宝林' ? text : '',
      reservationNo: text === 'T3208' ? text : '',
    });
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
  requests.length = 0;
  editor.mockResolvedValue(true);
  await button('编辑').first().click();
  await isAsked(requests);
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
  const { list } = new TemporaryPageState(newRoute(), undefined);
  await expect(list.refresh()).rejects.toThrow();
  expect(list.hasFailed).toBe(true);
});

test('a short page ends the list, but not the first one', async () => {
  await useSignedInGateway();
  const { list } = new TemporaryPageState(newRoute(), undefined);
  await list.refresh();
  expect(list.controller.footer.value).not.toBe('noMore');
  await list.more();
  expect(list.controller.footer.value).toBe('noMore');
});
