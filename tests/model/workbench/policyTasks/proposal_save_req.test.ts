/*
 * The tests cover a proposal's life as data: created by init, read back from storage, or derived
 * from an issued policy, and then written for the gateway. ProposalSaveReq.fromJson picks among
 * competing sources for the same part, and the option insuranceFlag 2 makes it take the main
 * record from the policy. The last tests check single parts, above all the premium arithmetic of a
 * coverage.
 */
import { expect, test, vi } from 'vitest';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTitemkindMain } from '@/model/workbench/policyTasks/proposal/prp_titemkind_main';
import { PrpTmain } from '@/model/workbench/policyTasks/proposal/prp_tmain';

test('a new proposal runs for a year from tomorrow and has the gateway store all its parts', () => {
  // Months count from 0, so this is 31 December, half an hour before midnight local time. Tomorrow
  // then falls in the next year: the cover starts on 2027-01-01 and ends on 2027-12-31, with both
  // days included.
  vi.useFakeTimers({ now: new Date(2026, 11, 31, 23, 30) });
  const proposal = ProposalSaveReq.init();
  expect(proposal).toMatchObject({ canEdit: true, premiumCalculated: false, maxStep: 0 });
  const { tmainQueryDetailRespDto: main, ...rest } = proposal.toJson();
  expect(main).toMatchObject({
    operatedate: '2026-12-31',
    signdate: '2026-12-31',
    startdate: '2027-01-01',
    enddate: '2027-12-31',
    proposaltypename: '个人',
    sumquantity: 100,
    statquantity: '0',
    paymode: '2',
    paymodename: null,
    proposalno: null,
  });
  const flags = Object.entries(rest).filter(([key]) => key.startsWith('modify'));
  expect(flags.map(([, flag]) => flag)).toEqual(Array(17).fill('1'));
  // These eight keys, the flags and the main record are the whole output. Parts not yet filled get
  // no key, and canEdit, premiumCalculated and maxStep are not sent.
  expect(Object.entries(rest).filter(([key]) => !key.startsWith('modify'))).toEqual([
    ['clauseTxt', null],
    ['doType', '1'],
    ['spcflag', null],
    ['reason', null],
    ['holsteinflag', null],
    ['listType', null],
    ['insurancecode', null],
    ['redisKey', null],
  ]);
});

test('a stored proposal keeps what it has and gains an agricultural record only', () => {
  const json = {
    redisKey: 'k',
    appModifyFlag: '0',
    tcoinsDto: [],
    tfeeQueryDetailRespDtos: [{ premium: 332.5 }],
  };
  const proposal = ProposalSaveReq.fromJson(json);
  expect(proposal).toMatchObject({
    appModifyFlag: '0',
    canEdit: null,
    tmainQueryDetailRespDto: null,
  });
  const written = proposal.toJson();
  // The fee arrives as a list but is held and written as a single record. The agricultural record
  // is created although the input has none; other absent parts are not.
  expect(written).toMatchObject({
    clauseTxt: '',
    doType: null,
    redisKey: 'k',
    tcoinsDto: [],
    tfeeQueryDetailRespDtos: { premium: 332.5, amount: null },
    tmainagriDto: { flag: null },
  });
  // appModifyFlag is read from storage but never written back.
  expect(Object.keys(written)).not.toContain('appModifyFlag');
  expect(Object.keys(written)).not.toContain('tMaterialDtos');
  // The second reading accepts the fee as a record. The agricultural record changes once: created
  // empty it had a null flag, and being read from JSON gives it an empty text and an insurearea of
  // 0.
  expect(ProposalSaveReq.fromJson(written).toJson()).toEqual({
    ...written,
    tmainagriDto: expect.objectContaining({ flag: '', insurearea: 0 }),
  });
});

/**
 * The values clash on purpose: judicalscope stands at two levels, the agreements come in two
 * lists, and kindflag is a text in one line and a number in the next.
 */
