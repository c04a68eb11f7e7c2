import { beforeEach, expect, test, vi } from 'vitest';
import {
  type ClaimSwflogDto,
  ClaimSwflogReqDto,
} from '@/model/workbench/claimTasks/filingcase/claim_swflog_dto';
import { HouseholdinfoReqDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_req_dto';
import { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { QueryTheLatestPolicyInfoReqDto } from '@/model/workbench/claimTasks/filingcase/query_the_latest_policy_info_req_dto';
import { SaveClaimReqDto } from '@/model/workbench/claimTasks/filingcase/save_claim_req_dto';
import { FilingCaseService as Filing } from '@/services/workbench/claimTasks/filing_case_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const now = new Date(2026, 4, 17, 10);

beforeEach(() => {
  vi.useFakeTimers({ now, toFake: ['Date'] });
});

const tasksWith = async (claimstatus: string, businessno = '', pageNum = 1) =>
  (await Filing.queryClaimList(ClaimSwflogReqDto.with({ pageNum, claimstatus, businessno })))!;

const policyOf = (policyno: string) =>
  Filing.queryTheLatestPolicyInfo(QueryTheLatestPolicyInfoReqDto.with({ policyno }));

const householdsOf = async ({ registno, nodetype, nodestatus }: ClaimSwflogDto) => {
  const request = HouseholdinfoReqDto.with({ compensateNo: registno, nodetype, nodestatus });
  return (await Filing.queryHouseholdinfoByCompensateNo(request)).householdinfoDtoList!;
};

/** A registration with one household and one coverage, as it is saved. */
async function registrationOf({ registno, policyno, flowid, logno }: ClaimSwflogDto) {
  const { queryTheLatestCmainDto: main, prpcitemkindDtoList } = await policyOf(policyno!);
  const { kindcode, kindname } = prpcitemkindDtoList![0]!;
  return SaveClaimReqDto.fromJson({
    flowid,
    logno,
    claimremark: '已告知所需资料',
    operateType: '2',
    summaryContext: '暴雨',
    prplclaimDto: PrplclaimDto.ofPolicy(main!, registno!).toJson(),
    prplvirturlitemDtoList: [{ serialno: 1, familyname: '朱立军', lossamount: 1200 }],
    prplclaimlossDtoList: [{ kindcode, kindname, lossfeetype: '0', sumclaim: 1200 }],
  });
}

test('a loss is registered, submitted and taken back', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const { content, totalCount } = await tasksWith('0');
  const [task] = content!;
  expect(task).toMatchObject({ nodestatusname: '未处理', nodetype: 'claim' });
  expect(await householdsOf(task!)).toEqual([]);
  expect(await Filing.queryByClaimNo(task!.registno!)).toEqual(new PrplclaimDto());

  const request = await registrationOf(task!);
  const claimno = (await Filing.saveClaimInfo(request))!;
  expect(claimno).toMatch(/^5/);
  expect((await tasksWith('0')).totalCount).toBe(totalCount! - 1);
  expect((await tasksWith('2', claimno)).content).toMatchObject([{ registno: task!.registno }]);
  expect(await householdsOf(task!)).toMatchObject([{ familyname: '朱立军', lossamount: 1200 }]);
  expect(await Filing.queryText(task!.registno!)).toBe('暴雨');

  const claim = (await Filing.queryByClaimNo(task!.registno!))!;
  expect(claim).toMatchObject({ claimno, claimdate: '2026-05-17', operatorname: '李华' });
  Object.assign(request, { prplclaimDto: claim, operateType: '4' });
  expect(await Filing.saveClaimInfo(request)).toBe('');
  expect(toasts.splice(0)).toEqual(['估损金额与各险别预计给付金额之和不一致']);
  claim.sumclaim = 1200;
  expect(await Filing.saveClaimInfo(request)).toBe(claimno);
  expect(await Filing.saveClaimInfo(request)).toBe('');
  expect(toasts.splice(0)).toEqual(['立案任务已提交，请勿重复操作']);

  const messages = await Filing.queryPrplmessage('', task!.registno!);
  expect(messages.prplmessageDtoList).toMatchObject([
    { context: '已告知所需资料', nodename: '立案', operatorname: '李华' },
  ]);
  const log = async () => {
    const { workProcessSwflogDtoList } = await Filing.findWorkFlowList(task!.registno!);
    return workProcessSwflogDtoList!.map(({ nodename, nodestatusname }) => [
      nodename,
      nodestatusname,
    ]);
  };
  expect((await log()).slice(2)).toEqual([
    ['立案', '已处理'],
    ['理算', '未处理'],
  ]);

  const { flowid, logno, registno } = task!;
  const withdrawal = { claimno, flowid, logno, registno, usercode: 'lihua' };
  expect(await Filing.cancelClaim({ ...withdrawal, logno: logno! + 1 })).toBe(false);
  expect(await Filing.cancelClaim(withdrawal)).toBe(true);
  expect((await log()).slice(2)).toEqual([['立案', '处理中']]);
});

test('a registration is refused for another task, or with a line twice', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const [task] = (await tasksWith('0')).content!;
  const request = await registrationOf(task!);
  const save = (fields: Partial<SaveClaimReqDto>) =>
    Filing.saveClaimInfo(Object.assign(SaveClaimReqDto.fromJson(request.toJson()), fields));
  const lines = request.prplvirturlitemDtoList!;
  await save({ flowid: 'L1' });
  await save({ logno: 1 });
  await save({ prplvirturlitemDtoList: [...lines, ...lines] });
  expect(toasts).toEqual(['立案任务不存在', '立案任务不存在', '出险分户序号重复']);
});

