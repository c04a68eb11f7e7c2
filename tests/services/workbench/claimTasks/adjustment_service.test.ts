import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import {
  AdjustmentBasicReqDto,
  SaveAdjustBasicReqDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import {
  AdjustmentReqDto,
  type AdjustmentRespDto,
  CheckAdjustmentReqDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { FormPaidLossReqDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { AppQueryByCompensatenoReq } from '@/model/workbench/claimTasks/app_query_req';
import { HouseholdinfoReqDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_req_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { Api } from '@/services/api/api';
import { AdjustmentService as Adjustments } from '@/services/workbench/claimTasks/adjustment_service';
import { QueryCompensateListService } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { answerAt, answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const pageOf = async (compeStatus: string, query: Partial<AdjustmentReqDto> = {}) =>
  (await Adjustments.queryAdjustmentAllList(
    AdjustmentReqDto.with({ pageNum: 1, compeStatus, ...query }),
  ))!;

const tasksOf = async (compeStatus: string, query: Partial<AdjustmentReqDto> = {}) =>
  (await pageOf(compeStatus, query)).content!;

const householdsOf = ({ policyno, businessno }: AdjustmentRespDto) =>
  Adjustments.queryCompensateHouseholdList(
    HouseholdinfoReqDto.with({ claimNo: policyno, compensateNo: businessno }),
  );

/** Everything that the editor loads of a case. */
async function open(task: AdjustmentRespDto): Promise<SaveAdjustmentReqDto> {
  const [registno, claimno, businessno] = [task.registno!, task.claimno!, task.businessno!];
  const facts = await Adjustments.queryAdjustmentBasic(AdjustmentBasicReqDto.fromJson(task));
  const households = await householdsOf(task);
  const { prplclaimpaymentDtoList, paymentfunction } = await Adjustments.queryPaymentList(
    registno,
    businessno,
    claimno,
  );
  return SaveAdjustmentReqDto.with({
    flowid: task.flowid,
    logno: task.logno,
    claimno,
    saveAdjustBasicReqDto: SaveAdjustBasicReqDto.ofFacts(facts),
    prplvirturlitemDtos: households.prplvirturlitemDtos,
    prpllossDtoList: await Adjustments.queryPaidLoss(businessno),
    paidFeeDtoList: await Adjustments.queryPaidFee(businessno),
    summaryPaymentDtoList: prplclaimpaymentDtoList,
    paymententrymethod: paymentfunction,
  });
}

const formRows = ({ saveAdjustBasicReqDto: basic, prplvirturlitemDtos }: SaveAdjustmentReqDto) =>
  Adjustments.formPaidLoss(
    FormPaidLossReqDto.with({
      compensateno: basic!.compensateno,
      claimno: basic!.claimno,
      prplvirturlitemDtoList: prplvirturlitemDtos,
    }),
  );

test('a case is taken up, saved, submitted for approval and taken back', async () => {
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  expect([(await pageOf('0')).totalCount, (await pageOf('0', { pageNum: 2 })).content]).toEqual([
    12,
    [expect.anything(), expect.anything()],
  ]);
  const [task] = await tasksOf('0', { registno: '43208322026000014' });
  const { claimno, registno, flowid, logno, businessno } = task!;
  expect(businessno).toBe(claimno);
  expect(await Adjustments.checkAdjustment(CheckAdjustmentReqDto.ofTask(task!))).toBe(true);
  expect(await Adjustments.judgeNewAgriCase(claimno!, registno!)).toBe(true);
  expect(await Adjustments.takeUpForAdjust(flowid!, String(logno))).toBe(true);
  expect(await Adjustments.queryAdjustmentReport(claimno!, claimno!)).toMatchObject({
    prplltextContexts: '',
  });

  const adjustment = await open(task!);
  expect(adjustment).toMatchObject({ prpllossDtoList: [], paidFeeDtoList: [] });
  expect(adjustment.saveAdjustBasicReqDto).toMatchObject({ compensateno: '', classcode: '31' });
  adjustment.prpllossDtoList = await formRows(adjustment);
  const [row] = adjustment.prpllossDtoList!;
  expect(row).toMatchObject({ lossname: '小麦', claimrate: 100 });
  adjustment.operateType = '2';
  expect((await Adjustments.saveAdjustment(adjustment)).rtnCode).toBe('0000');
  expect(adjustment.saveSumPaidReqDto!.sumdutypaid).toBe(row!.sumrealpay);

  const [saved] = await tasksOf('2', { claimno });
  expect(saved).toMatchObject({ businessno: `6${registno!.slice(1)}`, nodestatusname: '处理中' });
  const again = await open(saved!);
  expect(again.prpllossDtoList).toEqual(adjustment.prpllossDtoList);

  again.operateType = '4';
  const pay = (payreffee: number) => [PrplclaimpaymentDto.with({ payreffee })];
  again.summaryPaymentDtoList = pay(row!.sumrealpay! - 0.01);
  expect((await Adjustments.saveAdjustment(again)).rtnCode).toBe('9999');
  expect(toasts.splice(0)).toEqual(['支付金额合计与赔款金额不一致']);
  again.summaryPaymentDtoList = pay(row!.sumrealpay! - 0.009);
  expect((await Adjustments.saveAdjustment(again)).rtnCode).toBe('0000');
  const { tasks } = state.claims.find((claim) => claim.claimno === claimno)!;
  expect(tasks.at(-1)).toMatchObject({ node: 'veric', status: '0' });

  expect((await Adjustments.saveAdjustment(again)).rtnCode).toBe('9999');
  const [done] = await tasksOf('4', { claimno });
  expect(await Adjustments.cancelAdjust(done!)).toBe(true);
  expect(await tasksOf('2', { claimno })).toHaveLength(1);
});

test('a case of somebody else, of the old system or without public notice is told apart', async () => {
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  const [theirs] = await tasksOf('2', { registno: '43208002026000003' });
  expect(await Adjustments.checkAdjustment(CheckAdjustmentReqDto.ofTask(theirs!))).toBe(false);
  expect(toasts.splice(0)).toEqual(['该任务已由王芳占用，不能处理']);
  const [assigned] = await tasksOf('0', { registno: '43208002026000005' });
  expect(await Adjustments.checkAdjustment(CheckAdjustmentReqDto.ofTask(assigned!))).toBe(true);
  expect(await Adjustments.takeUpForAdjust(assigned!.flowid!, `${assigned!.logno}`)).toBe(false);
  expect(toasts.splice(0)).toEqual(['该任务已由王芳占用，不能处理']);

  const old = state.claims.find(({ isOld }) => isOld)!;
  expect(await Adjustments.judgeNewAgriCase(old.claimno, old.registno)).toBe(false);
  expect(await Adjustments.judgeNewAgriCase('5', '4')).toBeNull();

  const { claimno, policyno } = state.claims.find(({ publicity }) => publicity)!;
  const check = () => Adjustments.checkPubliCity(claimno, null, '4', policyno);
  expect(await check()).toBe('该案件尚未进行理赔公示');
  expect(await Adjustments.uploadClaimPublicity(claimno)).toBe(true);
  expect(await check()).toBe('');
});

test('of an imported list the first ten households come, and how many there are', async () => {
  await useSignedInGateway();
  const [six] = await tasksOf('0', { registno: '43208002026000009' });
  expect(await householdsOf(six!)).toMatchObject({
    countExcel: 0,
    prplvirturlitemDtos: { length: 6 },
  });
  const [task] = await tasksOf('0', { registno: '43208002026000008' });
  expect(await householdsOf(task!)).toMatchObject({ countExcel: 12, totalCount: null });
  const { registno, businessno } = task!;
  expect(await Adjustments.queryPrepayHousehold(registno!, businessno!)).toMatchObject({
    rtnCode: '0000',
    prplvirturlitemDtos: { length: 10 },
    totalCount: 12,
    countExcel: null,
  });
  answerAt(Api.QUERY_PREHOUSEHOLD, async (request, ask) => {
    const { pageInfo, ...reply } = await (await ask(request)).json();
    return Response.json({ ...reply, pageInfo: { content: pageInfo.content } });
  });
  const uncounted = await Adjustments.queryPrepayHousehold(registno!, businessno!);
  expect(uncounted.totalCount).toBeGreaterThan(10);
});

test('payments hold the names of their areas, and the codes beside them', async () => {
  const { requests, state } = await useSignedInGateway();
  const [task] = await tasksOf('2');
  const adjustment = await open(task!);
  const region = { province: '江苏省', provincename: '320000000000', city: '淮安市' };
  expect(adjustment.summaryPaymentDtoList).toMatchObject([region, region]);
  expect(requests.filter(({ url }) => url.endsWith('getByCodeTypeAndUpperCode'))).toHaveLength(1);

  Object.assign(adjustment, {
    paymententrymethod: '1',
    householdPaymentDtoList: adjustment.summaryPaymentDtoList,
  });
  expect(await Adjustments.switchPayType(adjustment)).toBe(true);
  expect(await requests.at(-1)!.json()).toMatchObject({
    paymenttype: '1',
    claimno: task!.claimno,
    saveAdjustmentReqDto: {
      prplclaimpaymentDtoList: [],
      saveAdjustBasicReqDto: { claimno: task!.claimno },
    },
  });
  expect(await Adjustments.queryPageInfo('1', task!.businessno!)).toEqual([]);
  await Adjustments.saveAdjustment(adjustment);
  expect(await Adjustments.queryPageInfo('1', task!.businessno!)).toMatchObject([
    { ...region, excelflag: '1' },
    region,
  ]);
  const { registno, businessno, claimno } = task!;
  const list = () => Adjustments.queryPaymentList(registno!, businessno!, claimno!);
  expect(await list()).toMatchObject({
    paymentfunction: '1',
    prplclaimpaymentDtoList: [{ province: '320000000000', city: '320800000000' }, {}],
  });
  // Made otherwise, they are shown as they come.
  state.claims.find((claim) => claim.registno === registno)!.adjustment!.paymententrymethod = '3';
  expect(await list()).toMatchObject({ prplclaimpaymentDtoList: [region, region] });
});

const provinces = [{ codeCode: '320000000000', codecname: '江苏省' }];
const cities = [{ codeCode: '320800000000', codecname: '淮安市' }];
const codes = { province: '320000000000', city: '320800000000' };

test.for([
  ['are unknown', provinces, cities, { province: '99', city: '1' }, ['', '', null, null]],
  [
    'lie elsewhere',
    provinces,
    cities,
    { ...codes, city: '1' },
    ['江苏省', '320000000000', null, null],
  ],
  [
    'come as they were saved',
    provinces,
    cities,
    { province: '江苏省', provincename: '320000000000', city: '淮安市', cityname: '320800000000' },
    ['江苏省', '320000000000', '淮安市', '320800000000'],
  ],
  [
    'can’t be named because the cities are missing',
    provinces,
    null,
    codes,
    ['江苏省', '320000000000', '320800000000', '320800000000'],
  ],
  [
    'can’t be named because the provinces are missing',
    null,
    cities,
    codes,
    ['320000000000', '320000000000', '淮安市', '320800000000'],
  ],
] as const)('a payment whose areas %s', async ([, knownProvinces, knownCities, payment, areas]) => {
  answerRequests(({ url }) => {
    if (url.endsWith('getByMoreCodeType')) return Response.json({ result: knownProvinces });
    if (url.endsWith('getByCodeTypeAndUpperCode')) return Response.json(knownCities ?? {});
    return Response.json({ rtnCode: '0000', pageInfo: { content: [payment] } });
  });
  const [named] = (await Adjustments.queryPageInfo('1', '6'))!;
  expect([named!.province, named!.provincename, named!.city, named!.cityname]).toEqual(areas);
});

test('the rows of the same households are asked for once in half an hour', async () => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10), toFake: ['Date'] });
  let asked = 0;
  let rtnCode = '0000';
  answerRequests(() => {
    const row = { lossname: `水稻${++asked}` };
    return Response.json({ rtnCode, rtnMsg: '稍后再试', prpllossDtoList: [row] });
  });
  const rowsFor = async (lossamount: number) => {
    const household = PrplvirturlitemDto.with({ familyname: '周德贵', lossamount });
    const request = FormPaidLossReqDto.with({ prplvirturlitemDtoList: [household] });
    return (await Adjustments.formPaidLoss(request))?.[0]?.lossname;
  };
  expect([await rowsFor(1), await rowsFor(1), await rowsFor(2)]).toEqual([
    '水稻1',
    '水稻1',
    '水稻2',
  ]);
  expect(await CacheManager.openCache().get('formPaidLossKey')).not.toContain('周德贵');
  vi.setSystemTime(new Date(2026, 4, 17, 10, 31));
  expect(await rowsFor(2)).toBe('水稻3');
  // The answer to an earlier question doesn't stand for a later one.
  expect(await Promise.all([rowsFor(3), rowsFor(4)])).toEqual(['水稻4', '水稻5']);
  expect(await rowsFor(4)).not.toBe('水稻4');

  // What comes without success is used, but not kept.
  rtnCode = '9999';
  const before = asked;
  expect([await rowsFor(5), await rowsFor(5)]).toEqual([1, 2].map((n) => `水稻${before + n}`));
});

test('what a refusal leaves, and when the user is told of it', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '系统繁忙' }));
  expect([
    await Adjustments.queryPaidLoss('6'),
    await Adjustments.queryPageInfo('1', '6'),
    await Adjustments.queryAdjustmentAllList(new AdjustmentReqDto()),
    (await Adjustments.queryPrepayHousehold('4', '6')).rtnCode,
  ]).toEqual([[], [], null, null]);
  await vi.waitFor(() => expect(toasts.splice(0)).toContain('系统繁忙'));
  // Whoever saves over it lets the user decide.
  const unread = new Set<string>();
  expect(await Adjustments.queryPaidLoss('6', { unread })).toEqual([]);
  expect([...unread]).toEqual(['赔付标的信息：系统繁忙']);
  expect(toasts).toEqual([]);

  expect(await Adjustments.checkPubliCity('5', '6', '4', '2')).toBe('系统繁忙');
  expect(toasts).toEqual([]);

  answerRequests(() => Response.json({ rtnCode: '9999' }));
  expect(await Adjustments.checkPubliCity('5', '6', '4', '2')).toBe('服务异常!');

  // An error of a server in front of the gateway has no code at all.
  for (const error of [{ message: 'Read timed out' }, { error: 'Internal Server Error' }]) {
    answerRequests(() => Response.json({ status: 500, ...error }));
    unread.clear();
    expect(await Adjustments.queryPaidLoss('6', { unread })).toEqual([]);
    expect(unread.size).toBe(1);
  }
});

