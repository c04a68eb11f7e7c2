import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager } from '@/controller/cache/cache_manager';
import { PaymentManagerPageState } from '@/pages/workBench/payment/payment_manager_page_state';
import { PaymentQRCodeState } from '@/pages/workBench/payment/payment_qr_code_widget_state';
import { Api } from '@/services/api/api';
import { netUtils } from '@/services/api/net_utils';
import { PaymentService } from '@/services/workbench/policyTasks/payment_service';
import { mainOf } from '../../../../gateway/proposals';
import {
  answerRequests,
  loseAnswers,
  newlyAsked,
  nextAsked,
  useSignedInGateway,
} from '../../../support/gateway';
import { drawPicture } from '../../../support/pictures';
import { newRoute, openRoute } from '../../../support/screens';
import { recordToasts } from '../../../support/toasts';

const button = (name: string) => page.getByRole('button', { name, exact: true });

const open = () => openRoute('/payment_manager/');

test('orders are found by number, class and state', async () => {
  const { requests } = await useSignedInGateway();
  await open();
  await expect.element(page.getByText('待缴费').first()).toBeVisible();
  const nothing = { proposalno: null, riskcategory: null, status: null };
  expect(await newlyAsked(requests, Api.QUERY_PREMIUMSLIST)).toEqual([
    { pageNum: 0, pageSize: 10, ...nothing },
  ]);

  await button('筛选').click();
  await expect.element(button('全部')).toHaveAttribute('aria-pressed', 'true');
  await button('确定').last().click();
  expect(await nextAsked(requests, Api.QUERY_PREMIUMSLIST)).toMatchObject([
    { proposalno: null, riskcategory: '', status: '' },
  ]);

  await button('筛选').click();
  await button('养殖险').last().click();
  await button('已缴费').last().click();
  await button('确定').last().click();
  await expect.element(page.getByText('待缴费')).not.toBeInTheDocument();
  expect(await newlyAsked(requests, Api.QUERY_PREMIUMSLIST)).toMatchObject([
    { pageNum: 0, riskcategory: '02', status: '2' },
  ]);
  expect(button('缴费记录').elements()).toHaveLength(2);
  await button('筛选').click();
  await expect.element(button('养殖险').last()).toHaveAttribute('aria-pressed', 'true');
  await expect.element(button('已缴费').last()).toHaveAttribute('aria-pressed', 'true');
});

test('the list ends on a short page after the first', async () => {
  const { list } = new PaymentManagerPageState(newRoute(), undefined);
  const pages = [10, 10, 3];
  answerRequests(async (request) => {
    const { pageNum } = await request.json();
    const content = Array.from({ length: pages[pageNum]! }, (_, i) => ({
      proposalno: `${pageNum}${i}`,
    }));
    return Response.json({ rtnCode: '0000', payPolicyInfoForAppPageInfo: { content } });
  });
  await list.refresh();
  await list.more();
  expect(list.controller.footer.value).not.toBe('noMore');
  await list.more();
  expect(list.controller.footer.value).toBe('noMore');
  expect(list.rows).toHaveLength(23);

  pages[0] = 4;
  list.controller.resetNoData();
  await list.refresh();
  expect(list.controller.footer.value).not.toBe('noMore');
});

test('a card offers what its state allows, and shows amounts with a decimal', async () => {
  const orders = [
    { status: '0', suminsured: 2, sumamount: 5000, sumpremium: 300, statquatity: 12 },
    { status: '1', unitcname: '亩' },
    { status: '2', sumpremium: '12.50' },
  ];
  answerRequests(() =>
    Response.json({ rtnCode: '0000', payPolicyInfoForAppPageInfo: { content: orders } }),
  );
  await open();
  await expect.element(button('缴费二维码')).toBeVisible();
  const cards = [...document.querySelectorAll('header:has(h2)')].map((title) => {
    const { textContent } = title.parentElement!;
    return textContent.replace('投保单号', '');
  });
  expect(cards).toEqual([
    '待缴费承保户次2户总保额5000.0元总保费300.0元总承保数量12关闭缴费二维码',
    '已缴费承保户次0户总保额0.0元总保费元总承保数量0亩',
    '已缴费承保户次0户总保额0.0元总保费12.50元总承保数量0缴费记录',
  ]);
});

test('each way to pay has its own code, asked for once in five minutes', async () => {
  const { requests, state } = await useSignedInGateway();
  const [order] = state.proposals.filter(({ stage }) => stage === 'unpaid');
  const { proposalno } = mainOf(order!);
  const ask = (payType: string) => PaymentService.queryPaymentQrcode(proposalno, payType);
  const code = await ask('10');
  expect(await ask('10')).toBe(code);
  expect(await ask('17')).not.toBe(code);
  const request = { proposalno, flag: '0' };
  expect(await newlyAsked(requests, Api.QUERY_QRCODE)).toEqual([
    { ...request, payType: '10' },
    { ...request, payType: '17' },
  ]);
  const key = `${Api.QUERY_QRCODE}${proposalno}_10`;
  expect(await CacheManager.openData().getWithTime(key, 1000)).toBe(code);
  vi.setSystemTime(Date.now() + 301_000);
  await ask('10');
  expect(requests).toHaveLength(1);
});

