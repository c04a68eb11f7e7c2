import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { navigator } from '@/controller/router/navigator';
import { PaidFeeDto } from '@/model/workbench/claimTasks/adjustment/paid_fee_dto';
import { AdjustmentFeePage } from '@/pages/workBench/claimTasks/adjustment/adjustment_fee_page';
import { AdjustmentFeePageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_fee_page_state';
import { AdjustmentReportPageState } from '@/pages/workBench/claimTasks/adjustment/adjustment_report_page_state';
import { Api } from '@/services/api/api';
import { answerAt, useSignedInGateway } from '../../../../support/gateway';
import { newRoute } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';
import { tap } from '../../../../widgets/pickers/picker';
import { openCase, openStep, samples, showStep, showStepOf } from './case';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const picker = (name: string) => page.getByRole('button', { name });
const field = (name: string) => page.getByRole('textbox', { name, exact: true });

const busy = { rtnCode: '9999', rtnMsg: '系统繁忙' };

test('the compensation follows each key, and the save has its total', async () => {
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  const { adjustment } = await showStepOf(samples.sow, AdjustmentFeePage);
  const compensation = field('赔偿金额');
  await expect.element(compensation).toHaveValue('');
  await expect.element(page.getByText('能繁母猪养殖保险')).toBeVisible();

  for (const [name, number] of Object.entries({
    残值: '500.125',
    核定损失: '10000',
    '赔付比例(%)': '80',
    免赔额: '-200',
  })) {
    await field(name).fill(number);
  }
  // Told once, when the first field was left.
  expect(toasts).toEqual(['残值不能大于核定损失']);
  await expect.element(field('残值')).toHaveValue('500.13');
  await expect.element(page.getByText('7399.9')).toBeVisible();
  await field('残值').fill('500');
  await expect.element(page.getByText('7400.0')).toBeVisible();
  await field('免赔率(%)').fill('10');
  await expect.element(page.getByText('6840.0')).toBeVisible();

  await field('赔付比例(%)').fill('');
  await expect.element(compensation).toHaveValue('0');
  await compensation.fill('');
  await userEvent.type(compensation, '960');
  await button('暂存').click();
  await vi.waitFor(() => expect(toasts).toContain('暂存成功'));
  expect(navigator.top!.name).toBe('/adjustment_list/');
  expect(adjustment.prpllossDtoList).toMatchObject([
    { lossname: '能繁母猪', riskcode: '3201', serialno: 1, claimrate: null, sumrealpay: 960 },
  ]);
  const { claimno } = adjustment;
  const claim = state.claims.find((claim) => claim.claimno === claimno)!;
  expect(claim.adjustment!.saveSumPaidReqDto).toMatchObject({ sumdutypaid: 960 });
});

test('a loss is told that was verified before the households were corrected', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  const [household] = editor.adjustment.households!;
  household!.lossamount = 31_580;
  const state = openStep(AdjustmentFeePageState, editor);
  const outdated = '水稻的核定损失为46662元，出险分户的赔付金额合计36662元';
  await expect.poll(() => toasts).toEqual([`${outdated}，请核对`]);
  state.goOn(() => null);
  // Nobody gets more than they have lost.
  const paid = () => editor.adjustment.payments!.map(({ payreffee }) => payreffee);
  await expect.poll(paid).toEqual([31_580, 5082]);
  await openStep(AdjustmentReportPageState, editor).finish();
  expect(toasts.at(-1)).toBe(`付款金额合计36662元，与赔款46662元不一致。${outdated}`);
});

test('a loss that nobody has verified is told on the way to the payments', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  Object.assign(editor.adjustment.prpllossDtoList![0]!, { sumloss: null, sumrealpay: null });
  await showStep(AdjustmentFeePage, editor);
  await expect.element(field('核定损失')).toBeVisible();
  await button('下一步').click();
  await expect.element(page.getByText('支付对象信息')).toBeVisible();
  expect(toasts).toEqual(['水稻的核定损失为0元，出险分户的赔付金额合计46662元，请核对']);
});

test('a loss is told with its coverage where two of them insure the same crop', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  Object.assign(editor.adjustment.households![1]!, { kindcode: '310102', kindname: '附加险' });
  const state = openStep(AdjustmentFeePageState, editor);
  const first = '水稻（水稻完全成本保险）的核定损失为46662元，出险分户的赔付金额合计41580元';
  await expect.poll(() => toasts).toEqual([`${first}，请核对`]);
  state.losses[1]!.sumloss = 5000;
  await state.check();
  const second = '水稻（附加险）的核定损失为5000元，出险分户的赔付金额合计5082元';
  await expect.poll(() => toasts[1]).toBe(`${first}；\n${second}，请核对`);
});

