/*
 * Runs ProposalQueries against a simulated gateway whose state the tests read and change directly.
 * Record numbers are taken from that state and passed to a query, and the result is compared with
 * what is stored. Households first arrive as rows; they are turned into CustomerListRespDto
 * objects and get their targets through loadTargets, and only then are there quantities to add up.
 * The last two tests need no gateway, since calculateStatquantity works on objects in memory.
 */
import { expect, test } from 'vitest';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { ProposalQueries } from '@/services/workbench/policyTasks/proposal_queries';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

/**
 * The main records are the gateway's own objects, not copies, so a test can find the proposal that
 * one belongs to by identity.
 */
async function useStored() {
  const gateway = await useSignedInGateway();
  const numbers = (stage: string) =>
    gateway.state.proposals
      .filter((proposal) => proposal.stage === stage)
      .map(({ record }) => record.tmainQueryDetailRespDto);
  return { ...gateway, entered: numbers('entered'), policies: numbers('policy') };
}

test('a stored proposal opens for editing, one that cannot be had is empty', async () => {
  const { entered } = await useStored();
  const toasts = recordToasts();
  const [{ proposalno }] = entered as [{ proposalno: string }];
  expect(await ProposalQueries.queryProposalQueryDetailReq(proposalno)).toMatchObject({
    doType: '1',
    canEdit: true,
    tmainQueryDetailRespDto: { proposalno, sumpremium: 2640.23 },
  });
  // A refusal still yields a proposal object, so callers must test the main record for null;
  // canEdit stays true and tells nothing about success.
  const refused = await ProposalQueries.queryProposalQueryDetailReq('131');
  expect([refused.tmainQueryDetailRespDto, refused.canEdit]).toEqual([null, true]);
  await expect.poll(() => toasts).toEqual(['投保单不存在']);
});

test('a policy is kept on the device with the names of its codes when that is asked for', async () => {
  const { policies, requests } = await useStored();
  const policyno: string = policies[0]!.policyno;
  const read = (cache?: boolean) => ProposalQueries.queryPolicyInfoByPolicyNo(policyno, { cache });
  const policy = await read(true);
  expect(policy).toMatchObject({
    tmainQueryDetailRespDto: {
      policyno,
      coinsflagname: '非联/共保',
      arguesolutionname: '其他',
    },
    titemkindMainQueryDetailRespDtos: [{ kindcode: '310201' }],
    titemkindAttachQueryDetailRespDtos: [{ kindcode: '310202' }],
  });
  // The request count tells the copy on the device from a fresh answer, which an equal policy
  // alone would not show.
  const asked = requests.length;
  expect(await read(true)).toEqual(policy);
  expect(requests).toHaveLength(asked);
  await read();
  expect(requests.length).toBeGreaterThan(asked);
});

test('a refused policy is not kept', async () => {
  const { policies } = await useStored();
  const toasts = recordToasts();
  const read = () =>
    ProposalQueries.queryPolicyInfoByPolicyNo(policies[0]!.policyno, { cache: true });
  // One reply refuses with a code, the other fails as a broken network would. Both reads ask for
  // caching, so an empty policy that was kept would still come back after the gateway is restored
  // below.
  for (const reply of [Response.json({ rtnCode: '9999', rtnMsg: '保单锁定' }), Response.error()]) {
    answerRequests(() => reply);
    expect((await read()).tmainQueryDetailRespDto).toBeNull();
  }
  await expect.poll(() => toasts).toEqual(['保单锁定', '服务异常!']);
  await useSignedInGateway();
  expect((await read()).tmainQueryDetailRespDto).not.toBeNull();
});

test('numbers that a user types are checked, an empty one without asking', async () => {
  const { policies, entered, requests } = await useStored();
  expect(await ProposalQueries.checkPolicyNo('')).toBe('');
  expect(await ProposalQueries.checkProposalNo('')).toBe(false);
  expect(requests).toEqual([]);
  // This check yields a code, here '3102', where the proposal check yields a boolean. An empty
  // string means no policy, also when the network fails.
  expect(await ProposalQueries.checkPolicyNo(policies[0]!.policyno)).toBe('3102');
  expect(await ProposalQueries.checkPolicyNo('P1')).toBe('');
  expect(await ProposalQueries.checkProposalNo(entered[0]!.proposalno)).toBe(true);
  expect(await ProposalQueries.checkProposalNo('1')).toBe(false);
  answerRequests(() => Response.error());
  expect(await ProposalQueries.checkPolicyNo('P1')).toBe('');
});

test('a household has a row for each thing that it insures, and its targets', async () => {
  const { entered } = await useStored();
  const { proposalno } = entered.find(({ riskcode }) => riskcode === '3401')!;
  const [grower, ...others] = (await ProposalQueries.queryAppHouseHoldList(proposalno))!;
  expect(others).toEqual([]);
  expect(grower).toMatchObject({ name: '刘长富', itemCode: '4001', itemCodeName: '钢架大棚' });

  const proposal = await ProposalQueries.queryProposalQueryDetailReq(proposalno);
  // The row goes through JSON to become a household; loadTargets then fills targetGroups in the
  // object that it is given.
  const household = CustomerListRespDto.fromJsonWithPC(grower!.toJson());
  expect(await ProposalQueries.loadTargets(proposal, [household])).toBe(true);
  expect(household.targetGroups).toMatchObject([
    {
      name: '钢架大棚保险-4001-钢架大棚',
      targets: [{ customerTargetPlantNoDtoList: [{ areaPlotacreage: '1200' }, {}] }],
    },
  ]);
});

