// The calculation sheet of a claim, under the keys of the application's save request.
import { type Claim, policyOf } from './claims';
import { entriesOf, nameOf } from './dictionaries';
import { sum } from './money';
import { type Fields, mainOf, type Proposal } from './proposals';
import type { State } from './state';

/** What is paid for each damaged thing, by coverage. */
export function lossRowsOf({ record }: Proposal, households: Fields[]): Fields[] {
  const coverages = record.titemkindMainQueryDetailRespDtos ?? [];
  const groups = new Map<string, Fields[]>();
  for (const line of households) {
    // A household that was added and not filled in yet.
    if (!line.kindcode) continue;
    const key = `${line.kindcode} ${line.itemdetailname}`;
    groups.set(key, [...(groups.get(key) ?? []), line]);
  }
  return [...groups.values()].map((lines, index) => {
    const [{ kindcode, itemcode, itemdetailname, unit, policyno, riskcode }] = lines as [Fields];
    const total = (key: string) => sum(lines.map((line) => line[key] ?? 0));
    return {
      serialno: index + 1,
      policyno,
      riskcode,
      kindcode,
      itemcode,
      itemkindno: 1,
      lossname: itemdetailname,
      amount: Number(coverages.find((coverage) => coverage.kindcode === kindcode)?.amount ?? 0),
      currency: 'CNY',
      unit,
      lossquantity: total('lossquantity'),
      sumloss: total('lossamount'),
      sumrest: 0,
      claimrate: 100,
      deductible: 0,
      deductiblerate: 0,
      sumrealpay: total('lossamount'),
    };
  });
}

export const compensationOf = (losses: Fields[]) =>
  sum(losses.map(({ sumrealpay }) => sumrealpay ?? 0));

/** How the compensation comes about, in words. */
const explain = (losses: Fields[]) =>
  [
    ...losses.map(
      ({ lossname, sumloss, sumrest, claimrate, deductible, deductiblerate, sumrealpay }) =>
        `${lossname}：（核定损失${sumloss ?? 0}元－残值${sumrest ?? 0}元）×赔付比例${claimrate ?? 0}%，` +
        `免赔额${deductible ?? 0}元，免赔率${deductiblerate ?? 0}%，赔偿金额${sumrealpay ?? 0}元。`,
    ),
    `赔款合计${compensationOf(losses)}元。`,
  ].join('\n');

/** The rows of a quick claim have other keys. */
const ofQuick = (row: Fields): Fields => ({
  lossname: row.lossName,
  sumloss: row.sumLoss,
  sumrest: row.sumRest,
  claimrate: row.claimRate,
  deductible: row.deductible,
  deductiblerate: row.deductibleRate,
  sumrealpay: row.sumRealPay,
});

/**
 * How a claim's compensation was calculated, in the user's words or else in the gateway's own; before
 * anything was saved, how it would be from what the households have lost.
 */
export function calculationOf(state: State, claim: Claim): string {
  const { adjustment, quick, households } = claim;
  const losses =
    adjustment?.prpllossDtoList ??
    quick?.record?.prplQuickLossDtos?.map(ofQuick) ??
    lossRowsOf(policyOf(state, claim), households);
  return adjustment?.prplctextContexts || (losses.length > 0 ? explain(losses) : '');
}

const surveyFee: Fields = {
  serialno: 1,
  chargecode: '01',
  chargename: '查勘费',
  chargeamount: 200,
  sumrealpay: 0,
  currency: 'CNY',
  paycurrency: 'CNY',
  exchrate: 1,
  paynature: '2',
  paynaturename: '费用',
  paytype: '01',
  paytypename: '查勘费',
  payobjecttype: '1',
  payobjecttypename: '直接支付',
  payobjectcode: '03',
  payobjectcodename: '公估机构',
  payobjectname: '淮安市恒信保险公估有限公司',
  payeenature: '2',
  payeenaturename: '单位',
  payway: '4',
  paywayname: '网银/转账',
  payfeename: '淮安市恒信保险公估有限公司',
  payfeebanktypecode: '105',
  payfeebanktypename: '中国建设银行',
  unitname: '中国建设银行淮安分行营业部',
  accountcode: '32050172863600000418',
  province: '江苏省',
  provincename: '320000000000',
  city: '淮安市',
  cityname: '320800000000',
  payreffee: 200,
  chargerate: '0',
};