const policy = {
  judicalscope: '中国',
  policyPrpcmainDto: { policyno: 'P1', judicalscope: '江苏', forestry: '01', plotType: '02' },
  policyPrpcfeeDto: { premium: 50 },
  tengageQueryDetailRespDtos: [{ clausename: '甲' }, { clausename: '乙' }],
  prpCengageDtoList: [{ clausename: '丙' }],
  policyPrpcitemkindDtoList: [
    { kindcode: 'a', kindflag: '1' },
    { kindcode: 'b', kindflag: 1 },
    { kindcode: 'c', kindflag: '2' },
  ],
};

/**
 * Code and flag are joined without a separator, so a space in the result belongs to the flag.
 */
const coverages = (lines: PrpTitemkindMain[] | null) =>
  lines?.map(({ kindcode, flag }) => `${kindcode}${flag}`);

test('an issued policy is read as a proposal', () => {
  const proposal = ProposalSaveReq.fromJson(policy, { insuranceFlag: 2 });
  // The judicalscope at the top level wins over the '江苏' inside the main record.
  expect(proposal.tmainQueryDetailRespDto).toMatchObject({
    policyno: 'P1',
    judicalscope: '中国',
    arguesolutionname: '',
  });
  // Both values come from the policy's main record and move to the agricultural one.
  expect(proposal.tmainagriDto).toMatchObject({
    forestry: '01',
    plotType: '02',
    plotTypeName: null,
  });
  expect(proposal.tfeeQueryDetailRespDtos?.premium).toBe(50);
  // The policy's own list of agreements replaces the proposal's 甲 and 乙.
  expect(proposal.tengageQueryDetailRespDtos?.map(({ clausename }) => clausename)).toEqual(['丙']);
  // kindflag sorts the lines, '1' or 1 to the main coverages and '2' to the additional ones. It
  // also becomes the flag, with a space in front.
  expect(coverages(proposal.titemkindMainQueryDetailRespDtos)).toEqual(['a 1', 'b 1']);
  expect(coverages(proposal.titemkindAttachQueryDetailRespDtos)).toEqual(['c 2']);

  const bare = ProposalSaveReq.fromJson({ judicalscope: '中国' }, { insuranceFlag: 2 });
  // One top-level value is enough for a main record to be made.
  expect(bare.tmainQueryDetailRespDto).toMatchObject({
    judicalscope: '中国',
    remark: '',
    policyno: null,
  });
  expect(bare.tmainagriDto?.forestry).toBeNull();
  expect(bare.tfeeQueryDetailRespDtos).toBeNull();
});

test('the main coverages of a proposal win over those of its policy, the additional ones give way', () => {
  const proposal = ProposalSaveReq.fromJson({
    ...policy,
    titemkindMainQueryDetailRespDtos: [{ kindcode: 'd', flag: '2' }],
    titemkindAttachQueryDetailRespDtos: [{ kindcode: 'e', flag: '2' }],
  });
  // The proposal's own main line keeps its flag without a space and displaces a and b, whereas its
  // additional line e is replaced by the policy's c.
  expect(coverages(proposal.titemkindMainQueryDetailRespDtos)).toEqual(['d2']);
  expect(coverages(proposal.titemkindAttachQueryDetailRespDtos)).toEqual(['c 2']);
  // No insuranceFlag is passed here, so the main record is not taken from the policy, although the
  // coverages are.
  expect(proposal.tmainQueryDetailRespDto).toBeNull();
});

test.each([
  { doType: {} },
  { tcoinsDto: 'a' },
  { tcoinsDto: ['a'] },
  { tmainQueryDetailRespDto: [] },
])('a proposal of another shape is refused: %o', (json) =>
  expect(() => ProposalSaveReq.fromJson(json)).toThrow(TypeError),
);