test('greenhouses stay with their coverages, also where two insure the same ones', async () => {
  const { state, entered } = await useStored();
  const main = entered.find(({ riskcode }) => riskcode === '3401')!;
  const { proposalno } = main;
  const stored = state.proposals.find(({ record }) => record.tmainQueryDetailRespDto === main)!;
  const [steel] = stored.record.titemkindMainQueryDetailRespDtos!;
  // Same item, other kindname: two coverages now share 4001 while there is still one set of
  // household rows, so the rows cannot be assigned to either.
  stored.record.titemkindMainQueryDetailRespDtos!.push({ ...steel, kindname: '大棚薄膜保险' });
  const [grower] = (await ProposalQueries.queryAppHouseHoldList(proposalno))!;
  const proposal = await ProposalQueries.queryProposalQueryDetailReq(proposalno);
  const groups = async () => {
    const household = CustomerListRespDto.fromJsonWithPC(grower!.toJson());
    await ProposalQueries.loadTargets(proposal, [household]);
    return ProposalQueries.calculateStatquantity([household], true, '9').groups;
  };
  // Nobody can tell which of them has which.
  const toasts = recordToasts();
  expect(await groups()).toEqual(new Map());
  await expect.poll(() => toasts).toEqual(['刘长富的大棚分属多个险别，请重新选择该分户']);
  // With the rows doubled there is one set for each coverage, and each gets the full 2160.
  // loadTargets must read the rows anew, since grower was fetched before this change.
  stored.households.push(...stored.households);
  expect(await groups()).toEqual(
    new Map([
      ['钢架大棚保险-4001-钢架大棚', 2160],
      ['大棚薄膜保险-4001-钢架大棚', 2160],
    ]),
  );
});

test('areas are added up in the unit of the proposal', () => {
  const plots = [
    { areaPlotacreage: '42.5', unit: '1' },
    { areaPlotacreage: '100', unit: '9' },
    { areaPlotacreage: '3', unit: '8' },
  ];
  const land = CustomerTargetDto.fromJson({
    templateCode: 'T01',
    customerTargetPlantNoDtoList: plots,
  });
  const household = CustomerListRespDto.with({ targetGroups: [{ name: '甲', targets: [land] }] });
  const totalIn = (unit: string) =>
    ProposalQueries.calculateStatquantity([household], false, unit).total;
  // 42.5 of unit '1' is 42.5 × 2000 / 3 = 28333.333333 of unit '9', and 100 of '9' is 0.15 of '1'.
  // Amounts in '8' are added as they stand: in '1' the sum is 42.5 + 0.15 + 3, in '9' it is
  // 28333.333333 + 100 + 3, and in '8' the plain sum 145.5.
  expect(['1', '9', '8'].map(totalIn)).toEqual([45.65, 28436.333333, 145.5]);
});

test('quantities are summed exactly, in all and by group', () => {
  const land = (...acreages: (string | number | null)[]) =>
    CustomerTargetDto.fromJson({
      templateCode: 'T01',
      quantityNumber: '50',
      customerTargetPlantNoDtoList: acreages.map((areaPlotacreage) => ({ areaPlotacreage })),
    });
  // For this template quantityNumber counts and the plot area of 5 does not. For land it is the
  // reverse, so the 50 above is ignored.
  const herd = CustomerTargetDto.fromJson({
    templateCode: 'T02',
    quantityNumber: '12',
    customerTargetPlantNoDtoList: [{ areaPlotacreage: '5' }],
  });
  const forest = CustomerTargetDto.fromJson({
    templateCode: 'T03',
    customerForestTargetDtoList: [{ areaPlotacreage: '3' }],
  });
  const household = (...groups: [string, CustomerTargetDto[]][]) =>
    CustomerListRespDto.with({
      targetGroups: groups.map(([name, targets]) => ({ name, targets })),
    });
  const households = [
    household(['甲', [land('0.1', null)]], ['乙', [herd]]),
    household(['甲', [land('0.2', '一'), forest]]),
    new CustomerListRespDto(),
  ];
  // 0.1 + 12 + 0.2 + 3 = 15.3; null and '一' count as zero, and a household without groups adds
  // nothing. Plain floating-point addition would turn 0.1 + 0.2 into 0.30000000000000004.
  expect(ProposalQueries.calculateStatquantity(households, false, null)).toEqual({
    total: 15.3,
    groups: new Map(),
  });
  // Groups of the same name are merged across households: 甲 is 0.1 + 0.2 + 3.
  expect(ProposalQueries.calculateStatquantity(households, true, null).groups).toEqual(
    new Map([
      ['甲', 3.3],
      ['乙', 12],
    ]),
  );
});