test('what is filed can be read again, also with seven lines', async () => {
  const toasts = recordToasts();
  const { state } = await useSignedInGateway();
  const done = await tasksWith('4');
  expect([done.content!.length, done.totalCount! > 10]).toEqual([10, true]);
  const tasks = (await Promise.all(['2', '4', '6', '9'].map((code) => tasksWith(code)))).flatMap(
    ({ content }) => content!,
  );
  const counts = [];
  for (const task of tasks) {
    const { claimno, registno, policyno, nodetype } = task;
    expect((await Filing.queryByClaimNo(registno!))!.claimno).toBe(claimno);
    const losses = await Filing.queryClaimLossList(claimno!);
    expect(losses.prplclaimlossDtoList).toHaveLength(2);
    const { context } = await Filing.queryPrplmessage(nodetype!, registno!, { queryList: false });
    expect(context).toContain('理赔流程');
    const { queryTheLatestCmainDto: main } = await policyOf(policyno!);
    expect(main!.statquantity).toBeGreaterThan(0);
    counts.push((await householdsOf(task)).length);
  }
  expect(counts).toContain(7);
  expect(toasts).toEqual([]);

  const { policyno } = state.claims.find(({ households }) => households.length === 7)!;
  const { queryToClaimList: insured } = await Filing.queryToClaim(policyno);
  expect(new Set(insured!.map(({ itemkindno }) => itemkindno))).toEqual(new Set([1]));
  expect(insured!.slice(-2)).toMatchObject([
    { areaplotacreage: '12.5' },
    { areaplotacreage: '', quantity: 30 },
  ]);
});

test.for([
  ['a policy', 24, policyOf],
  ['its households', 1, Filing.queryToClaim],
] as const)('%s are asked for again after %i hours', async ([, hours, ask]) => {
  const { state, requests } = await useSignedInGateway();
  const { policyno } = state.claims[0]!;
  const first = await ask(policyno);
  vi.setSystemTime(now.getTime() + hours * 3_600_000 - 1000);
  expect(await ask(policyno)).toEqual(first);
  expect(requests).toHaveLength(1);
  vi.setSystemTime(now.getTime() + hours * 3_600_000 + 1000);
  await ask(policyno);
  expect(requests).toHaveLength(2);
});

test('a failure is told, is not kept, and differs from an answer without content', async () => {
  const toasts = recordToasts();
  const askAll = async () => {
    const replies = [
      await policyOf('2'),
      await Filing.queryToClaim('2'),
      await Filing.queryClaimLossList('5'),
      await Filing.queryHouseholdinfoByCompensateNo(new HouseholdinfoReqDto()),
      await Filing.queryPrplmessage('', '4'),
      await Filing.findWorkFlowList('4'),
    ];
    return [
      ...replies.map(({ rtnCode }) => rtnCode),
      await Filing.queryClaimList(new ClaimSwflogReqDto()),
      await Filing.queryByClaimNo('4'),
      await Filing.queryText('4'),
    ];
  };
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '系统维护中' }));
  // All but the list of tasks counts as empty.
  expect(await askAll()).toEqual([
    ...Array(6).fill('9999'),
    null,
    expect.objectContaining({ claimno: null }),
    '',
  ]);
  expect(toasts.splice(0)).toEqual(Array(9).fill('系统维护中'));

  const unreadable = { queryTheLatestCmainDto: [], queryToClaimList: [{ familyno: '一' }] };
  answerRequests(() => Response.json({ rtnCode: '0000', ...unreadable }));
  expect([(await policyOf('2')).rtnCode, (await Filing.queryToClaim('2')).rtnCode]).toEqual([
    null,
    null,
  ]);
  expect(toasts.splice(0)).toEqual(['服务异常!', '服务异常!']);

  answerRequests(() => Response.json({ rtnCode: '0000' }));
  const answers = await askAll();
  expect(answers.slice(0, 6)).toEqual(Array(6).fill('0000'));
  expect(answers.slice(6)).toMatchObject([{ content: [] }, { claimno: null }, '']);
  expect(await Filing.saveClaimInfo(new SaveClaimReqDto())).toBe('');
  expect(toasts).toEqual([]);
});
