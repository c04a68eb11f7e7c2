/*
 * Covers UnderwritingManagementService with two kinds of gateway: the simulated one, where a task
 * can be claimed, and fixed replies held in variables that the tests change between calls. Callers
 * must tell apart a refusal that is handed on, a missing reply, which mostly gives null and a
 * toast, and malformed data, which throws a TypeError. The level query differs: it is cached and
 * reports a refusal itself.
 */
import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { QueryUnderwriterLevelReq } from '@/model/workbench/policyTasks/query_underwriter_level';
import { ReceiveOrAbandonTaskReq } from '@/model/workbench/policyTasks/receive_or_abandon_task';
import { ReinsuranceTrialReq } from '@/model/workbench/policyTasks/reinsurance_trial_req';
import { UnderwritingInfoReq } from '@/model/workbench/policyTasks/underwriting_info_resp';
import { UnderwritingListReq } from '@/model/workbench/policyTasks/underwriting_list_resp';
import { UnderwritingTreatmentReq } from '@/model/workbench/policyTasks/underwriting_treatment_req';
import { Api } from '@/services/api/api';
import { UnderwritingManagementService as Underwriting } from '@/services/workbench/policyTasks/underwriting_management_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

test('tasks are listed, and claimed by one underwriter', async () => {
  const { state } = await useSignedInGateway();
  const request = UnderwritingListReq.with({
    status: '1',
    pageNo: 0,
    pageSize: 10,
    riskCategory: 'H',
  });
  const page = await Underwriting.queryUnderwriterManagementList(request);
  expect(page).toMatchObject({ pageNum: 0, totalCount: 2 });
  const [task] = page!.content!;
  expect(task).toMatchObject({ insured: '泽安县丰禾农机专业合作社', riskClassCode: '31' });

  const { businessNo, logNo } = task!;
  const claim = ReceiveOrAbandonTaskReq.with({ businessNo, logNo, receiveFlag: '1' });
  expect((await Underwriting.receiveOrAbandonTask(claim))?.rtnCode).toBe('0000');
  // The same token now belongs to another user, so the unchanged claim comes from someone else and
  // must be refused.
  state.tokens.set('T1', 'wangfang');
  expect((await Underwriting.receiveOrAbandonTask(claim))?.rtnMsg).toBe('核保任务已被他人领取');
});

test('replies are handed on as they are; without one the user is told', async () => {
  const toasts = recordToasts();
  const asked: string[] = [];
  let reply: object | null = { rtnCode: '9999', rtnMsg: '已处理' };
  // reply is read at each request, so assigning it later changes the next answer. Null stands for
  // an empty 204 response.
  answerRequests(({ url }) => {
    asked.push(url);
    return reply ? Response.json(reply) : new Response(null, { status: 204 });
  });
  const decide = (isNew: boolean) =>
    Underwriting.submitUnderwriterTreatment(new UnderwritingTreatmentReq(), isNew);
  expect((await decide(true))?.rtnMsg).toBe('已处理');
  await decide(false);
  expect(asked).toEqual([Api.SUBMIT_UNDERWRITING_TREATMENT_NEW, Api.SUBMIT_UNDERWRITING_TREATMENT]);
  const ask = () => Underwriting.queryUnderwriterInfo(new UnderwritingInfoReq());
  expect((await ask())?.rtnCode).toBe('9999');
  expect(toasts).toEqual([]);

  reply = null;
  expect(await ask()).toBeNull();
  expect(toasts).toEqual(['服务异常!']);
  // Here a missing reply yields an object whose selfpremium is null, not null itself as above.
  expect(await Underwriting.queryUnderwriterPeriumInfo('1')).toMatchObject({ selfpremium: null });

  reply = { submitdate: {} };
  // An object in place of a date is malformed data, and it throws instead of passing for a missing
  // reply.
  await expect(ask()).rejects.toThrow(TypeError);
});

