// What losses come from, and the catastrophes that they can belong to.
import { day } from './dates';
import { type Endpoints, refuse } from './endpoint';
import { findProposal, mainOf } from './proposals';
import { riskOf } from './risks';

const ofPlants =
  '01 暴雨, 02 洪涝, 03 风灾, 04 雹灾, 05 冻灾, 06 旱灾, 07 病虫草鼠害, 08 火灾, 09 泥石流、山体滑坡';
const ofAnimals = '21 疾病, 22 疫病, 23 疫病扑杀, 24 自然灾害, 25 意外事故';

/** The codes and names of what a risk covers. */
export const causesOf = (riskcode: string): [code: string, name: string][] =>
  (riskcode.startsWith('32') ? ofAnimals : ofPlants)
    .split(', ')
    .map((cause) => cause.split(' ') as [string, string]);

/** Code, name, first and last day counted from today, area and causes. */
const catastrophes = `
ZH20260107 江淮强降雨过程 -400 -390 32 01,02
ZH20260212 淮安雷暴大风冰雹 -45 0 3208 03,04
ZH20260215 江淮持续强降雨 -60 0 32 01,02
ZH20260218 泽安县洪泽湖水位超警 -20 0 320832 02
ZH20260221 非洲猪瘟泽安疫情 -90 0 320832 22,23
`
  .trim()
  .split('\n')
  .map((line) => {
    const [catastropheCode = '', catastropheName = '', from, to, area = '', causes = ''] =
      line.split(' ');
    return { catastropheCode, catastropheName, from, to, area, causes: causes.split(',') };
  });

/** Those that a loss of this cause may belong to, at a place on a day. */
export const catastrophesFor = (causeCode: string, areaCode: string, causeDateTime: string) =>
  catastrophes
    .filter(
      ({ from, to, area, causes }) =>
        causes.includes(causeCode) &&
        areaCode.startsWith(area) &&
        causeDateTime.slice(0, 10) >= day(Number(from)) &&
        causeDateTime.slice(0, 10) <= day(Number(to)),
    )
    .map(({ catastropheCode, catastropheName }) => ({ catastropheCode, catastropheName }));

export const causeEndpoints: Endpoints = {
  'POST /api/v1/insurance/agriculture/adviceReason/findAdviceReason': ({ body, state }) => {
    const policy = findProposal(state, body.policyno);
    if (!policy) return refuse('保单不存在');
    const { riskcode } = mainOf(policy);
    const causes = causesOf(riskcode);
    return {
      riskcode,
      codelist: [causes.map(([code]) => code).join(',')],
      list: [causes.map(([, name]) => name).join(',')],
    };
  },

  'POST /api/v1/proposal/public/getItemdetailListGis': ({ body, state }) => {
    const policy = findProposal(state, body.business);
    if (!policy) return refuse('保单不存在');
    const { coverages = [] } = riskOf(mainOf(policy).riskcode) ?? {};
    // Additional coverages insure what the main ones do.
    return { list: coverages.filter(({ calculateflag }) => calculateflag === '1') };
  },

  'POST /api/v1/insurance/public/catastrophe/catastropheCodeByAreaAndTime': ({ body }) => ({
    content: catastrophesFor(
      body.causeCode ?? '',
      // The codes of counties, cities and provinces are as long as one another.
      body.countyCode || body.cityCode || body.provinceCode || '',
      body.causeDateTime ?? '',
    ),
  }),
};
