import { expect, test } from 'vitest';
import { ClaimListQueryReq } from '@/model/workbench/claimTasks/claim_list_query';
import { RegistDetailInfoReq } from '@/model/workbench/claimTasks/claim_query';
import { HttpError } from '@/platform/http';
import { QueryClaimListService as Claims } from '@/services/workbench/claimTasks/query_claim_list_service';
import { QuickClaimService } from '@/services/workbench/claimTasks/quick_claim_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const reportOf = (registno: string) =>
  Claims.queryRegistDetailInfo(RegistDetailInfoReq.with({ registno }));

test('survey tasks are searched, filtered and counted', async () => {
  await useSignedInGateway();
  const find = async (query: Partial<ClaimListQueryReq> = {}) => {
    const request = Object.assign(new ClaimListQueryReq(), { pageNum: 0 }, query);
    const reply = (await Claims.queryClaimListInfo(request))!;
    const { content, totalCount } = reply.appClaimShowBaseDtoPageInfo!;
    return { content: content!, totalCount, other: reply.quertTypeCount };
  };
  const { content, totalCount, other } = await find();
  expect([content.length, totalCount, other]).toEqual([10, 12, 3]);
  expect((await find({ pageNum: 1 })).content).toHaveLength(2);
  expect(await find({ nodestatus: '2' })).toMatchObject({ totalCount: 3, other: 12 });

  const [task] = content;
  expect(task!.registno).toMatch(/^4/);
  expect(task!.policyno).toMatch(/^2/);
  const { content: found } = await find({ participation: task!.registno });
  expect(found.map(({ registno }) => registno)).toEqual([task!.registno]);
  const herds = (await find({ querytype: ['2'] })).content;
  expect(new Set(herds.map(({ templatecode }) => templatecode))).toEqual(new Set(['T02']));
  expect((await find({ comcode: '32090000' })).totalCount).toBe(0);
  const { reportdate } = task!;
  const today = await find({ reportDateStart: reportdate, reportDateEnd: reportdate });
  expect(new Set(today.content.map((row) => row.reportdate))).toEqual(new Set([reportdate]));

  const assistant = { coinsurerflag: '1', coinsurercode: 'N3208001', completionstatus: '0' };
  expect(await find(assistant)).toMatchObject({
    totalCount: 1,
    other: 1,
    content: [{ cocheckstatus: '0' }],
  });
});

test('a claim tells its report, its estimate and the earlier losses of its policy', async () => {
  const { state } = await useSignedInGateway();
  const { registno, claimno, policyno, summary } = state.claims.find((claim) => claim.claimno)!;
  const report = await reportOf(registno);
  expect(report).toMatchObject({
    prplregistDto: { registno, registsourcename: '电话报案' },
    prplregisttextDto: { context: summary },
  });
  expect(await Claims.queryRegistNo(claimno)).toMatchObject({ registno, cancelreason: '' });
  const estimate = await Claims.queryLossinfo(claimno);
  expect(estimate.sumClaimLoss).toBe(estimate.sumKindLoss! + estimate.sumClaimLossFee!);
  expect(estimate.sumClaimLossFee).toBe(200);

  const { damageHistoryRespBaseDtos: losses } = await Claims.queryDamageHistory(policyno);
  expect(await Claims.queryDamageCount(policyno)).toBe(String(losses!.length));
  expect(losses).toContainEqual(expect.objectContaining({ registno, claimno }));
});

test('what a refusal leaves, and when the user is told of it', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '保单已失效', count: 3 }));
  expect(await Claims.queryDamageCount('2')).toBe('0');
  expect(toasts.splice(0)).toEqual(['保单已失效']);
  expect((await Claims.queryDamageHistory('2')).damageHistoryRespBaseDtos).toEqual([]);
  expect((await Claims.queryLossinfo('5')).sumClaimLoss).toBeNull();

  answerRequests(() => new Response(null, { status: 204 }));
  expect(await reportOf('4')).toBeNull();
  await expect(Claims.queryClaimListInfo(new ClaimListQueryReq())).rejects.toThrow(HttpError);
  expect((await Claims.queryLossinfo('5')).sumClaimLoss).toBeNull();

  answerRequests(() => Response.json([]));
  expect(await Claims.queryRegistNo('5')).toEqual({});
});

test('a report that cannot be read counts as none, and the user is told', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '0000', usercode: 'lihua' }));
  expect(await reportOf('4')).toBeNull();
  expect(toasts).toEqual(['服务异常!']);
});

test.for([
  [3, '3'],
  ['12', '12'],
  [2.5, '2.5'],
  [null, '0'],
  [undefined, '0'],
])('a damage count of %s reads as %s', async ([count, text]) => {
  answerRequests(() => Response.json({ rtnCode: '0000', count }));
  expect(await Claims.queryDamageCount('2')).toBe(text);
});

test('a report that is settled as a quick claim is closed to other work', async () => {
  const toasts = recordToasts();
  const { state, requests } = await useSignedInGateway();
  const quick = state.claims.find((claim) => claim.quick)!;
  expect(await QuickClaimService.checkQuickClaimExist(quick.registno)).toBe(false);
  expect(toasts).toEqual(['该案件正在进行小额快赔处理，不能操作']);
  quick.quick = undefined;
  expect(await QuickClaimService.checkQuickClaimExist(quick.registno)).toBe(true);
  expect(await requests[0]!.text()).toBe(`{"registno":"${quick.registno}","claimno":""}`);
});