test('danger units are read whole or not at all', async () => {
  const toasts = recordToasts();
  let reply: object | null = { rtnCode: '9999' };
  answerRequests(() => (reply ? Response.json(reply) : new Response(null, { status: 204 })));
  const request = ReinsuranceTrialReq.with({ dangerno: 1 });
  const older = () => Underwriting.queryRiskInformation(request);
  const newer = () => Underwriting.queryRiskInformation_new(request);
  // A refusal without data is no error: the older result leaves the list out of its JSON, and the
  // newer one has null in its place.
  expect((await older())!.toJson()).not.toHaveProperty('prpTdangerItemResDtoList');
  expect(await newer()).toMatchObject({ policyRspResultListVo: null });

  // Numbers and booleans become strings, 31 to '31' and true to 'true'; missing text becomes ''
  // and a missing list []. dangerNo may be null.
  const unit = { dangerNo: null, proposalNo: 31, policyDangerItemList: [{ kindCode: true }] };
  reply = { policyRspResultListVo: { data: [unit] }, endorseRspResultListVo: {} };
  const read = await newer();
  const [policy] = read!.policyRspResultListVo!.data!;
  expect(policy).toMatchObject({ proposalNo: '31', policyNo: '', policyDangerCarList: [] });
  expect(policy!.policyDangerItemList![0]!.kindCode).toBe('true');
  expect(read!.endorseRspResultListVo!.toJson()).toEqual({ data: [] });

  // One bad entry rejects the whole reply: '1' is no object, and 2.5 is no whole number. Skipping
  // it would leave a list that looks complete.
  for (const broken of [{ data: ['1'] }, { data: [{ dangerNo: 2.5 }] }]) {
    reply = { policyRspResultListVo: broken };
    await expect(newer()).rejects.toThrow(TypeError);
  }
  reply = { amount: '五千' };
  await expect(older()).rejects.toThrow(TypeError);
  expect(toasts).toEqual([]);
  reply = null;
  expect([await older(), await newer()]).toEqual([null, null]);
  expect(toasts).toEqual(['服务异常!', '服务异常!']);
});

test('levels are kept for half an hour, unless there are none', async () => {
  let levels = [{ nodeNo: '11', nodeName: '中心支公司核保岗' }];
  let rtnCode = '0000';
  let asked = 0;
  answerRequests(() => {
    asked++;
    return Response.json({ rtnCode, rtnMsg: '系统维护中', underwriterLevelList: levels });
  });
  const request = QueryUnderwriterLevelReq.with({ queryFlag: '2', logNo: 7, businessNo: '131' });
  const ask = async () =>
    (await Underwriting.queryUnderwriterLevel(request))?.map(({ nodeNo }) => nodeNo);
  const later = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);

  expect(await ask()).toEqual(['11']);
  // The key joins queryFlag, logNo, an unset field and businessNo with underscores, hence the
  // double one before 131.
  expect(await CacheManager.openCache().get('queryTask/queryLevelInfo/2_7__131')).not.toBeNull();
  levels = [];
  later(29);
  expect(await ask()).toEqual(['11']);
  // 29 + 2 = 31 minutes ends the caching. The empty list is not kept, so both calls below ask
  // again, which makes three with the first.
  later(2);
  expect(await ask()).toEqual([]);
  expect(await ask()).toEqual([]);
  expect(asked).toBe(3);

  const toasts = recordToasts();
  // Nothing is cached at this point, so the refusal is reached. It gives no list, hence undefined,
  // and its message appears as a toast.
  rtnCode = '9999';
  expect([await ask(), toasts]).toEqual([undefined, ['系统维护中']]);
});

// The first item alone decides: 甲 is ignored because it belongs to the second. A missing detail
// and missing data both give an empty string, so callers cannot tell them apart.
test.for([
  ['a first item that warns', [{ exceptionLevel: '2', exceptionDetail: '请核实' }], '请核实'],
  ['a warning without words', [{ exceptionLevel: '1' }], ''],
  ['a later item', [{ exceptionLevel: '3' }, { exceptionLevel: '1', exceptionDetail: '甲' }], ''],
  ['nothing', null, ''],
] as const)('the warning of %s', async ([, data, warning]) => {
  answerRequests(() => Response.json({ code: '0000', data }));
  expect(await Underwriting.queryRelatedTransactionRisk('131')).toBe(warning);
});
