/*
 * Follows a proposal through ProposalService: households become rows that are saved under a
 * redisKey, the proposal is saved and receives a number, then it is submitted, withdrawn and
 * deleted. The first tests build households in memory and read the rows that reach the gateway, to
 * pin down numbering, village marks and the row layout of each template. Later ones start from a
 * stored proposal. Order matters there: saveHousehold sets redisKey on the proposal, and deletion
 * is refused while the proposal is with the underwriters.
 */
import { expect, test } from 'vitest';
import { AuthService } from '@/controller/session/auth_service';
import { UserInfo } from '@/model/user/user_info';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { InsureManageReq } from '@/model/workbench/policyTasks/proposal/insure_manage_req';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import {
  SubmitUnderwrittenBaseReq,
  SubmitUnderwrittenReq,
} from '@/model/workbench/policyTasks/proposal/submit_underwritten_req';
import { Api } from '@/services/api/api';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { ProposalService } from '@/services/workbench/policyTasks/proposal_service';
import { QueryProposalMainDetailService } from '@/services/workbench/policyTasks/query_proposal_main_detail_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const target = (fields: object) => CustomerTargetDto.fromJson(fields);

/**
 * Without plots the target exists but nothing in it was chosen, and it yields no row.
 */
const land = (village: string, ...plots: string[]) =>
  target({
    templateCode: 'T01',
    administration5: village,
    customerTargetPlantNoDtoList: plots.map((areaPlotNo) => ({ areaPlotNo, areaPlotacreage: 2 })),
  });

/**
 * The identity number is made from the name, so two households with the same name are the same
 * person.
 */
const household = (name: string, targets: CustomerTargetDto[], group = '投保标的') =>
  CustomerListRespDto.with({
    customerName: name,
    identifyNumber: `320832-${name}`,
    identifyType: '01',
    targetGroups: [{ name: group, targets }],
  });

const proposalOf = (main: object) => {
  const proposal = ProposalSaveReq.init();
  Object.assign(proposal.tmainQueryDetailRespDto!, { riskcode: '3101', templatecode: 'T01' }, main);
  return proposal;
};

/** The rows that reach the gateway, each with the given keys. */
async function useRows(proposal: ProposalSaveReq, households: CustomerListRespDto[], keys: string) {
  const { state } = await useSignedInGateway();
  expect(await ProposalService.saveHousehold(proposal, households)).toBe(true);
  // saveHousehold puts redisKey on the proposal, so the key can be read only after the save.
  const rows = state.householdLists.get(proposal.redisKey!)!;
  return rows.map((row) => keys.split(' ').map((key) => row[key]));
}

test('households are numbered in the order in which they were chosen, a person once', async () => {
  // The newest choice comes first in this array, so numbering runs from its end: the last 周德贵 gets
  // 1, 徐兰英 gets 2, and this one reuses 1 as the same person.
  const twice = household('周德贵', [land('v1', 'D')]);
  const households = [
    twice,
    household('徐兰英', [land('v2', 'C')]),
    household('周德贵', [land('v1', 'A', 'B'), land('v1', 'E')]),
  ];
  const proposal = proposalOf({ administration3: '320832', administration4: '' });
  const keys = 'familyNo areaPlotNo areaPlotNumber itemName crossRegionalCode adminstration';
  // Rows follow the numbering order, from the end of the array. areaPlotNumber counts within one
  // target: A and B are 1 and 2, and E starts at 1 again. administration4 is empty, so the code of
  // administration3 is used.
  expect(await useRows(proposal, households, keys)).toEqual([
    ['1', 'A', '1', 'itemName', null, '320832'],
    ['1', 'B', '2', 'itemName', null, '320832'],
    ['1', 'E', '1', 'itemName', null, '320832'],
    ['2', 'C', '1', 'itemName', null, '320832'],
    ['1', 'D', '1', 'itemName', null, '320832'],
  ]);
  expect(proposal.listType).not.toBeNull();
});

test('stored households keep their numbers when others are added', async () => {
  const { proposal, households } = await useStored();
  const numbers = async () => {
    const rows = await useRows(proposal, households, 'familyNo insuredName');
    return Object.fromEntries(rows);
  };
  expect(await numbers()).toEqual({ 1: '周德贵', 2: '徐兰英' });
  // New choices go to the front. 朱立军 is put in first, ends up nearer to the stored households and
  // so gets 3, and 高文斌 gets 4.
  for (const name of ['朱立军', '高文斌']) households.unshift(household(name, [land('v1', name)]));
  expect(await numbers()).toEqual({ 1: '周德贵', 2: '徐兰英', 3: '朱立军', 4: '高文斌' });
});

