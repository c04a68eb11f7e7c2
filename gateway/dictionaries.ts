// The insurer's code lists.
import { divisions, provinces } from './areas';
import type { Endpoints } from './endpoint';

/**
 * From code type to the entries, each a code and a name. A "1" behind them marks the photos that the
 * system makes itself: users don't add any.
 */
const dictionaries: Record<string, string> = {
  // People
  IdentifyType:
    '01 居民身份证, 02 居民户口簿, 03 护照, 04 军官证, 05 港澳居民来往内地通行证, 06 台湾居民来往大陆通行证, 07 外国人永久居留身份证, 71 组织机构代码证, 73 统一社会信用代码证书, 99 其他证件',
  CountryCode:
    'CHN 中国, HKG 中国香港, MAC 中国澳门, TWN 中国台湾, AUS 澳大利亚, BLR 白俄罗斯, BRA 巴西, CAN 加拿大, DEU 德国, EGY 埃及, ESP 西班牙, FRA 法国, GBR 英国, IDN 印度尼西亚, IND 印度, ITA 意大利, JPN 日本, KAZ 哈萨克斯坦, KGZ 吉尔吉斯斯坦, KHM 柬埔寨, KOR 韩国, LAO 老挝, MMR 缅甸, MNG 蒙古, MYS 马来西亚, NLD 荷兰, NPL 尼泊尔, NZL 新西兰, PAK 巴基斯坦, PHL 菲律宾, RUS 俄罗斯, SGP 新加坡, THA 泰国, TJK 塔吉克斯坦, TUR 土耳其, UKR 乌克兰, USA 美国, UZB 乌兹别克斯坦, VNM 越南, ZAF 南非',
  OccupationB:
    '0101 种植业人员, 0102 畜牧业人员, 0103 林业人员, 0104 渔业人员, 0105 农业机械操作人员, 0201 村（居）委会工作人员, 0202 国家机关工作人员, 0203 企事业单位管理人员, 0301 农业技术人员, 0302 教师, 0303 医护人员, 0401 批发零售人员, 0402 运输驾驶人员, 0403 餐饮服务人员, 0501 生产制造人员, 0502 建筑施工人员, 0601 个体经营者, 0701 学生, 0801 离退休人员, 0901 无固定职业, 9999 其他',
  InsuredType: '1 个人, 2 单位',
  InsuredNature: '3 自然人, 4 法人及其他组织',
  ArtifCompanyNature:
    '01 国有企业, 02 集体企业, 03 私营企业, 04 股份制企业, 05 外商投资企业, 06 农民专业合作社, 07 家庭农场, 08 机关事业单位, 99 其他',
  BeneficialOwnerType:
    '1 拥有25%以上股权或表决权, 2 通过人事或财务实际控制, 3 享有25%以上收益权, 4 高级管理人员',
  SubjectNumber: '00 普通农户, 01 种养大户, 02 家庭农场, 03 农民专业合作社, 04 农业龙头企业',

  // Proposals
  ClassCodeType: '31 种植险, 32 养殖险, 33 森林险, 34 设施农业险',
  BusinessType: '01 中央政策性, 02 地方政策性, 03 商业性',
  PolicySort: '1 定额, 2 普通, 3 预约',
  InsuredMethod: '01 个人, 02 集体, 39 法人',
  BusinessNature: '0 直接业务, 1 专业代理, 2 兼业代理, 3 个人代理, 4 经纪业务',
  HandlerType: '01 业务员, 02 代理人, 03 协保员',
  PayMethod: '1 现金缴费, 2 转账缴费',
  AmountConfirmMethod: '1 按保险价值确定, 2 按单位保险金额确定, 3 协商确定',
  ShortRateMethod: '1 按月计算, 2 按日计算, 3 不计',
  CoinsFlag: '0 非联/共保, 1 主共保, 2 从共保, 3 主联保, 4 从联保',
  ArbitraryBoard:
    '3201 南京仲裁委员会, 3205 苏州仲裁委员会, 3208 淮安仲裁委员会, 1501 呼和浩特仲裁委员会, 1101 中国国际经济贸易仲裁委员会',
  TOperateType: '0 待提交核保, 9 核保中, 2 下发修改, 4 拒保, 3 待缴费, 1 已生成保单',
  AllowanceType: '03 中央财政补贴, 04 省级财政补贴, 06 市级财政补贴, 07 县级财政补贴, 08 其他补贴',
  AllowanceMode: '01 比例补贴, 02 定额补贴',
  CoverStyle: '01 圈养, 02 散养, 03 放养, 04 笼养, 05 网箱养殖',
  Forestry: '01 国有林, 02 集体林, 03 个人林',
  ForestMainType: '01 林业局, 02 国有林场, 03 村集体, 04 林业合作社, 05 林农',
  ForestUse: '01 公益林, 02 商品林, 03 经济林, 04 苗圃',
  agriShanXiPlotType: '01 水浇地, 02 旱地, 03 水田, 04 梯田',
  agriShanXiPlotTypForeste: '01 有林地, 02 灌木林地, 03 疏林地, 04 未成林造林地',

  // Claims
  ClaimNodeStatus: '0 未处理, 2 处理中, 4 已处理, 6 已退回, 9 已注销',
  claimType:
    'C 实赔, Y 预赔核赔, G 估损核赔, L 立案核赔, A 报案注销核赔, Z 立案注销核赔, R 重开赔案核赔',
  YesOrNot: '1 是, 0 否',
  ReplevyFlag: '0 否, 1 是',
  insuranceStatus: '1 部分受损, 2 绝产, 3 死亡, 4 灭失',
  fullInsurance: '1 足额, 2 不足额, 3 超额',
  differentInsurance: '1 能够, 2 不能',
  doubleInsurance: '0 不存在, 1 存在',
  thridPartyRecovery: '0 存在, 1 不存在',
  LossFeeType: '0 赔款, 1 查勘费, 2 检验鉴定费, 3 公估费, 4 诉讼费, 5 无害化处理费, 9 其他费用',
  AdjustFeeType: '01 查勘费, 02 检验鉴定费, 03 公估费, 04 诉讼费, 05 无害化处理费, 99 其他费用',
  hpNotionCode:
    '01 同意赔付, 02 资料齐全，同意上报, 03 请补充查勘影像, 04 请核实损失数量, 05 不同意赔付',

  // Payments
  AgriPayType: '1 现金, 2 支票, 3 一卡通, 4 网银/转账',
  Payeenature: '1 个人, 2 单位',
  Payobjectcode: '01 被保险人, 02 受益人, 03 公估机构, 04 检验鉴定机构, 05 无害化处理厂, 99 其他',
  payObjectType: '1 直接支付, 2 垫付, 3 代付',
  Currency: 'CNY 人民币, HKD 港币, USD 美元, EUR 欧元, JPY 日元',
  AccBankCode:
    '103 中国农业银行, 402 农村信用社, 314 农村商业银行, 403 中国邮政储蓄银行, 102 中国工商银行, 104 中国银行, 105 中国建设银行, 301 交通银行, 302 中信银行, 303 中国光大银行, 305 中国民生银行, 308 招商银行, 309 兴业银行, 310 浦发银行, 313 城市商业银行, 320 村镇银行',

  // Photos
  MaterialType:
    '01 投保单, 02 投保人证件, 03 分户清单, 26 验标照片, 41 标的全景照片, 42 标的近景照片, 48 耳标照片, 05 土地权属证明, 06 公示照片, 34 地块截图 1, 35 地块总览图 1, 27 电子签名 1, 99 其他资料',
  ImageType:
    'Z001 报案资料, Z092 现场查勘照片, Z207 受损标的照片, Z101 查勘报告, Z102 损失清单, Z103 损失证明, Z104 无害化处理证明, Z105 赔款公示照片, Z106 领款人证件, Z107 银行账户资料, Z200 电子签名 1, Z999 其他资料',
};