test('the main record takes either spelling and is written with one', () => {
  const main = PrpTmain.fromJson({
    administrationName3: '泽安县',
    administrationname4: '',
    administrationName4: '稻香镇',
    riskCodeName: '',
    riskcodename: '水稻种植保险',
    handlerType: '01',
    handlertypename: '业务员',
    sumpremium: '332.50',
  });
  // The two spellings follow different rules. An empty administrationname4 counts as a value and
  // hides '稻香镇', but an empty riskCodeName gives way to riskcodename. Amounts given as text become
  // numbers, and absent ones 0.
  expect(main.toJson()).toMatchObject({
    administrationname3: '泽安县',
    administrationname4: '',
    riskCodeName: '水稻种植保险',
    handlertype: '01',
    handlertypename: '业务员',
    sumpremium: 332.5,
    sumamount: 0,
  });
  // The name of the handler type is kept only together with a handlerType.
  expect(PrpTmain.fromJson({ handlertypename: '业务员' }).handlertypename).toBe('');
  // The entries pin the order: five codes first, then five names, with empty texts for the gaps.
  expect(Object.entries(main.toJsonForAdministration())).toEqual([
    ...[1, 2, 3, 4, 5].map((level) => [`administration${level}`, '']),
    ...['', '', '泽安县', '', ''].map((name, index) => [`administrationname${index + 1}`, name]),
  ]);
});

test('amounts of co-insurers and of the agricultural record keep their fractions', () => {
  const json = {
    tcoinsDto: [{ coinsrate: 33.5, coinspremium: 1200.5, serialno: 2 }],
    tmainagriDto: { insurearea: 12.5, selfpremium: 66.49, valuerate: 0.8 },
  };
  expect(ProposalSaveReq.fromJson(json).toJson()).toMatchObject(json);
});

test('subsidies, expenses and agreements are written as the gateway wants them', () => {
  const written = ProposalSaveReq.fromJson({
    tsubsidyQueryDetailRespDtos: [{ subsidypremium: '', subsidyrate: 12.5 }],
    texpenseQueryDetailRespDtos: [{ fee: '', feerate: '3.0' }],
    tengageQueryDetailRespDtos: [
      { clausename: '', clausecodename: '绝对免赔', clauses: '每次事故…' },
    ],
  }).toJson();
  // An empty subsidy premium is written as 0, an empty expense fee as null. An empty clause name
  // is filled from clausecodename, and the clause text goes out twice, also as context.
  expect(written).toMatchObject({
    tsubsidyQueryDetailRespDtos: [{ subsidypremium: 0, subsidyrate: 12.5 }],
    texpenseQueryDetailRespDtos: [{ fee: null, feerate: 3 }],
    tengageQueryDetailRespDtos: [
      { clausename: '绝对免赔', clauses: '每次事故…', context: '每次事故…' },
    ],
  });
});

// The amount is quantity times unitamount, and the premium is that amount times rate and
// shortrate, both in percent: 2.5 × 40 = 100.00, then 6 % and 50 % give 3.00. Results are rounded
// to two decimals, so 0.125 becomes 0.13. An empty quantity counts as 0, and a missing shortrate
// or an unreadable rate makes the premium 0.00 but leaves the amount intact.
test.each([
  {
    quantity: '2.5',
    unitamount: '40',
    shortrate: 50,
    rate: '6',
    amount: '100.00',
    premium: '3.00',
  },
  {
    quantity: '10',
    unitamount: '950',
    shortrate: 100,
    rate: '3.5',
    amount: '9500.00',
    premium: '332.50',
  },
  {
    quantity: '0.125',
    unitamount: '1',
    shortrate: 100,
    rate: '100',
    amount: '0.13',
    premium: '0.13',
  },
  { quantity: '', unitamount: '40', shortrate: 100, rate: '6', amount: '0.00', premium: '0.00' },
  {
    quantity: '3',
    unitamount: '40',
    shortrate: null,
    rate: '6',
    amount: '120.00',
    premium: '0.00',
  },
  {
    quantity: '3',
    unitamount: '40',
    shortrate: 100,
    rate: '六',
    amount: '120.00',
    premium: '0.00',
  },
])(
  '$quantity units at $unitamount insure $amount for $premium',
  ({ amount, premium, ...fields }) => {
    const coverage = PrpTitemkindMain.with(fields);
    // The results are stored on the coverage as texts with two decimals, so they have to be
    // compared as texts.
    coverage.calulatePremium();
    expect(coverage).toMatchObject({ amount, premium, currency: 'CNY', shortrateflagname: '不计' });
  },
);
