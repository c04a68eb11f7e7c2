// What the application has filled in follows its source, and what the user has entered stays: whether the
// source is corrected at once, in a draft that was stored, or in entries that outlived the browser.
import { expect, test } from 'vitest';
import { AdjustmentBasicRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { PrpllossDto } from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { PrplclaimDto } from '@/model/workbench/claimTasks/filingcase/query_claim_detail_res_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import {
  PrplQuickReportParamDto,
  SaveQuickClaimReqDto,
} from '@/model/workbench/claimTasks/quick_claim/save_quick_claim_req_dto';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { updatePayments } from '@/pages/workBench/claimTasks/adjustment/update_payments';
import { readTotals, updateTotals } from '@/pages/workBench/claimTasks/money/claim_totals';
import { updateClaim } from '@/pages/workBench/claimTasks/quickClaims/steps/update_claim';
import { updateQuantities } from '@/pages/workBench/policyTasks/insurance/steps/household_quantities';
import { InsuranceAppliPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page_state';
import { InsuranceMainRiskPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_main_risk_page_state';
import { InsuranceSubsidyPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_subsidy_page_state';
import { ProposalEditor } from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { updatePersons } from '@/pages/workBench/policyTasks/insurance/steps/update_persons';
import { useSignedInGateway } from '../../support/gateway';
import { claimOf, samples } from './claimTasks/quickClaims/open_step';
import { open, wheatEditor } from './policyTasks/insurance/steps/step';

const farmer = { customerType: '1', identifyType: '01' };
const zhou = {
  ...farmer,
  customerName: '周德贵',
  customerCode: 'C320832001200',
  identifyNumber: '320832196203204510',
};
const xu = {
  ...farmer,
  customerName: '徐兰英',
  customerCode: 'C320832001201',
  identifyNumber: '320832197109183623',
  phoneNumber: '18796030824',
};

interface RecordType<R> {
  new (): R;
  fromJson(json: unknown): unknown;
  revive(copy: unknown): unknown;
}
type Reopen = <R extends object>(form: R, type: RecordType<R>) => R;

const ways: Record<string, Reopen> = {
  'at once': (form) => form,
  'in a stored draft': (form, type) =>
    type.fromJson(JSON.parse(JSON.stringify(form))) as typeof form,
  'after a restart': (form, type) => type.revive(structuredClone({ ...form })) as typeof form,
};

const zhang = { familyname: '张三', identifynumber: '1', cardnumber: '61' };
const li = { familyname: '李四', identifynumber: '2', cardnumber: '62' };
const wang = { familyname: '王五', identifynumber: '3', cardnumber: '63' };
const household = (person: Partial<PrplvirturlitemDto>, serialno: number, lossamount: number) =>
  PrplvirturlitemDto.with({ ...person, serialno, lossamount });
const paid = (
  payfeename: string,
  identifynumber: string,
  accountcode: string,
  payreffee: number | null = null,
) =>
  PrplclaimpaymentDto.with({
    payfeename,
    identifynumber,
    accountcode,
    payreffee,
    unitname: '泽安支行',
  });
const amounts = (payments: PrplclaimpaymentDto[] | null) =>
  payments!.map(({ payreffee }) => payreffee);
const payees = (payments: PrplclaimpaymentDto[] | null) =>
  payments!.map(({ payfeename, accountcode, unitname }) => [
    payfeename,
    accountcode,
    unitname || null,
  ]);

const cases: Record<string, (reopen: Reopen) => void | Promise<void>> = {
  'the figures of a quick claim': (reopen) => {
    const survey = { disasterArea: 12.5, affectedArea: 8, estimateLoss: 3000 };
    const claim = claimOf(samples.rice, survey, {
      prplQuickClaimDto: new AdjustmentBasicRespDto(),
      prplQuickHouseHoldDtos: [new PrplvirturlitemDto()],
    });
    updateClaim(claim);
    claim.quickClaim.prplQuickHouseHoldDtos![0]!.affectedarea = 7;

    const quickClaim = reopen(claim.quickClaim, SaveQuickClaimReqDto);
    updateClaim({ ...claim, quickClaim });
    Object.assign(quickClaim.prplQuickCheckDto!, { disasterArea: 14, affectedArea: 9 });
    updateClaim({ ...claim, quickClaim });
    expect(quickClaim).toMatchObject({
      prplQuickClaimDto: { disasterarea: 14, affectedarea: 9, sumclaimloss: 3000 },
      prplQuickHouseHoldDtos: [{ disasterarea: 14, affectedarea: 7, lossamount: 3000 }],
    });
  },

  'what nobody can type in a quick claim': (reopen) => {
    const forest = { ...samples.rice, riskcode: '3301' };
    const survey = {
      damageName: '洪涝',
      administrationname5: '河口村',
      damageAddress: '河口村三组',
    };
    const claim = claimOf(forest, survey, {
      prplQuickClaimDto: AdjustmentBasicRespDto.with({ growthphase: '成熟' }),
      prplQuickReportParamDto: PrplQuickReportParamDto.with({ growthPhase: '成熟' }),
    });
    const quickClaim = reopen(claim.quickClaim, SaveQuickClaimReqDto);
    updateClaim({ ...claim, quickClaim });
    const { prplQuickCheckDto: facts, prplQuickReportParamDto: report } = quickClaim;
    expect(report).toMatchObject({ accidentReason: '洪涝', growthPhase: '成熟' });
    expect(facts!.damageAddress).toBe('河口村三组');
    Object.assign(facts!, { damageName: '雹灾', administrationname5: '大塘村' });
    quickClaim.prplQuickClaimDto!.growthphase = '幼苗';
    updateClaim({ ...claim, quickClaim });
    expect(report).toMatchObject({ accidentReason: '雹灾', growthPhase: '幼苗' });
    expect(facts!.damageAddress).toBe('大塘村');
  },

  'the payments of a quick claim': (reopen) => {
    const claim = claimOf(samples.rice, null, {
      prplQuickLossDtos: [PrpllossDto.with({ sumloss: 900, sumrealpay: 720 })],
      prplQuickHouseHoldDtos: [household(zhang, 1, 600), household(li, 1, 300)],
      prplQuickClaimPaymentDtos: [paid('张三', '1', '61', 480), paid('李四', '2', '62', 20)],
    });
    updateClaim(claim);

    const quickClaim = reopen(claim.quickClaim, SaveQuickClaimReqDto);
    updateClaim({ ...claim, quickClaim });
    const [first] = quickClaim.prplQuickHouseHoldDtos!;
    Object.assign(first!, { cardnumber: '69' });
    quickClaim.prplQuickLossDtos![0]!.sumrealpay = 450;
    updateClaim({ ...claim, quickClaim });
    const now = () => {
      const { payments } = quickClaim;
      return payments!.map((payment, place) => [...payees(payments)[place]!, payment.payreffee]);
    };
    const ofLi = ['李四', '62', '泽安支行', 20];
    expect(now()).toEqual([['张三', '69', null, 300], ofLi]);
    // Whoever has left the claim is the user's to pay, or not.
    Object.assign(first!, wang);
    quickClaim.prplQuickLossDtos![0]!.sumrealpay = 900;
    updateClaim({ ...claim, quickClaim });
    expect(now()).toEqual([['张三', '69', null, 300], ofLi]);
  },

  'payments made from the households': (reopen) => {
    const lists = { 1: 'householdPaymentDtoList', 2: 'mergedPaymentDtoList' } as const;
    const expected = { 1: [50, 60, 31], 2: [110, 31] };
    for (const method of [1, 2] as const) {
      const before = SaveAdjustmentReqDto.with({
        paymententrymethod: String(method),
        summaryPaymentDtoList: [],
        prplvirturlitemDtos: [
          household(zhang, 1, 100),
          household(zhang, 2, 50),
          household(li, 3, 30),
        ],
      });
      updatePayments(before);
      before.payments!.at(-1)!.payreffee = 31;

      const adjustment = reopen(before, SaveAdjustmentReqDto);
      // The gateway has only those of the method in use.
      adjustment[lists[method]] ??= adjustment.summaryPaymentDtoList;
      updatePayments(adjustment);
      const [rice, wheat] = adjustment.prplvirturlitemDtos!;
      rice!.lossamount = 50;
      wheat!.lossamount = 60;
      updatePayments(adjustment);
      expect(amounts(adjustment.payments)).toEqual(expected[method]);
    }
  },

  'payees that were entered by hand': (reopen) => {
    const before = SaveAdjustmentReqDto.with({
      summaryPaymentDtoList: [
        paid('张三', '1', '61'),
        paid('李四', '2', '9'),
        paid('村委会', '8', '8'),
      ],
      prplvirturlitemDtos: [household(zhang, 1, 100), household(li, 2, 50)],
    });
    updatePayments(before);
    const adjustment = reopen(before, SaveAdjustmentReqDto);
    updatePayments(adjustment);
    const households = adjustment.prplvirturlitemDtos!;
    households[0]!.cardnumber = '69';
    updatePayments(adjustment);
    const expected = [
      ['张三', '69', null],
      ['李四', '9', '泽安支行'],
      ['村委会', '8', '泽安支行'],
    ];
    expect(payees(adjustment.payments)).toEqual(expected);
    // Only the user deletes payments, or pays somebody else.
    Object.assign(households[0]!, wang);
    households.pop();
    updatePayments(adjustment);
    expect(payees(adjustment.payments)).toEqual(expected);
  },

  'the quantities of the households': async (reopen) => {
    await useSignedInGateway();
    const growing = (areaPlotacreage: string) => {
      const plots = [{ areaPlotacreage, unit: '1' }];
      const land = { templateCode: 'T01', customerTargetPlantNoDtoList: plots };
      const targetGroups = [{ name: '投保标的', targets: [CustomerTargetDto.fromJson(land)] }];
      return CustomerListRespDto.with({ identifyNumber: areaPlotacreage, targetGroups });
    };
    const first = wheatEditor();
    const { proposal, households } = first;
    households.push(growing('10'));
    await updateQuantities(first);
    proposal.tmainQueryDetailRespDto!.statquantity = '9.5';

    const editor = new ProposalEditor(reopen(proposal, ProposalSaveReq), households);
    const quantities = async () => {
      await updateQuantities(editor);
      const { tmainQueryDetailRespDto: main, coverages } = editor.proposal;
      return [main!.statquantity, ...coverages.map(({ quantity }) => quantity)];
    };
    // The step of the coverages takes over what was entered.
    expect(await quantities()).toEqual(['9.5', '10.0']);
    households.unshift(growing('5'));
    expect(await quantities()).toEqual(['15.0', '15.0']);
  },

  'the persons of a proposal': async (reopen) => {
    await useSignedInGateway();
    const households = [zhou, xu].map((farmer) => CustomerListRespDto.with(farmer));
    const { proposal } = wheatEditor();
    await open(InsuranceAppliPageState, new ProposalEditor(proposal, households)).check();
    const { mobile } = proposal.tappliQueryDetailjRespDtos![0]!;
    const [insured] = proposal.tinsuredQueryDetailjRespDtos!;
    const committee = { insuredname: '河口村村民委员会', identifynumber: '54320832ME1234567X' };
    Object.assign(insured!, committee, { mobile: '13800000000' });

    const editor = new ProposalEditor(reopen(proposal, ProposalSaveReq), households);
    households.shift();
    await updatePersons(editor);
    expect(editor.proposal).toMatchObject({
      tappliQueryDetailjRespDtos: [{ insuredname: '徐兰英', sexname: '女', insuredflag: '2' }],
      tinsuredQueryDetailjRespDtos: [{ ...committee, mobile: '13800000000' }],
    });
    const [applicant] = editor.proposal.tappliQueryDetailjRespDtos!;
    expect(applicant!.mobile).toBe(xu.phoneNumber);
    expect(applicant!.mobile).not.toBe(mobile);
    households[0]!.phoneNumber = '13951230007';
    await updatePersons(editor);
    expect(applicant!.mobile).toBe('13951230007');
  },

  'the totals of a registration': (reopen) => {
    const loss = (lossquantity: number, disasterarea: number) =>
      PrplvirturlitemDto.with({ lossquantity, disasterarea });
    const before = PrplclaimDto.fromJson({});
    readTotals(before, [loss(7.7, 9)]);
    before.disasterarea = 10;
    const claim = reopen(before, PrplclaimDto);
    readTotals(claim, [loss(7.7, 9)]);
    updateTotals(claim, [loss(2, 3), loss(1, 1)]);
    expect(claim).toMatchObject({ damageinsured: 2, lossesnumber: 3, disasterarea: 10 });
  },

  'the short rates of all coverages': async (reopen) => {
    await useSignedInGateway();
    const { proposal } = wheatEditor();
    const editor = new ProposalEditor(reopen(proposal, ProposalSaveReq), []);
    editor.proposal.titemkindAttachQueryDetailRespDtos = [];
    const state = open(InsuranceMainRiskPageState, editor);
    const rates = () => editor.proposal.coverages.map(({ shortrate }) => shortrate);
    state.main.enddate = '2024-08-18';
    state.addRiskItem();
    await expect.poll(rates).toEqual([60, 60]);
  },

  'the subsidies of an institution': async (reopen) => {
    await useSignedInGateway();
    const { proposal } = wheatEditor();
    const first = new ProposalEditor(proposal, []);
    await open(InsuranceSubsidyPageState, first).check();
    const editor = new ProposalEditor(reopen(proposal, ProposalSaveReq), []);
    editor.proposal.tmainQueryDetailRespDto!.comcode = '32083201';
    await open(InsuranceSubsidyPageState, editor).check();
    const institutions = editor.proposal.tsubsidyQueryDetailRespDtos!.map(({ comcode }) => comcode);
    expect(new Set(institutions)).toEqual(new Set(['32083201']));
  },
};

const table = Object.keys(cases).flatMap((name) =>
  Object.keys(ways).map((way) => [name, way] as const),
);

test.for(table)('%s follow %s', ([name, way]) => cases[name]!(ways[way]!));