test.for([
  [{ checkFlag: 0 }, true, []],
  [{ checkFlag: '0', massage: '案件已锁定' }, false, ['案件已锁定']],
  [{}, false, ['系统异常']],
] as const)('the check that answers %j lets the user edit: %s', async ([reply, mayEdit, told]) => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '0000', ...reply }));
  expect(await Adjustments.checkAdjustment(new CheckAdjustmentReqDto())).toBe(mayEdit);
  await vi.waitFor(() => expect(toasts).toEqual(told));
});

test('a claim tells how its compensation was calculated', async () => {
  const { state } = await useSignedInGateway();
  const textOf = async (compensateno: string) => {
    const request = AppQueryByCompensatenoReq.with({ compensateno });
    return (await QueryCompensateListService.queryCompensateProcessInfo(request)).prplctextContext;
  };
  const { compensateno, adjustment } = state.claims.find((claim) => claim.compensateno)!;
  expect(await textOf(compensateno)).toContain(`赔款合计${adjustment!.sumthispaid}元`);
  adjustment!.prplctextContexts = '按协商结果赔付';
  expect(await textOf(compensateno)).toBe('按协商结果赔付');

  const [task] = await tasksOf('0', { registno: '43208322026000014' });
  const corrected = await open(task!);
  corrected.prpllossDtoList = await formRows(corrected);
  corrected.prpllossDtoList![0]!.sumrealpay = 800.5;
  corrected.operateType = '2';
  await Adjustments.saveAdjustment(corrected);
  expect(await textOf(task!.claimno!)).toContain('赔款合计800.5元');
  answerRequests(() => new Response(null, { status: 204 }));
  expect(await textOf(compensateno)).toBeNull();
});
