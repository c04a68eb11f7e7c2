import { expect, test } from 'vitest';
import {
  PrpTexpense,
  PrpTplan,
  PrpTsubsidy,
} from '@/model/workbench/policyTasks/proposal/proposal_lines';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { InsuranceService, shareOut } from '@/services/workbench/policyTasks/insurance_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

/** Ten 亩 of wheat, and a subsidy for each rate. */
function wheat(...rates: string[]): ProposalSaveReq {
  const proposal = ProposalSaveReq.init();
  Object.assign(proposal.tmainQueryDetailRespDto!, { riskcode: '3102', startdate: '2024-02-20' });
  const coverage = PrpTitemkindMain.with({
    kindcode: '310201',
    itemcode: '1003',
    quantity: '10',
    unitamount: '950',
    rate: '3.5',
    shortrate: 100,
  });
  coverage.calulatePremium();
  proposal.titemkindMainQueryDetailRespDtos = [coverage];
  const codes = ['03', '04', '08'];
  proposal.tsubsidyQueryDetailRespDtos = rates.map((subsidyrate, index) =>
    PrpTsubsidy.with({ subsidyrate, subsidycode: codes[index], subsidyname: `补贴${index}` }),
  );
  return proposal;
}

const planOf = ({ tplanQueryDetailRespDtos }: ProposalSaveReq) =>
  tplanQueryDetailRespDtos?.map(({ payreason, planfee }) => [payreason, planfee]);

test('a premium is taxed, shared out and planned to the cent', async () => {
  await useSignedInGateway();
  const proposal = wheat('35', '25', '20');
  proposal.texpenseQueryDetailRespDtos = [PrpTexpense.with({ feerate: '3' })];
  await InsuranceService.calculatePremium(proposal);
  expect(proposal).toMatchObject({
    premiumCalculated: true,
    tmainQueryDetailRespDto: { sumamount: 9500, sumpremium: 332.5, sumnotaxpremium: 313.68 },
    tfeeQueryDetailRespDtos: { amount2: 9500, premium1: 332.5, exchangerate1: 1, currency: 'CNY' },
    titemkindMainQueryDetailRespDtos: [
      { notaxpremium: '313.68', taxfee: '18.82', taxflag: '1', taxrate: '6.0' },
    ],
    texpenseQueryDetailRespDtos: [{ fee: '9.41' }],
  });
  expect(planOf(proposal)).toEqual([
    ['R10', 66.49],
    ['RS3', 116.38],
    ['RS4', 83.13],
    ['RS5', 66.5],
  ]);
  expect(proposal.tplanQueryDetailRespDtos?.[1]).toMatchObject({
    payreasonname: '补贴0',
    planstartdate: '2024-02-20',
    plandate: '2024-03-03',
    delinquentfee: 116.38,
    paidfee: 0,
  });
});

test('taxes go to every coverage of the same kind and item', async () => {
  await useSignedInGateway();
  const proposal = wheat();
  const [line] = proposal.titemkindMainQueryDetailRespDtos!;
  const like = (change: object) => Object.assign(PrpTitemkindMain.fromJson(line), change);
  proposal.titemkindMainQueryDetailRespDtos!.push(like({ amount: '100.004', premium: '' }));
  proposal.titemkindAttachQueryDetailRespDtos = [
    like({ amount: '200.004', premium: '0' }),
    like({ amount: '一', premium: '0', itemcode: '9', quantity: '' }),
  ];
  answerRequests(async (request) => {
    const { itemKindList } = await request.json();
    expect(itemKindList.map(({ quantity }: { quantity: number }) => quantity)).toEqual([
      10,
      10,
      10,
      null,
    ]);
    const taxed = { kindCode: '310201', itemCode: '1003', taxRate: 0.06 };
    return Response.json({ rtnCode: '0000', sumPremium: 332.5, itemKindList: [taxed] });
  });
  await InsuranceService.calculatePremium(proposal);
  const rates = [
    ...proposal.titemkindMainQueryDetailRespDtos!,
    ...proposal.titemkindAttachQueryDetailRespDtos,
  ].map(({ taxrate, taxfee, notaxpremium }) => [taxrate, taxfee, notaxpremium]);
  expect(rates).toEqual([...Array(3).fill(['0.06', '', null]), ['', '', '']]);
  expect(proposal.tmainQueryDetailRespDto?.sumamount).toBe(9800.01);
});

