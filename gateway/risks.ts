// What the insurer sells: the risks of each class of insurance and their coverages.
import { entriesOf } from './dictionaries';
import { type Endpoints, succeeded } from './endpoint';

/**
 * Each risk with its coverages: code, name, what is insured (code and name), rate in percent and sum
 * insured per unit. A "+" marks what can only be added to a main coverage.
 */
const catalogue = `
3101 水稻完全成本保险
  310101 水稻完全成本保险 1001 水稻 4 1100
  310102 水稻制种保险 1002 制种水稻 5 1800
3102 小麦完全成本保险
  310201 小麦完全成本保险 1003 小麦 3.5 950
  310202 +小麦赤霉病附加险 1003 小麦 1 200
3103 玉米种植收入保险
  310301 玉米种植收入保险 1004 玉米 4.5 900
3104 大豆种植保险
  310401 大豆种植保险 1005 大豆 4 500
3201 能繁母猪养殖保险
  320101 能繁母猪养殖保险 2001 能繁母猪 6 1500
3202 育肥猪养殖保险
  320201 育肥猪养殖保险 2002 育肥猪 5 800
  320202 +育肥猪疫病扑杀附加险 2002 育肥猪 0.5 300
3203 奶牛养殖保险
  320301 奶牛养殖保险 2003 奶牛 5 8000
3301 公益林综合保险
  330101 公益林综合保险 3001 公益林 0.18 800
3302 商品林综合保险
  330201 商品林综合保险 3002 商品林 0.22 1000
3401 设施大棚保险
  340101 钢架大棚保险 4001 钢架大棚 2.5 20
  340102 日光温室保险 4002 日光温室 2 50
  340103 +棚内作物附加险 4003 棚内蔬菜 4 5
`;

const risks = catalogue
  .trim()
  .split(/\n(?=\d)/)
  .map((text) => {
    const [risk = '', ...coverages] = text.split(/\n\s+/).map((line) => line.split(' '));
    const [riskcode = '', riskcname = ''] = risk;
    return {
      riskcode,
      riskcname,
      classcode: riskcode.slice(0, 2),
      templatecode: `T0${riskcode[1]}`,
      maxinsurancesection: 1,
      fileid: '',
      coverages: coverages.map(
        ([kindcode = '', name = '', itemcode = '', itemcname = '', rate = '', coverage = '']) => ({
          kindcode,
          kindcname: name.replace('+', ''),
          itemcode,
          itemcname,
          rate,
          coverage,
          coverageflag: '1',
          calculateflag: name.startsWith('+') ? '2' : '1',
        }),
      ),
    };
  });

/** A risk as the application gets it, and its coverages. */
export function riskOf(riskCode: string) {
  const { coverages, ...base } = risks.find(({ riskcode }) => riskcode === riskCode)!;
  return { base, coverages };
}

export const riskEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/prpdrisk/findAllRiskInformation': ({ query }) => ({
    riskInformationMap: Object.fromEntries(
      risks
        .filter(({ classcode }) => classcode === query.classCode)
        .map(({ coverages, ...risk }) => [
          risk.riskcode,
          {
            riskResBaseDto: risk,
            productKindsByRiskCode: { ...succeeded, productKindBaseDtos: coverages },
            responseDtoForBusinessType: { ...succeeded, result: entriesOf('BusinessType') },
            responseDtoForInsuredMethod: { ...succeeded, result: entriesOf('InsuredMethod') },
          },
        ]),
    ),
  }),
};