/** One payment for all lines of a household. */
function paymentsOf(households: Fields[], bankOf: (identifynumber: string) => string): Fields[] {
  const people = new Set(households.map(({ identifynumber }) => identifynumber as string));
  return [...people].map((identifynumber, index) => {
    const lines = households.filter((line) => line.identifynumber === identifynumber);
    const [{ familyname, identifytype, cardnumber }] = lines as [Fields];
    const unitname = bankOf(identifynumber);
    const bank = entriesOf('AccBankCode').find(({ codecname = '' }) =>
      unitname.startsWith(codecname),
    );
    return {
      serialno: String(index),
      paytype: 'c',
      paynature: '1',
      payway: '4',
      paywayname: '网银/转账',
      currency: 'CNY',
      payobjectcode: '01',
      payobjectcodename: '被保险人',
      payeenature: '1',
      payeenaturename: '个人',
      payfeename: familyname,
      identifytype,
      identifynumber,
      accountcode: cardnumber,
      payfeebanktypecode: bank?.codeCode,
      payfeebanktypename: bank?.codecname,
      unitname,
      province: '江苏省',
      provincename: '320000000000',
      city: '淮安市',
      cityname: '320800000000',
      payreffee: sum(lines.map(({ lossamount }) => lossamount)),
    };
  });
}

function reportFormOf(policy: Proposal, { damagename }: Fields): Fields {
  const { templatecode, statquantity, unitcode, unitname } = mainOf(policy);
  const codes: Fields = {
    insuranceStatus: templatecode === 'T02' ? '3' : '1',
    fullInsurance: '1',
    differentInsurance: '1',
    doubleInsurance: '0',
    thridPartyRecovery: '1',
  };
  return {
    ...Object.fromEntries(
      Object.entries(codes).flatMap(([key, code]) => [
        [key, code],
        [`${key}Name`, nameOf(key, code)],
      ]),
    ),
    accidentReason: damagename,
    growthPhase: templatecode === 'T02' ? '' : '成熟',
    animalAge: templatecode === 'T02' ? '26个月' : '',
    bodyWeight: templatecode === 'T02' ? '150公斤' : '',
    insuranceUnit: unitcode,
    insuranceUnitName: unitname,
    insuranceCount: statquantity,
    actualCount: statquantity,
  };
}

function reportOf(policy: Proposal, record: Fields, form: Fields): string {
  const { riskCodeName, statquantity, startdate, enddate } = mainOf(policy);
  const state = form.growthPhase
    ? `种植险：出险时标的生长时期为${form.growthPhase}时期`
    : `养殖险：出险标的畜龄为${form.animalAge}，尸重/尸长为${form.bodyWeight}`;
  return `一、被保险人概括
 被保险人${record.insuredname} ，投保${riskCodeName}险种，保险数量${statquantity}${form.insuranceUnitName}保险期限${startdate}至${enddate}。
二、事故经过及原因调查
${record.damagestartdate}，因${record.damagename}造成标的物受损，造成保险标的${form.insuranceStatusName}。（${state}）。
三、认定责任
出险原因为 ${record.damagename},属于保险责任。
四、足额投保
投保数量${form.insuranceCount}，实际可保数量${form.actualCount}，${form.differentInsuranceName}区分保险标的，属于${form.fullInsuranceName}投保
五、是否存在重复投保及向第三者追偿前景
被保险人${form.doubleInsuranceName}重复投保${form.thridPartyRecoveryName}向第三者追偿前景。`;
}

/** A sheet that pays every household what it has lost. */
export function sampleSheet({ households, record = {} }: Claim, policy: Proposal): Fields {
  const losses = lossRowsOf(policy, households);
  const sumdutypaid = compensationOf(losses);
  const form = reportFormOf(policy, record);
  const bankOf = (identifynumber: string): string =>
    policy.households.find((row) => row.identifyNumber === identifynumber)?.bankName ?? '';
  return {
    paymententrymethod: '0',
    prplvirturlitemDtos: households,
    prpllossDtoList: losses,
    paidFeeDtoList: [surveyFee],
    prplclaimpaymentDtoList: paymentsOf(households, bankOf),
    saveAdjustReportExtDto: form,
    prplltextContexts: reportOf(policy, record, form),
    prplctextContexts: explain(losses),
    saveSumPaidReqDto: { sumdutypaid, sumnodutyfee: surveyFee.chargeamount },
    sumthispaid: sumdutypaid,
  };
}