test('a household in several villages is marked, unless the proposal names one or is its own', async () => {
  const scattered = household('周德贵', [land('v1', 'A'), land('v2', 'B')]);
  const other = household('徐兰英', [land('v2', 'C')]);
  const codes = (main: object, households: CustomerListRespDto[]) =>
    useRows(proposalOf(main), households, 'crossRegionalCode');
  // The rows of scattered come first because it is last in the array. Both carry '05' since its
  // plots lie in v1 and v2, while other has a single village.
  expect(await codes({}, [other, scattered])).toEqual([['05'], ['05'], [null]]);
  // Alone in the proposal, the same household is not marked, although its villages still differ.
  expect(await codes({}, [scattered])).toEqual([[null], [null]]);
  // Of the land in the second village nothing was chosen.
  const inOne = household('周德贵', [land('v1', 'A'), land('v2')]);
  expect(await codes({}, [other, inOne])).toEqual([[null], [null]]);
  // administration5 names a village for the whole proposal, which switches the mark off even for
  // the plot in v2.
  expect(await codes({ administration5: 'v1' }, [other, scattered])).toEqual([
    [null],
    [null],
    [null],
  ]);
});

test('herds, greenhouses and forests have rows of their own', async () => {
  const herd = target({
    templateCode: 'T02',
    quantityNumber: 18,
    breedAddress: '前庄',
    customerTargetEarNoDtoList: [
      { startEarLab: 1, endEarLab: 10 },
      { startEarLab: 21, endEarLab: 30 },
    ],
  });
  // There is one row for each range of ear tags, and each repeats the full quantity of 18 instead
  // of a share of it; adding up the rows would give 36.
  expect(
    await useRows(
      proposalOf({ templatecode: 'T02' }),
      [household('王宝林', [herd])],
      'batchNumber quantity breedAddress areaPlotNo',
    ),
  ).toEqual([
    ['1-10', '18', '前庄', null],
    ['21-30', '18', '前庄', null],
  ]);

  // One that has no ear tags.
  const penned = household('吴凤霞', [target({ templateCode: 'T02', quantityNumber: 85 })]);
  // Without tag ranges the herd still gets one row, with '-' as its batch number; otherwise its
  // quantity of 85 would be missing from the list.
  expect(
    await useRows(
      proposalOf({ templatecode: 'T02' }),
      [penned],
      'insuredName batchNumber quantity',
    ),
  ).toEqual([['吴凤霞', '-', '85']]);

  // The item name is what follows the first hyphen of the group name. The later hyphen in 钢架-大棚
  // belongs to the name and must survive.
  const grower = household('刘长富', [land('v1', 'A')], '钢架大棚保险-4001-钢架-大棚');
  grower.targetGroups!.push({ name: '日光温室保险-4002-日光温室', targets: [land('v1', 'B')] });
  expect(
    await useRows(proposalOf({ templatecode: 'T04' }), [grower], 'areaPlotNo itemName'),
  ).toEqual([
    ['A', '4001-钢架-大棚'],
    ['B', '4002-日光温室'],
  ]);

  const forest = target({
    templateCode: 'T03',
    customerForestTargetDtoList: [
      { forestArea: 20.5, areaPlotacreage: 18, forestCertificate: '02-07' },
    ],
  });
  // Insured area and quantity both come from areaPlotacreage, 18; the 20.5 of forestArea goes to
  // forestAcreage.
  expect(
    await useRows(
      proposalOf({ templatecode: 'T03' }),
      [household('胡建国', [forest])],
      'forestAcreage totalInsureAcreage quantity forestNumber',
    ),
  ).toEqual([['20.5', '18', '18', '02-07']]);
});

/** A stored proposal of 周德贵 and 徐兰英, as the editor opens it. */
async function useStored() {
  const gateway = await useSignedInGateway();
  const stored = gateway.state.proposals[0]!;
  const { proposalno } = stored.record.tmainQueryDetailRespDto;
  const proposal = await ProposalQueries.queryProposalQueryDetailReq(proposalno);
  const rows = (await ProposalQueries.queryAppHouseHoldList(proposalno))!;
  // No targets are loaded here. saveHousehold has to fetch them itself, unless the test calls
  // loadTargets first.
  const households = rows.map((row) => CustomerListRespDto.fromJsonWithPC(row.toJson()));
  return { ...gateway, stored, proposal, households };
}