test('a code can be saved once it has loaded, and another way to pay takes it away', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  await open();
  await button('缴费二维码').first().click();
  // No picture of the sample gateway reaches the page of a test.
  await expect.element(page.getByText('二维码加载失败')).toBeVisible();
  await expect.element(button('下载二维码')).toBeDisabled();

  answerRequests(() => Response.json({ rtnCode: '0000', fileid: '', rtnMsg: '支付渠道维护中' }));
  await button('数字人民币支付').click();
  await expect.element(page.getByText('二维码加载失败')).not.toBeInTheDocument();
  await vi.waitFor(() => expect(toasts).toEqual(['支付渠道维护中']));
});

test('the saved code is three times as large as on the screen, and named by its proposal', async () => {
  const toasts = recordToasts();
  const downloads: { name: string; picture: Promise<ImageBitmap> }[] = [];
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (
    this: HTMLAnchorElement,
  ) {
    const picture = fetch(this.href).then(async (file) => createImageBitmap(await file.blob()));
    downloads.push({ name: this.download, picture });
  });
  const image = new Image();
  image.src = URL.createObjectURL(await drawPicture(40, 40));
  image.style = 'width: 30px; height: 40px';
  document.body.append(image);
  await image.decode();

  const state = new PaymentQRCodeState(newRoute(), '131');
  state.loaded(image);
  await Promise.all([state.download(), state.download()]);
  image.remove();
  click.mockRestore();
  await vi.waitFor(() => expect(toasts).toEqual(['保存成功']));
  expect(downloads).toHaveLength(1);
  const [{ name, picture }] = downloads as [(typeof downloads)[number]];
  const { width, height } = await picture;
  expect([name, width, height]).toEqual(['131.png', 90, 120]);
});

test('whoever was shown the code has paid when it is closed, and has a policy', async () => {
  const { state, requests } = await useSignedInGateway();
  const [order, ...others] = state.proposals.filter(({ stage }) => stage === 'unpaid');
  state.proposals = [order!];
  expect(others).not.toEqual([]);
  await open();
  await button('缴费二维码').click();
  await button('关闭').last().click();
  await button('缴费记录').click();
  await expect.element(page.getByText(/^￥\d+\.\d\d$/)).toBeVisible();
  await expect.element(page.getByText('整单支付')).toBeVisible();
  expect(mainOf(order!).policyno).toMatch(/^2\d+$/);
  await button('关闭').click();
  requests.length = 0;
  await button('缴费记录').click();
  await expect.element(page.getByText(/^￥\d+\.\d\d$/)).toBeVisible();
  expect(requests).toEqual([]);
});

test('where no answer comes, no payment is shown until the next try', async () => {
  const { state } = await useSignedInGateway();
  const { fetch } = netUtils;
  state.proposals = state.proposals.filter(({ stage }) => stage === 'policy');
  await open();
  await expect.element(button('缴费记录').first()).toBeVisible();
  answerRequests(() => new Response());
  await button('缴费记录').first().click();
  await expect.element(button('重试')).toBeVisible();
  expect(page.getByText('已支付').elements()).toEqual([]);
  answerRequests(fetch);
  await button('重试').click();
  await expect.element(page.getByText(/^￥\d+\.\d\d$/)).toBeVisible();

  const code = new PaymentQRCodeState(newRoute(), '131');
  answerRequests(() => Response.error());
  await expect(code.load()).rejects.toThrow();
  expect(code.hasFailed).toBe(true);
});

test('a refused payment record is told, and asked for again', async () => {
  const toasts = recordToasts();
  let asked = 0;
  answerRequests(() => {
    asked++;
    return Response.json({ rtnCode: '9999', rtnMsg: '没有缴费记录' });
  });
  for (let i = 0; i < 2; i++) {
    expect(await PaymentService.queryPaymentRecords('131')).toMatchObject({ premium: '' });
  }
  expect(asked).toBe(2);
  expect(toasts).toContain('没有缴费记录');
});

test('closing an order closes its proposal too, unless it was paid meanwhile', async () => {
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  state.proposals = state.proposals.filter(({ stage }) => stage === 'unpaid');
  const [first, second] = state.proposals;
  await open();
  await expect.element(button('关闭').first()).toBeVisible();
  first!.stage = 'policy';
  await button('关闭').first().click();
  await button('取消').last().click();
  await button('关闭').first().click();
  await button('确定').last().click();
  await vi.waitFor(() => expect(toasts).toEqual(['该投保单已缴费，不能关闭']));
  await expect.element(page.getByText('已缴费')).toBeVisible();
  await button('关闭').last().click();
  await button('确定').last().click();
  await vi.waitFor(() => expect(state.proposals).toEqual([first]));
  await expect.element(page.getByText(mainOf(second!).proposalno)).not.toBeInTheDocument();
});

test('nobody can pay an order that was closed without an answer', async () => {
  const { state } = await useSignedInGateway();
  const [order] = state.proposals.filter(({ stage }) => stage === 'unpaid');
  state.proposals = [order!];
  const { proposalno } = mainOf(order!);
  await PaymentService.queryPaymentQrcode(proposalno, '10');
  // Or it would pay itself.
  order!.isCodeShown = false;
  await open();
  await button('关闭').click();
  await expect.element(page.getByRole('dialog').getByText(proposalno)).toBeVisible();
  loseAnswers(Api.CLOSE_PREMIUM);
  await button('确定').click();
  await expect.element(page.getByText('未收到结果，请先核对列表')).toBeVisible();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  expect(await PaymentService.queryPaymentQrcode(proposalno, '10')).toBe('');
});
