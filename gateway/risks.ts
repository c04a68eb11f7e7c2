// What the insurer sells: the risks of each class of insurance, their coverages and their clauses.
import { entriesOf, nameOf } from './dictionaries';
import { type Endpoints, refuse, succeeded } from './endpoint';

/**
 * Each risk with its business type, how many days a policy may last, and an "x" if its proposals are
 * made on the desktop only. Then its coverages: code, name, what is insured (code and name), rate in
 * percent and sum insured per unit. A "+" marks what can only be added to a main coverage.
 */
const catalogue = `
3101 水稻完全成本保险 01 366
  310101 水稻完全成本保险 1001 水稻 4 1100
  310102 水稻制种保险 1002 制种水稻 5 1800
3102 小麦完全成本保险 01 366
  310201 小麦完全成本保险 1003 小麦 3.5 950
  310202 +小麦赤霉病附加险 1003 小麦 1 200
3103 玉米种植收入保险 01 366
  310301 玉米种植收入保险 1004 玉米 4.5 900
3104 大豆种植保险 02 180
  310401 大豆种植保险 1005 大豆 4 500
3201 能繁母猪养殖保险 01 366
  320101 能繁母猪养殖保险 2001 能繁母猪 6 1500
3202 育肥猪养殖保险 02 366
  320201 育肥猪养殖保险 2002 育肥猪 5 800
  320202 +育肥猪疫病扑杀附加险 2002 育肥猪 0.5 300
3203 奶牛养殖保险 01 366
  320301 奶牛养殖保险 2003 奶牛 5 8000
3301 公益林综合保险 01 366
  330101 公益林综合保险 3001 公益林 0.18 800
3302 商品林综合保险 03 366 x
  330201 商品林综合保险 3002 商品林 0.22 1000
3401 设施大棚保险 03 366
  340101 钢架大棚保险 4001 钢架大棚 2.5 20
  340102 日光温室保险 4002 日光温室 2 50
  340103 +棚内作物附加险 4003 棚内蔬菜 4 5
`;

const risks = catalogue
  .trim()
  .split(/\n(?=\d)/)
  .map((text) => {
    const [risk = '', ...coverages] = text.split(/\n\s+/).map((line) => line.split(' '));
    const [riskcode = '', riskcname = '', businessType = '', days, desktopOnly] = risk;
    return {
      base: {
        riskcode,
        riskcname,
        classcode: riskcode.slice(0, 2),
        templatecode: `T0${riskcode[1]}`,
        maxinsurancesection: Number(days),
        fileid: '',
      },
      businessType,
      isDesktopOnly: desktopOnly !== undefined,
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

export const riskOf = (riskCode: string) => risks.find(({ base }) => base.riskcode === riskCode);

/** What a proposal gets with its risk. */
export const riskFacts = ({ businessType }: { businessType: string }) => ({
  businesstypeagr: businessType,
  awardfill: businessType === '02' ? '01' : null,
  coverageconfirmtype: businessType === '03' ? '1' : '2',
});

/** Code, name and text; the first one belongs to every proposal as it is. */
const clauses = `
T0001 出险通知 发生保险事故后，被保险人应当在48小时内通知保险人。
T0002 分户清单 本保单参保农户、保险数量及地块位置以经公示确认的分户清单为准。
T0003 争议处理 因履行本合同发生的争议，由当事人协商解决；协商不成的，依法向保险标的所在地人民法院起诉。
`
  .trim()
  .split('\n')
  .map((line, index) => {
    const [clausecode, clausename, context] = line.split(' ');
    return {
      clausecode,
      clausename,
      context,
      fixedflag: index === 0 ? '1' : '0',
      validstatus: '1',
    };
  });

export const riskEndpoints: Endpoints = {
  'POST /api/v1/insurance/public/prpdrisk/findAllRiskInformation': ({ query }) => ({
    riskInformationMap: Object.fromEntries(
      risks
        .filter(({ base }) => base.classcode === query.classCode)
        .map(({ base, coverages }) => [
          base.riskcode,
          {
            riskResBaseDto: base,
            productKindsByRiskCode: { ...succeeded, productKindBaseDtos: coverages },
            responseDtoForBusinessType: { ...succeeded, result: entriesOf('BusinessType') },
            responseDtoForInsuredMethod: { ...succeeded, result: entriesOf('InsuredMethod') },
          },
        ]),
    ),
  }),

  'POST /temp/api/v1/insurance/agriculture/prpdrisk/getRiskByTemplateCodeValid': ({ body }) => ({
    riskResBaseDtos: risks
      .map(({ base }) => base)
      .filter(
        ({ classcode, templatecode }) =>
          (!body.classcode || classcode === body.classcode) &&
          (!body.templatecode || templatecode === body.templatecode),
      ),
  }),

  'POST /api/v1/agriculture/product/auth/prpdrisk/queryRiskInfo': ({ query }) => {
    const risk = riskOf(query.riskcode ?? '');
    if (!risk) return refuse('险种不存在');
    const { base, isDesktopOnly } = risk;
    return {
      newCodeCode: isDesktopOnly ? '05' : '01',
      prpdriskDto: {
        ...base,
        templatename: nameOf('ClassCodeType', base.classcode),
        ...riskFacts(risk),
        starthour: 0,
        validstatus: '1',
      },
    };
  },

  'POST /temp/api/v1/insurance/agriculture/queryProductKindListByRiskCode': ({ body }) => ({
    productKindBaseDtos: riskOf(body.riskcode)?.coverages ?? [],
  }),

  'POST /api/v1/agriculture/product/auth/prpdclause/queryAllSpecialByRiskcodeAndComcode': ({
    body,
  }) => ({ clauseBaseDtos: riskOf(body.riskcode) ? clauses : [] }),
};
