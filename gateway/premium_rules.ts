// What changes a premium: the length of the insurance period, subsidies, and who is insured.
import { nameOf } from './dictionaries';
import { type Endpoints, refuse } from './endpoint';
import { offices } from './offices';
import { riskOf } from './risks';

const dayMs = 24 * 3_600_000;

/** Percent of a year's premium, by the months that have begun. */
const shortRates = [10, 20, 30, 40, 50, 60, 70, 80, 85, 90, 95];

/** Percent of a year's premium that an insurance of so many days costs. */
export function shortRateOf(startDate: string, endDate: string): number {
  const days = (Date.parse(endDate) - Date.parse(startDate)) / dayMs;
  return days >= 364 ? 100 : (shortRates[Math.floor(days / 30.5)] ?? shortRates.at(-1)!);
}

/** Who pays what, by business type: percent of the premium, or a fixed amount. */
export const subsidyRules: Record<
  string,
  [code: string, mode: string, amount: number, payer: string][]
> = {
  '01': [
    ['03', '01', 35, '财政部'],
    ['04', '01', 25, '江苏省财政厅'],
    ['07', '01', 20, '泽安县财政局'],
  ],
  '02': [
    ['04', '01', 40, '江苏省财政厅'],
    ['07', '02', 100, '泽安县财政局'],
  ],
};

/** From type and code to whether it is on. */
export const sampleSwitches = (): Record<string, string> => ({
  'SaleSupport 1': '1',
  'PerformanceEnter 1': '0',
  'agriReinsSwitch APPReinsFlag': '1',
  'AgriUnderWriteSwitch PCApp': '1',
});

export const premiumRuleEndpoints: Endpoints = {
  'POST /temp/api/v1/insurance/nonAutoMobile/shortRate/getShortRate': ({ body }) => {
    if (!(body.endDate >= body.startDate)) return refuse('保险止期不能早于保险起期');
    return { shortRate: shortRateOf(body.startDate, body.endDate) };
  },

  'POST /temp/api/v1/insurance/agriculture/prpdallowance/queryByComCode': ({ body }) => {
    const risk = riskOf(body.riskCode);
    if (!risk || !(body.comCode in offices)) return refuse('机构或险种不存在');
    return (subsidyRules[risk.businessType] ?? []).map(([code, mode, amount, payer], index) => ({
      id: `${body.riskCode}${index + 1}`,
      riskcode: body.riskCode,
      riskname: risk.base.riskcname,
      allowancetype: code,
      allowancetypename: nameOf('AllowanceType', code),
      allowanceunit: payer,
      allowanceproportion: amount,
      allowancemode: mode,
      allowancemodename: nameOf('AllowanceMode', mode),
      validstatus: '1',
      validstatusname: '有效',
    }));
  },

  'POST /temp/api/v1/insurance/agriculture/riskLevel/queryRiskLevelByInsuredCode': ({ body }) =>
    body.insuredcode ? { risklevel: '4', evaluationbase: '1' } : refuse('客户代码不能为空'),

  'POST /api/v1/proposal-agriculture/product/auth/prpdcode/queryByPrpdCode': ({ body, state }) => ({
    ...body,
    validstatus: state.switches[`${body.codetype} ${body.codecode}`] ?? '0',
  }),
};