test('a changed list keeps what the other households insure, or nothing is sent', async () => {
  const { state, stored, proposal, households } = await useStored();
  const kept = stored.households.filter(({ insuredName }) => insuredName === '徐兰英');
  const remaining = households.filter(({ customerName }) => customerName === '徐兰英');
  expect(await ProposalService.saveHousehold(proposal, remaining)).toBe(true);
  expect(state.householdLists.get(proposal.redisKey!)).toMatchObject(
    kept.map(({ areaPlotNo, totalInsureAcreage }) => ({ areaPlotNo, totalInsureAcreage })),
  );

  const toasts = recordToasts();
  const sent: string[] = [];
  // Requests are refused from here on, so the targets of 周德贵 cannot be fetched. Saving must stop
  // then: a list sent without them would drop what that household insures.
  answerRequests((request) => {
    sent.push(request.url);
    return Response.json({ rtnCode: '9999', rtnMsg: '系统繁忙' });
  });
  expect(await ProposalService.saveHousehold(proposal, households)).toBe(false);
  await expect.poll(() => toasts).toContain('系统繁忙');
  expect(sent).not.toContain(Api.SAVE_HOUSEHOLD_REDIS);
});

test('without households nothing is sent, and a reply without list type is no success', async () => {
  const { requests } = await useSignedInGateway();
  const proposal = proposalOf({});
  expect(await ProposalService.saveHousehold(proposal, [])).toBe(true);
  expect(requests).toEqual([]);
  answerRequests(() => Response.json({ rtnCode: '0000', redisKey: 'k' }));
  const households = [household('周德贵', [land('v1', 'A')])];
  expect(await ProposalService.saveHousehold(proposal, households)).toBe(false);
  // The reply does carry a redisKey, but without a list type it is not taken over, so the proposal
  // does not point to an unconfirmed list.
  expect(proposal.redisKey).toBeNull();
});

const submit = (proposalno: string) =>
  ProposalService.submitUnderwrittenQuery(
    SubmitUnderwrittenReq.with({
      submitUnderwrittenBaseReqDtos: [SubmitUnderwrittenBaseReq.with({ proposalno, spcflag: '1' })],
    }),
  );

test('a proposal goes from its temporary save to the underwriters, and back, and away', async () => {
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua', comCode: '32083200' }));
  const { state, proposal, households } = await useStored();
  const main = proposal.tmainQueryDetailRespDto!;
  expect(await ProposalQueries.loadTargets(proposal, households)).toBe(true);
  // The number of a temporary record, for which a photo was taken already.
  state.photos[0]!.businessno = main.proposalno = 'T900';
  proposal.doType = '2';
  // Households go first, because this save sets the redisKey that ties their rows to the proposal
  // when that is saved.
  expect(await ProposalService.saveHousehold(proposal, households)).toBe(true);
  const first = await ProposalService.saveProposal(proposal);
  expect(first).toMatchObject({ rtnCode: '0000', proposalno: expect.stringMatching(/^T/) });
  const temporary = first!.proposalno!;
  // Even a temporary save replaces the number it was given, T900. The photo must follow, or it
  // would stay attached to a number that the proposal no longer has.
  expect(temporary).not.toBe('T900');
  expect(state.photos[0]!.businessno).toBe(temporary);
  expect((await submit(temporary))?.code).toBe('0000');
  expect(await ProposalService.cancelProposal(temporary)).toBe(true);

  // Opened again, and saved in the last step.
  const again = await ProposalQueries.queryProposalQueryDetailReq(temporary);
  Object.assign(again, { doType: '2', tengageQueryDetailRespDtos: [] });
  // This save replaces the temporary number by one that starts with 131. Photos and households
  // must move along, though saveHousehold is not called again.
  const { proposalno } = (await ProposalService.saveProposal(again))!;
  expect(proposalno).toMatch(/^131/);
  expect(state.photos[0]!.businessno).toBe(proposalno);
  expect(await ProposalQueries.queryAppHouseHoldList(proposalno!)).toHaveLength(households.length);

  // Yields a list and not one value, so that a deleted proposal shows as [] and a withdrawn one as
  // ['0'].
  const flagOf = async () => {
    const request = InsureManageReq.with({ pageNum: 0, pageSize: 10, participation: proposalno });
    const reply = await QueryProposalMainDetailService.queryInsureManageReq(request);
    return reply?.appQueryProposalBaseInfolist?.content?.map((row) => row.underwriteflag);
  };
  const stored = state.proposals[0]!.record.tplanQueryDetailRespDtos![0]!;
  stored.planfee += 0.01;
  expect((await submit(proposalno!))?.msg).toBe('缴费计划金额之和与总保费不一致');
  stored.planfee -= 0.01;
  expect((await submit(proposalno!))?.code).toBe('0000');
  expect(await flagOf()).toEqual(['9']);
  // While its flag is '9' the proposal can be neither submitted again nor deleted.
  expect((await submit(proposalno!))?.msg).toBe('投保单已提交核保，请勿重复提交');
  expect(await ProposalService.deleteProposal(proposalno!)).toBe(false);
  const task = state.proposals[0]!.tasks!.at(-1);
  // Once an underwriter holds the task, withdrawal is refused too. It works after the task is
  // released, but not a second time in a row.
  task!.underwriter = 'wangfang';
  expect(await ProposalService.cancelProposal(proposalno!)).toBe(false);
  task!.underwriter = undefined;
  expect(await ProposalService.cancelProposal(proposalno!)).toBe(true);
  expect(await ProposalService.cancelProposal(proposalno!)).toBe(false);
  expect(await flagOf()).toEqual(['0']);
  expect(await ProposalService.deleteProposal(proposalno!)).toBe(true);
  expect(await flagOf()).toEqual([]);
});

