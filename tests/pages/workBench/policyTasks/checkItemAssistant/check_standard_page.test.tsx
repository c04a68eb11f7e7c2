import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { RouterUtil } from '@/controller/router/router_util';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import CheckStandardPage from '@/pages/workBench/policyTasks/checkItemAssistant/check_standard_page';
import { CheckStandardPageState } from '@/pages/workBench/policyTasks/checkItemAssistant/check_standard_page_state';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { PhotoUpload } from '@/widgets/photos/photo_upload';
import {
  answerRequests,
  newlyAsked,
  refuseAt,
  useSignedInGateway,
} from '../../../../support/gateway';
import { newRoute, openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const newState = () => new CheckStandardPageState(newRoute(), undefined);

/** What the list has asked for since the last look. */
const queries = (requests: Request[]) => newlyAsked(requests, Api.QUERY_CHECK_ASSISTANTS);

beforeEach(() =>
  AuthService.saveUserInfo(
    UserInfo.fromJson({ userCode: 'lihua', comCode: '32083200', comName: '青岚财险泽安支公司' }),
  ),
);

test('the list comes page by page until one is empty', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const { list } = newState();
  await list.refresh();
  expect(JSON.stringify((await queries(requests))[0])).toBe(
    '{"pageNum":1,"pageSize":10,"comcode":"32083200","lowerComcode":"0","policyType":"",' +
      '"underwriteflag":null,"updateTimeStart":null,"updateTimeEnd":null,' +
      '"templatecodeList":["T01","T02","T03"],"proposalno":null,"appliName":null,"identifyno":null}',
  );
  for (const count of [20, 23, 23]) {
    await list.more();
    expect(list.rows).toHaveLength(count);
  }
  await vi.waitFor(() => expect(toasts).toEqual(['没有更多数据了!']));
});

test('further pages belong to the search of the first one', async () => {
  const { requests } = await useSignedInGateway();
  const state = newState();
  await state.list.refresh();
  const [first] = await queries(requests);
  state.reset();
  state.institution = { code: '32083203', name: '青岚财险泽安支公司稻香镇服务站' };
  Object.assign(state.request, { underwriteflag: '2', policyType: '01' });
  await state.list.more();
  expect(await queries(requests)).toEqual([{ ...first, pageNum: 2 }]);
});

test.each([
  ['周德贵', 'appliName'],
  ['1313208322026000120', 'proposalno'],
  ['132', 'proposalno'],
  ['T3208322026000118', 'proposalno'],
  ['t3208', 'identifyno'],
  ['320832196203204510', 'identifyno'],
  ['', 'identifyno'],
])('"%s" is looked for as %s', async (text, criterion) => {
  const { requests } = await useSignedInGateway();
  const state = newState();
  state.search(text);
  await state.list.refresh();
  expect(await queries(requests)).toMatchObject([
    { appliName: '', identifyno: '', proposalno: '', [criterion]: text },
  ]);
});

test('templates and filters narrow the list, and a reset gives back the own institution', async () => {
  const { state: gateway, requests } = await useSignedInGateway();
  gateway.proposals.find(
    ({ stage }) => stage === 'returned',
  )!.record.tmainQueryDetailRespDto.comcode = '32083203';
  const state = newState();
  state.selectTemplates(['T03', 'T02']);
  Object.assign(state.request, { underwriteflag: '2', lowerComcode: '1' });
  await state.list.refresh();
  expect(await queries(requests)).toMatchObject([{ templatecodeList: ['T03', 'T02'] }]);
  const found = () => state.list.rows.map(({ riskcode }) => riskcode);
  expect(found()).toEqual(['3203', '3203']);

  state.selectTemplates(['T01']);
  state.reset();
  expect(state.institution.name).toBe('');
  await state.list.refresh();
  expect(state.institution.name).toBe('青岚财险泽安支公司');
  expect(await queries(requests)).toMatchObject([
    { comcode: '32083200', underwriteflag: '', updateTimeStart: '', lowerComcode: '0' },
  ]);
});

test('a card shows what is insured, and counts anew after a visit to its photos', async () => {
  const { state: gateway, requests } = await useSignedInGateway();
  await openScreen(CheckStandardPage);
  await expect.element(page.getByText('2户/3块/22.6亩/2张影像')).toBeVisible();
  await expect.element(page.getByText('1户/160头/0张影像')).toBeVisible();

  const open = vi.spyOn(RouterUtil, 'navigateWithObject').mockImplementation(async () => {
    gateway.photos = [];
  });
  await queries(requests);
  await button('验标').first().click();
  await expect.element(page.getByText('2户/3块/22.6亩/0张影像')).toBeVisible();
  const [path, proposal] = open.mock.lastCall!;
  open.mockRestore();
  expect([path, proposal.toJson().proposalno]).toEqual([
    '/checkstandard_detail/',
    'T3208322026000118',
  ]);
  expect(await queries(requests)).toMatchObject([{ proposalno: 'T3208322026000118' }]);
});

test('photos that arrive after their screen has closed count, too', async () => {
  const { state: gateway, requests } = await useSignedInGateway();
  const state = newState();
  await state.list.refresh();
  const [proposal] = state.list.rows;
  const upload = PhotoUpload.of(proposal!.proposalno!);
  let end = () => {};
  const open = vi.spyOn(RouterUtil, 'navigateWithObject').mockImplementation(async () => {
    upload.run = new Promise((resolve) => {
      end = resolve;
    });
  });
  const visit = state.openPhotos(proposal!);
  await vi.waitFor(() => expect(requests).toHaveLength(2));
  open.mockRestore();
  gateway.photos.push({ ...gateway.photos[0]!, businessno: proposal!.proposalno! });
  end();
  await visit;
  expect(proposal!.materialCount).toBe(3);
  upload.run = undefined;
});

test('who comes back from the photos may find that the list was refused meanwhile', async () => {
  await useSignedInGateway();
  const state = newState();
  await state.list.refresh();
  const [proposal] = state.list.rows;
  vi.spyOn(RouterUtil, 'navigateWithObject').mockImplementationOnce(async () => {
    refuseAt(Api.QUERY_CHECK_ASSISTANTS);
    await state.list.refresh();
  });
  await expect(state.openPhotos(proposal!)).resolves.toBeUndefined();
});

test('a failed page keeps the rows', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { list } = newState();
  await list.refresh();
  const gateway = netUtils.fetch;
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '系统维护中' }));
  expect(await list.more()).toBe(false);
  expect(list.rows).toHaveLength(10);
  await vi.waitFor(() => expect(toasts).toEqual(['系统维护中']));
  netUtils.fetch = gateway;
  await list.more();
  expect(list.rows).toHaveLength(20);
});