test('nothing is saved before the rows have come', async () => {
  const toasts = recordToasts();
  const { requests } = await useSignedInGateway();
  const relent = answerAt(Api.FORMPAIDLOSS, () => new Response(null, { status: 204 }));
  await showStepOf(samples.sow, AdjustmentFeePage);
  const retry = button('加载失败，点击重试');
  await expect.element(retry).toBeVisible();
  await button('暂存').click();
  await vi.waitFor(() => expect(toasts).toEqual(['服务异常!', '服务异常!']));
  relent();
  await retry.click();
  await expect.element(field('核定损失')).toBeVisible();
  await expect.element(retry).not.toBeInTheDocument();
  expect(requests.some(({ url }) => url.endsWith('saveAdjustment'))).toBe(false);
});

test('rows that come once the step was left are of no use', async () => {
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  const rows = editor.adjustment.losses;
  const answer = vi.fn(() => new Promise<Response>((resolve) => setTimeout(resolve, 50, reply())));
  const reply = () => Response.json({ rtnCode: '0000', prpllossDtoList: [{ lossname: '小麦' }] });
  answerAt(Api.FORMPAIDLOSS, answer);
  const state = new AdjustmentFeePageState(newRoute(), editor);
  const leave = state.attach();
  const loading = state.load();
  leave();
  await loading;
  expect(answer).toHaveBeenCalled();
  expect(editor.adjustment.losses).toBe(rows);
});

test('a viewer sees the rows that were saved, and goes on', async () => {
  const { requests } = await useSignedInGateway();
  const editor = (await openCase(samples.rice, { canEdit: false })).editor!;
  const { adjustment } = editor;
  await showStep(AdjustmentFeePage, editor);
  await expect.element(page.getByText('46662.0')).toBeVisible();
  expect(page.getByRole('textbox').elements()).toEqual([]);
  expect(button('新增').elements()).toEqual([]);
  adjustment.saveSumPaidReqDto!.sumdutypaid = 0;
  await button('下一步').click();
  await expect.element(page.getByText('支付对象信息')).toBeVisible();
  expect(adjustment.saveSumPaidReqDto).toMatchObject({ sumdutypaid: 46662, sumnodutyfee: 200 });
  expect(requests.some(({ url }) => url.endsWith('formPaidLoss'))).toBe(false);
});

test('a fee comes after the one whose button was tapped, with the first free number', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const { adjustment } = await showStepOf(samples.rice, AdjustmentFeePage);
  const fees = adjustment.paidFeeDtoList!;
  fees.push(PaidFeeDto.with({ serialno: 2 }), PaidFeeDto.with({ serialno: 4 }));
  await button('新增').first().click();
  expect(fees.map(({ serialno }) => serialno)).toEqual([1, 3, 2, 4]);
  const { registno, policyno } = adjustment.saveAdjustBasicReqDto!;
  expect(fees[1]).toMatchObject({ registno, policyno, paynature: '2', exchrate: 1, remark: null });

  const amount = field('费用金额').nth(1);
  for (const text of ['300.5', '']) {
    await amount.fill(text);
    await field('计入赔款金额').nth(1).fill('100');
  }
  await expect.element(amount).toHaveValue('300.5');

  await picker('城市').nth(1).click();
  expect(toasts).toEqual(['请先选择省']);
  for (const name of ['省份', '城市', '省份']) {
    await picker(name).nth(1).click();
    await tap('确定');
    if (name === '城市')
      expect(fees[1]).toMatchObject({ city: '北京市', cityname: '110100000000' });
  }
  // The same province again leaves its city.
  expect(fees[1]).toMatchObject({ provincename: '110000000000', cityname: '110100000000' });

  await button('删除').nth(2).click();
  await button('确定').click();
  expect(fees.map(({ serialno }) => serialno)).toEqual([1, 3, 4]);
});

test.for([
  [false, '人民币'],
  [true, '人民币元'],
] as const)(
  'a currency has its name of today, or without a dictionary (%s) the saved one: %s',
  async ([isRefused, name]) => {
    await useSignedInGateway();
    const editor = (await openCase(samples.rice, { canEdit: false })).editor!;
    const fee = PaidFeeDto.with({ paycurrency: 'CNY', paycurrencyname: '人民币元' });
    editor.adjustment.paidFeeDtoList = [fee];
    if (isRefused) answerAt(Api.QUERY_MORE_DICTIONARY, busy);
    await showStep(AdjustmentFeePage, editor);
    await expect.element(page.getByText('水稻完全成本保险')).toBeVisible();
    await expect.element(page.getByText(name, { exact: true })).toBeVisible();
  },
);