test('the list is that of the own institution, page by page', async () => {
  await AuthService.saveUserInfo(UserInfo.with({ usercode: 'lihua', comCode: '32083200' }));
  const { state, requests } = await useSignedInGateway();
  // The comCode '1' given here must not reach the gateway: the service replaces it with the
  // institution of the signed-in user.
  const ask = async (fields: Partial<InsureManageReq>) => {
    const request = InsureManageReq.with({ pageNum: 0, pageSize: 10, comCode: '1', ...fields });
    const reply = await QueryProposalMainDetailService.queryInsureManageReq(request);
    return reply!.appQueryProposalBaseInfolist!.content!;
  };
  // Four pages of ten are fetched together. Promise.all keeps the page order whatever order the
  // replies come in, so all[2] below is the third entry of the first page.
  const all = (await Promise.all([0, 1, 2, 3].map((pageNum) => ask({ pageNum })))).flat();
  expect(all).toHaveLength(state.proposals.length);
  expect(await requests[0]!.json()).toMatchObject({ comCode: '32083200', querystatus: null });
  expect(all[2]).toMatchObject({ appliname: '周德贵', endhour: 24, sumpremium: 2640.23 });
  const policies = await ask({ querystatus: '1', querytype: '2' });
  expect(policies.map(({ riskcode }) => riskcode)).toEqual(['3203', '3201', '3202']);

  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999' }));
  const refused = await QueryProposalMainDetailService.queryInsureManageReq(new InsureManageReq());
  expect(refused).toBeNull();
  await expect.poll(() => toasts).toEqual(['服务异常!']);
});

test('what an answer means depends on the question', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  // One reply can serve several questions, since the methods read different fields and treat a
  // refusal differently.
  const answer = (reply: object) => answerRequests(() => Response.json(reply));
  answer({ rtnCode: '9999' });
  expect(await ProposalService.verifyUserFourElements('1')).toEqual([]);
  expect(await ProposalService.checkConfigForAgrInsurance(proposalOf({}))).toBe(false);
  await expect.poll(() => toasts).toEqual(['服务异常!']);
  expect(await ProposalService.cancelProposal('1')).toBe(false);
  await expect.poll(() => toasts.at(-1)).toBe('服务异常,撤回失败!');
  expect(await ProposalService.deleteProposal('1')).toBe(false);
  await expect.poll(() => toasts.at(-1)).toBe('服务异常,删除失败!');
  // messageList counts only with a refusal: '9999' hands on 甲, '0000' drops it. An empty result
  // therefore means either success or a refusal without messages.
  answer({ rtnCode: '9999', messageList: ['甲'] });
  expect(await ProposalService.verifyUserFourElements('1')).toEqual(['甲']);
  answer({ rtnCode: '0000', messageList: ['甲'], electronicAgriFlag: true });
  expect(await ProposalService.verifyUserFourElements('1')).toEqual([]);
  expect(await ProposalService.checkConfigForAgrInsurance(proposalOf({}))).toBe(true);
});
