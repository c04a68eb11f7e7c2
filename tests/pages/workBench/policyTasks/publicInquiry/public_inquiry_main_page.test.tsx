import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { Api } from '@/services/api/api';
import { day } from '../../../../../gateway/dates';
import { loseAnswers, type SampleGateway, useSignedInGateway } from '../../../../support/gateway';
import { openRoute } from '../../../../support/screens';
import { tapTwice } from '../../../../support/taps';
import { recordToasts } from '../../../../support/toasts';

const [waiting, started] = [120, 121].map((serial) => `1313208322026000${serial}`);

const button = (name: string) => page.getByRole('button', { name, exact: true });
const title = (name: string) => page.getByRole('heading', { name, exact: true });

let gateway: SampleGateway;

/** Opens the screen with one proposal. */
async function open(number: string) {
  const { state } = gateway;
  state.proposals = state.proposals.filter(
    ({ record }) => record.tmainQueryDetailRespDto.proposalno === number,
  );
  await openRoute('/publicInquiry/');
  await expect.element(page.getByText(number)).toBeVisible();
  return state.proposals[0]!;
}

beforeEach(async () => {
  gateway = await useSignedInGateway();
});

test('without a filter the policies of the last 15 days are listed', async () => {
  await open(waiting!);
  expect(await gateway.requests[0]!.json()).toEqual({
    applicode: '',
    appliname: '',
    enddateend: '',
    enddatestart: '',
    insuredcode: '',
    insuredname: '',
    pageNum: 0,
    pageSize: 10,
    proposalno: '',
    startdateend: '',
    startdatestart: day(-15),
    comcode: null,
  });
});

test('half a period is refused before anything is asked, and the rows stay', async () => {
  const toasts = recordToasts();
  await open(waiting!);
  await button('筛选').click();
  await button('终保结束时间 请选择').click();
  await button('确认').click();
  await button('查询').click();
  await vi.waitFor(() => expect(toasts).toEqual(['请选择终保开始时间']));
  expect(gateway.requests).toHaveLength(1);
  await expect.element(page.getByText(waiting!)).toBeVisible();
});

test('a publicity is started at once, and shown however its result is closed', async () => {
  const proposal = await open(waiting!);
  const { households } = proposal;
  proposal.households = [];
  await button('发起公示').click();
  await expect.element(page.getByText('投保单没有分户清单，不能发起公示')).toBeVisible();
  gateway.requests.length = 0;
  await button('确定').click();
  await expect.element(title('上传结果')).not.toBeInTheDocument();
  expect(gateway.requests).toEqual([]);

  proposal.households = households;
  await expect.element(button('异议查询')).not.toBeInTheDocument();
  tapTwice(button('发起公示'));
  await expect.element(title('上传结果')).toBeVisible();
  navigator.top!.topOverlay!.close();
  await expect.element(button('异议查询')).toBeVisible();
  await expect.element(page.getByText(day(7))).toBeVisible();
});

test('a second publicity has to be confirmed', async () => {
  const toasts = recordToasts();
  await open(started!);
  const { publicitynumber } = gateway.state.publicities.get(started!)!;
  await button('发起公示').click();
  await expect.element(page.getByText('是否再次发起公示申请？')).toBeVisible();
  navigator.top!.topOverlay!.close();
  await expect.element(title('发起公示')).not.toBeInTheDocument();
  expect(gateway.state.publicities.get(started!)).toMatchObject({ publicitynumber });

  await button('发起公示').click();
  await expect.element(button('确定')).toBeVisible();
  tapTwice(button('确定'));
  await vi.waitFor(() => expect(toasts).toEqual(['公示发起成功']));
  await expect.element(page.getByText(publicitynumber)).not.toBeInTheDocument();
});

test('nothing is started twice after a lost answer, however old the row', async () => {
  const toasts = recordToasts();
  await open(waiting!);
  const answer = loseAnswers(Api.PUBLICITY_PROCESSING);
  // The list can't be read again either.
  const connect = loseAnswers(Api.PUBLIC_INQUIRY_LIST);
  await button('发起公示').click();
  await vi.waitFor(() => expect(toasts).toHaveLength(1));
  expect(gateway.state.publicities.has(waiting!)).toBe(false);

  connect();
  await button('发起公示').click();
  await vi.waitFor(() => expect(toasts).toContain('未收到结果，请先核对列表'));
  const { publicitynumber } = gateway.state.publicities.get(waiting!)!;
  answer();
  await button('发起公示').click();
  await expect.element(page.getByText('是否再次发起公示申请？')).toBeVisible();
  expect(gateway.state.publicities.get(waiting!)).toMatchObject({ publicitynumber });

  // One more has to be confirmed each time.
  loseAnswers(Api.PUBLICITY_PROCESSING);
  await button('确定').click();
  await expect.element(title('发起公示')).not.toBeInTheDocument();
});

test('objections stand in a table with a column for each of their parts', async () => {
  await open(started!);
  await button('异议查询').click();
  await expect.element(title('查询结果')).toBeVisible();
  const cells = [...document.querySelectorAll('tbody tr:first-child td')];
  expect(cells.map(({ textContent }) => textContent)).toEqual([
    expect.stringMatching(/^GS/),
    `${day(-2)} 16:20:35`,
    '荷花荡西田实际承包面积为5.1亩，与公示不符，请核实。',
    '吴凤霞',
    '15863212233',
    '320832198011303249',
    '5.3',
    expect.stringMatching(/^\d+\.\d\d$/),
    expect.stringMatching(/^\d+\.\d\d$/),
  ]);
  await button('确定').click();

  gateway.state.publicities.get(started!)!.objections = {};
  await button('异议查询').click();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
});