test('a refused premium counts as 0 and not as calculated, a lost request changes nothing', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const proposal = wheat('35');
  await InsuranceService.calculatePremium(proposal);
  const before = JSON.stringify(proposal);
  answerRequests(() => Response.error());
  await expect(InsuranceService.calculatePremium(proposal)).rejects.toThrow();
  expect([JSON.stringify(proposal), proposal.premiumCalculated]).toEqual([before, true]);

  answerRequests(() => Response.json({ rtnCode: '0000', sumPremium: '332.50元' }));
  await InsuranceService.calculatePremium(proposal);
  await expect.poll(() => toasts).toContain('服务异常!');
  expect(proposal.premiumCalculated).toBe(false);

  answerRequests(() => new Response());
  await InsuranceService.calculatePremium(proposal);
  await expect.poll(() => toasts).toContain('系统异常');

  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '税率未配置' }));
  await InsuranceService.calculatePremium(proposal);
  await expect.poll(() => toasts).toContain('税率未配置');
  expect(proposal).toMatchObject({
    premiumCalculated: false,
    tmainQueryDetailRespDto: { sumamount: 0, sumpremium: 0, sumnotaxpremium: 0 },
    titemkindMainQueryDetailRespDtos: [{ notaxpremium: '313.68' }],
    tsubsidyQueryDetailRespDtos: [{ subsidypremium: '0.00' }],
  });
});

type Line = [rate: string, amount?: string];
const subsidies = (lines: Line[]) =>
  lines.map(([subsidyrate, subsidypremium = '']) =>
    PrpTsubsidy.with({ subsidyrate, subsidypremium }),
  );

const tooMuch = '所有补贴类型的补贴比例之和要大于0或小于等于100！';
const tooFixed = '所有补贴类型的补贴金额之和要大于0并且小于等于总保费！';

test.each<
  [premium: number, lines: Line[], amounts: string[], selfPaid: string | null, problem?: string]
>([
  [332.5, [['40'], ['35'], ['25']], ['133.00', '116.38', '83.12'], '0.00'],
  // Half a cent each, which no binary number holds.
  [299.7, [['35'], ['25']], ['104.90', '74.93'], '119.87'],
  [100, [['33.3'], ['33.3'], ['33.4']], ['33.30', '33.30', '33.40'], '0.00'],
  [
    800,
    [
      ['40', '9'],
      ['', '100'],
    ],
    ['320.00', '100'],
    '380.00',
  ],
  [800, [['90'], ['', '100']], ['720.00', '100'], '0.00'],
  [800, [['', '800']], ['800'], '0.00'],
  [800, [['', '800.01']], ['800.01'], '0.00', tooFixed],
  [800, [['60'], ['40.5']], ['480.00', '324.00'], null, tooMuch],
])('%s is shared out among %j', (premium, lines, amounts, selfPaid, problem) => {
  const shares = subsidies(lines);
  expect(shareOut(shares, premium)).toEqual({ selfPaid, problem });
  expect(shares.map(({ subsidypremium }) => subsidypremium)).toEqual(amounts);
});

test('an amount that was entered stays while it is right to three cents', () => {
  const shares = subsidies([['30', '300.03'], ['30', '300.04'], ['30']]);
  expect(shareOut(shares, 1000, { keepsEntered: true }).selfPaid).toBe('99.97');
  expect(shares.map(({ subsidypremium }) => subsidypremium)).toEqual([
    '300.03',
    '300.00',
    '300.00',
  ]);
});

test('shares that were a whole for a while leave no cent behind', () => {
  const shares = subsidies([['40'], ['35'], ['25']]);
  shareOut(shares, 332.5, { keepsEntered: true });
  shares[0]!.subsidyrate = '30';
  expect(shareOut(shares, 332.5, { keepsEntered: true }).selfPaid).toBe('33.24');
  expect(shares.map(({ subsidypremium }) => subsidypremium)).toEqual(['99.75', '116.38', '83.13']);
});

test.each([
  ['the line of the insured, wherever it stands', ['RS3', 'R10'], 'R10', '旧1'],
  ['the first one, when it has no reason', ['', 'RS3'], '', '旧0'],
  ['none, when the first is that of a subsidy', ['RS3', 'RS4'], 'R10', '自缴保费'],
])('a new plan takes over %s', (_, reasons, payreason, payreasonname) => {
  const proposal = wheat();
  proposal.tplanQueryDetailRespDtos = reasons.map((reason, index) =>
    PrpTplan.with({ payreason: reason, payreasonname: `旧${index}`, planfee: 1 }),
  );
  InsuranceService.proposalSave(proposal, '12.30');
  expect(proposal.tplanQueryDetailRespDtos).toMatchObject([
    { payreason, payreasonname, planfee: 12.3, plandate: '2024-03-03' },
  ]);
  expect(proposal.tplanQueryDetailRespDtos).toHaveLength(1);
});