dictionaries.ClaimBankCode = dictionaries.AccBankCode!;

const allUnits = '1 亩, 2 头, 3 只, 4 羽, 5 箱, 6 尾, 7 盆, 8 株, 9 平方米, 10 延长米, 99 其他';

/** By class of insurance, the usual unit first. */
const units: Record<string, string> = {
  '31': '1 亩, 7 盆, 8 株, 9 平方米',
  '32': '2 头, 3 只, 4 羽, 5 箱, 6 尾',
  '33': '1 亩, 8 株',
  '34': '9 平方米, 1 亩, 10 延长米',
};

/** The template that a class of insurance follows. */
const templates: Record<string, string> = { '31': 'T01', '32': 'T02', '33': 'T03', '34': 'T04' };

export function entriesOf(codeType: string, riskCode = '') {
  if (codeType === 'AdminDivisionCode') return divisions;
  if (codeType === 'Administration1') return provinces;
  const list =
    codeType === 'UnitCode' ? (units[riskCode.slice(0, 2)] ?? allUnits) : dictionaries[codeType];
  return (list?.split(', ') ?? []).map((entry, index) => {
    const [codeCode = '', codecname, flag = '0'] = entry.split(' ');
    return {
      codeType,
      codeCode,
      codecname,
      upperCode: codeType === 'ClassCodeType' ? templates[codeCode] : '',
      codeLevel: '1',
      validstatus: '1',
      flag,
      serialnum: String(index + 1),
    };
  });
}

/** The name of a code; the empty text when the list has no such code. */
export const nameOf = (codeType: string, code: string): string =>
  entriesOf(codeType).find(({ codeCode }) => codeCode === code)?.codecname ?? '';

export const dictionaryEndpoints: Endpoints = {
  'GET /temp/api/v1/public/dictionary/queryByCodeTypeAndCodeCodeAndRiskCode': ({ query }) => ({
    result: entriesOf(query.codeType ?? '', query.riskCode),
  }),

  'POST /temp/api/v1/insurance/public/getCodeType': ({ body }) => ({
    result: entriesOf(body.codeType).filter(
      ({ codeLevel, upperCode }) =>
        (!body.codeLevel || codeLevel === body.codeLevel) &&
        (!body.upperCode || upperCode === body.upperCode),
    ),
  }),

  'POST /temp/api/v1/insurance/public/getByMoreCodeType': ({ body }) => ({
    result: body.flatMap(({ codeType }: { codeType: string }) => entriesOf(codeType)),
  }),
};
