import { expect, test } from 'vitest';
import {
  AdjustmentBasicRespDto,
  SaveAdjustBasicReqDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_basic';
import { AdjustmentReportRespDto } from '@/model/workbench/claimTasks/adjustment/adjustment_report';
import {
  AdjustmentReqDto,
  AdjustmentRespDto,
  CheckAdjustmentReqDto,
} from '@/model/workbench/claimTasks/adjustment/adjustment_task';
import { PaidFeeDto, PaidFeeRespDto } from '@/model/workbench/claimTasks/adjustment/paid_fee_dto';
import {
  PrplclaimpaymentDto,
  QueryPaymentListRespDto,
} from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import {
  FormPaidLossRespDto,
  PrpllossDto,
} from '@/model/workbench/claimTasks/adjustment/prplloss_dto';
import { SaveAdjustmentReqDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_req_dto';
import { SaveAdjustmentRespDto } from '@/model/workbench/claimTasks/adjustment/save_adjustment_resp_dto';
import { SaveSumPaidReqDto } from '@/model/workbench/claimTasks/adjustment/save_sum_paid_req_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import {
  adjustmentKeys,
  feeKeys,
  lossKeys,
  missingKeys,
  paymentKeys,
} from '../../../support/gateway_keys';

test.for([
  [10000, 500, 80, 200, 10, 6840],
  [2000, 0, 60, 100, 20, 960],
  [1200, 0, 100, 1500, 0, 0],
  [100, 150, 100, 0, 0, 0],
  [500, 0, 100, 0, 100, 0],
  [1234.5, 0, 90, 0, 5, 1055.4975],
  [1065.8, 50.5, 80, 0, 10, 731.016],
  [null, null, null, null, null, 0],
] as const)(
  'a loss of %s with remains of %s, paid at %s %%, less %s or %s %%, is compensated with %s',
  ([sumloss, sumrest, claimrate, deductible, deductiblerate, sumrealpay]) => {
    const row = PrpllossDto.with({ sumloss, sumrest, claimrate, deductible, deductiblerate });
    expect(row.compensate()).toBe(true);
    expect(row.sumrealpay).toBe(sumrealpay);
    expect(row.compensate()).toBe(false);
    expect(row.restExceedsLoss).toBe(sumrest === 150);
  },
);

test.for([
  ['Xa Xb', 'Xa Xb Xc', '1 2 -', 'a new one is fresh'],
  ['Xa Xb Xc', 'Xb', '2', 'those that went are dropped'],
  ['Xa Xb', 'Xb Xa', '2 1', 'they move with their names'],
  ['Xa Xa Xb', 'Xb Xa Xa', '3 1 2', 'of the same name the first goes first'],
  ['Xa Ya', 'Ya', '2', 'the same thing under another coverage is another row'],
  ['', 'Xa', '-', 'the first ones are fresh'],
] as const)('of losses %s, formed anew as %s, stay %s: %s', ([before, formed, kept]) => {
  const rowsOf = (names: string) =>
    names
      .split(' ')
      .filter(Boolean)
      .map(([kindcode, lossname], index) =>
        PrpllossDto.with({ kindcode, lossname, sumloss: index + 1, lossquantity: 70.7 }),
      );
  const answer = rowsOf(formed).map((row) => Object.assign(row, { amount: 9, lossquantity: 10 }));
  const rows = PrpllossDto.keepEntries(answer, rowsOf(before));
  expect(rows.map(({ sumloss }) => sumloss ?? '-').join(' ')).toBe(kept);
  expect(rows.map((row) => `${row.kindcode}${row.lossname}`).join(' ')).toBe(formed);
  for (const row of rows) expect(row).toMatchObject({ amount: 9, lossquantity: 10 });
});

test('the totals are those of all rows and fees, to the cent', () => {
  const adjustment = SaveAdjustmentReqDto.with({
    prpllossDtoList: [100, 50, 0.1, 0.2, null].map((sumrealpay) =>
      PrpllossDto.with({ sumrealpay }),
    ),
    paidFeeDtoList: [
      PaidFeeDto.with({ chargeamount: 300, sumrealpay: 100 }),
      PaidFeeDto.with({ chargeamount: 100, sumrealpay: 150 }),
      PaidFeeDto.with({ chargeamount: 50 }),
    ],
    saveSumPaidReqDto: SaveSumPaidReqDto.with({ sumprepaid: 70, sumdutypaid: 100 }),
  });
  adjustment.updateTotals();
  expect(adjustment.saveSumPaidReqDto).toMatchObject({
    sumdutypaid: 150.3,
    sumnodutyfee: 200,
    sumprepaid: 70,
  });

  const empty = new SaveAdjustmentReqDto();
  empty.updateTotals();
  expect(Object.values(empty.saveSumPaidReqDto!.toJson())).toEqual([0, 0, 0, 0, 0, 0]);
});

const pay = (payfeename: string) => PrplclaimpaymentDto.with({ payfeename, excelflag: 'x' });

test.for([
  ['0', ['a'], null, null],
  ['1', ['b', 'c'], '1', '1'],
  ['2', ['d'], '1', '1'],
  ['3', ['e'], 'x', '1'],
] as const)(
  'of payments entered by method %s only %s are sent',
  ([paymententrymethod, names, paymentFlag, householdFlag]) => {
    const adjustment = SaveAdjustmentReqDto.with({
      paymententrymethod,
      summaryPaymentDtoList: [pay('a')],
      householdPaymentDtoList: [pay('b'), pay('c')],
      mergedPaymentDtoList: [pay('d')],
      otherPaymentDtoList: [pay('e')],
      prplvirturlitemDtos: [PrplvirturlitemDto.with({ excelflag: 'x' })],
      claimno: '5',
    });
    adjustment.resetHouseholdExcelFlag();
    const json = JSON.parse(JSON.stringify(adjustment));
    const keys =
      'flowid logno mergeflag nodetype operateType paidFeeDtoList paymentchoosetype ' +
      'paymententrymethod prplclaimpaymentDtoList prplctextContexts prpllossDtoList ' +
      'prplltextContexts prplvirturlitemDtos saveAdjustBasicReqDto saveAdjustReportExtDto ' +
      'saveAdvancePaymentReqDto saveSumPaidReqDto';
    expect(missingKeys(json, keys)).toEqual([]);
    expect(Object.keys(json).slice(0, 3)).toEqual([
      'flowid',
      'prplclaimpaymentDtoList',
      'saveAdjustBasicReqDto',
    ]);
    expect(json).toMatchObject({ mergeflag: null, logno: null, paidFeeDtoList: null });
    expect(json.prplclaimpaymentDtoList).toMatchObject(
      names.map((payfeename) => ({ payfeename, excelflag: paymentFlag })),
    );
    expect(json.prplvirturlitemDtos).toMatchObject([{ excelflag: householdFlag }]);

    const copy = SaveAdjustmentReqDto.fromJson(json);
    expect(copy.summaryPaymentDtoList).toHaveLength(names.length);
    expect(copy).toMatchObject({
      paymententrymethod,
      operateType: '',
      householdPaymentDtoList: null,
      paidFeeDtoList: [],
      claimno: null,
    });
  },
);

test('an adjustment without loaded payments sends none', () => {
  const adjustment = SaveAdjustmentReqDto.with({
    paymententrymethod: '1',
    householdPaymentDtoList: [pay('a')],
  });
  expect(adjustment.toJson().prplclaimpaymentDtoList).toBeNull();
});

test('records of the gateway keep what they carry, whole', () => {
  expect(missingKeys(new PrpllossDto().toJson(), lossKeys)).toEqual([]);
  expect(missingKeys(new PaidFeeDto().toJson(), feeKeys)).toEqual([]);
  expect(missingKeys(new PrplclaimpaymentDto().toJson(), paymentKeys)).toEqual([]);
  const row = PrpllossDto.fromJson({ lossname: 12, remark: null, sumrest: null, amount: 3.5 });
  expect(row).toMatchObject({ lossname: '12', remark: '', sumrest: 0, amount: 3.5, sumloss: null });
  expect(new PrpllossDto()).toMatchObject({ sumrest: 0, remark: null });
  expect(() => PrpllossDto.fromJson({ sumloss: '约12' })).toThrow(TypeError);
  expect(FormPaidLossRespDto.fromJson({}).prpllossDtoList).toEqual([]);
  expect(PaidFeeRespDto.fromJson({}).paidChargeDto).toEqual([]);
  expect(QueryPaymentListRespDto.fromJson({})).toMatchObject({
    prplclaimpaymentDtoList: [],
    paymentfunction: '0',
  });
  // What was saved stays saved, whatever the answer carries.
  const odd = { rtnCode: '0000', prplcompensateDto: { times: '1' }, prplclaimDto: { sumloss: '' } };
  expect(SaveAdjustmentRespDto.fromJson(odd).toJson()).toMatchObject({
    rtnCode: '0000',
    prplcompensateDto: { times: '1', remark: '' },
    prplclaimDto: { sumloss: '' },
  });
});

test('the facts of a case become the basic part of its save', () => {
  const facts = AdjustmentBasicRespDto.fromJson({
    riskcode: '3201',
    riskcodename: '能繁母猪养殖保险',
    deathquantity: 2,
  });
  expect(facts.toJson().findCatasInfoByRegistDto).toEqual({
    ctastropheCode: '',
    ctastropheName: '',
  });
  const basic = SaveAdjustBasicReqDto.ofFacts(facts);
  expect(basic.riskname).toBe('能繁母猪养殖保险');
  const json = basic.toJson();
  expect(missingKeys(json, adjustmentKeys)).toEqual([]);
  expect(json).toMatchObject({
    classcode: '32',
    currency: 'CNY',
    lflag: 'L',
    deathquantity: 2,
    remark: '',
    sumloss: null,
  });
  expect(SaveAdjustBasicReqDto.ofFacts(new AdjustmentBasicRespDto()).classcode).toBeNull();
});

test('a saved report gives its form back', () => {
  const report = {
    growthPhase: '抽穗',
    thridPartyFee: 12,
    prplltextContexts: '一、',
    claimno: '5',
  };
  const form = AdjustmentReportRespDto.fromJson(report).form.toJson();
  const keys =
    'accidentReason accidentReasonName actualCount animalAge bodyWeight differentInsurance ' +
    'differentInsuranceName doubleInsurance doubleInsuranceName fullInsurance fullInsuranceName ' +
    'growthPhase insuranceCount insuranceStatus insuranceStatusName insuranceUnit ' +
    'insuranceUnitName thridParty thridPartyDuty thridPartyFee thridPartyRecovery ' +
    'thridPartyRecoveryName';
  expect(missingKeys(form, keys)).toEqual([]);
  expect(form).toMatchObject({ growthPhase: '抽穗', thridPartyFee: 12, bodyWeight: '' });
});

test('tasks are asked for, and about, by the keys of the gateway', () => {
  const query = AdjustmentReqDto.with({ pageNum: 1, compeStatus: '0' });
  expect(JSON.stringify(query)).toBe(
    '{"statstartdate":null,"pageNum":1,"riskcode":null,"registno":null,"pageable":null,"claimno":null,"insuredname":null,"comcode":null,"compeStatus":"0","policyno":null,"statenddate":null,"pageSize":10}',
  );
  const task = AdjustmentRespDto.fromJson({ registno: 4, flowid: 'L1', logno: 12, claimno: '5' });
  expect(CheckAdjustmentReqDto.ofTask(task).toJson()).toEqual({
    claimno: '5',
    policyno: '',
    nodetype: '',
    swflogflowid: 'L1',
    riskcode: '',
    swfloglogno: '12',
    registno: '4',
  });
});
