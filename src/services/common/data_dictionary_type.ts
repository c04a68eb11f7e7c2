// Every dictionary that forms and pickers ask for by name, and where its entries come from.
import { ChipDto } from '@/model/common/chip_dto';
import { QueryDictionaryReq, type Result } from '@/model/common/query_dictionary_resp';
import { StringExt } from '@/utils/string_ext';
import { DataDictionaryService } from './data_dictionary_service';

interface Narrowing {
  riskCode?: string;
  /** Only the entries below this one. */
  upperCode?: string;
}

interface Wanted {
  chipCode?: string | null;
  chipName?: string | null;
  riskCode?: string;
}

class DataDictionary {
  constructor(private readonly load: (narrowing: Narrowing) => Promise<ChipDto[]>) {}

  /** The choices for a picker. */
  pickSoruceList(narrowing: Narrowing = {}): Promise<ChipDto[]> {
    return this.load(narrowing);
  }

  /** The entry that a stored code, or else a name, stands for. */
  async getChipDtoWithDictionary({ chipCode, chipName, riskCode }: Wanted): Promise<ChipDto> {
    const list = await this.pickSoruceList({ riskCode });
    return getChipDtoWithSourceList(chipCode, list, { chipName });
  }
}

/** The item of a code, or else of a name; an empty item when there is neither. */
export function getChipDtoWithSourceList(
  chipCode: string | null | undefined,
  list: ChipDto[] | null | undefined,
  { chipName }: Pick<Wanted, 'chipName'> = {},
): ChipDto {
  const find = (key: 'chipCode' | 'chipName', text: string) =>
    text === '' ? undefined : list?.find((item) => item[key] === text);
  return (
    find('chipCode', StringExt.stringTrim(chipCode)) ??
    find('chipName', StringExt.stringTrim(chipName)) ??
    ChipDto.of('', '')
  );
}

const choices = (items: Result[] | null) =>
  (items ?? []).map(({ codeCode, codecname }) => ChipDto.of(codeCode, codecname));

const fixed = (...items: [code: string, name: string][]) =>
  new DataDictionary(async () => items.map(([code, name]) => ChipDto.of(code, name)));

/** A list that the gateway keeps for each risk. */
const perRisk = (codeType: string) =>
  new DataDictionary(async ({ riskCode = '' }) =>
    choices(await DataDictionaryService.getDataDictionary(codeType, riskCode)),
  );

/** A list that may be narrowed to what lies below one entry. */
const tree = (codeType: string) =>
  new DataDictionary(async ({ upperCode = null }) => {
    const request = QueryDictionaryReq.with({ codeType, upperCode });
    return choices(await DataDictionaryService.getDataDictionaryByCodetype(request));
  });

/** A list that is shown from the device at once and renewed behind it. */
const plain = (codeType: string) =>
  new DataDictionary(async () =>
    choices(await DataDictionaryService.queryByMoreCodeType([codeType], true)),
  );

export const DataDictionaryType = {
  sex: fixed(['1', '男'], ['2', '女'], ['9', '未说明']),
  identityType: tree('IdentifyType'),
  nationality: perRisk('CountryCode'),
  occupation: tree('OccupationB'),
  identityType_customer: fixed(
    ['2', '控股股东或者实际控制人'],
    ['3', '法定代表人或负责人'],
    ['4', '诚授权人'],
  ),
  beneficialownerType: plain('BeneficialOwnerType'),
  artifcompanynature: plain('ArtifCompanyNature'),
  awardfill: fixed(['00', '否'], ['01', '是'], ['02', '不确定']),
  claimNodeStatus: tree('ClaimNodeStatus'),
  unitcode: perRisk('UnitCode'),
  unitcodes: fixed(
    ['1', '亩'],
    ['7', '盆'],
    ['8', '株'],
    ['9', '平方米'],
    ['10', '延长米'],
    ['99', '其他'],
  ),
  lossFeeType: plain('LossFeeType'),
  yesOrNot: plain('YesOrNot'),
  replevyFlag: plain('ReplevyFlag'),
  insuranceStatus: plain('insuranceStatus'),
  fullInsurance: plain('fullInsurance'),
  differentInsurance: plain('differentInsurance'),
  doubleInsurance: plain('doubleInsurance'),
  thridPartyRecovery: plain('thridPartyRecovery'),
  paytype: plain('AgriPayType'),
  payeenature: plain('Payeenature'),
  currency: plain('Currency'),
  claimBankCode: plain('ClaimBankCode'),
  accBankCode: plain('AccBankCode'),
  adjustFeeType: plain('AdjustFeeType'),
  payobjectcode: plain('Payobjectcode'),
  payObjectType: plain('payObjectType'),
  administration1: plain('Administration1'),
  hpNotionCode: plain('hpNotionCode'),
  administration2: tree('AdminDivisionCode'),
  subjectNumber: plain('SubjectNumber'),
  coverStyle: perRisk('CoverStyle'),
  classCodeType: tree('ClassCodeType'),
  tOperateType: tree('TOperateType'),
  businessType: perRisk('BusinessType'),
  policySort: perRisk('PolicySort'),
  insuredMethod: perRisk('InsuredMethod'),
  selectedFlag: fixed(['1', '是'], ['0', '否']),
  repolicyflag: fixed(['1', '续保'], ['0', '非续保']),
  handlerType: plain('HandlerType'),
  amountConfirmMethod: plain('AmountConfirmMethod'),
  payMethod: perRisk('PayMethod'),
  businessnature: perRisk('BusinessNature'),
  forestry: plain('Forestry'),
  forestMainType: plain('ForestMainType'),
  insuredType: plain('InsuredType'),
  insuredNature: plain('InsuredNature'),
  shortRateMethod: plain('ShortRateMethod'),
  forestUse: tree('ForestUse'),
  allowanceType: tree('AllowanceType'),
  allowanceMode: tree('AllowanceMode'),
  arguesolution: fixed(['1', '诉讼'], ['2', '仲裁'], ['0', '其他']),
  arbitraryBoard: plain('ArbitraryBoard'),
  coinsFlag: plain('CoinsFlag'),
  claimType: tree('claimType'),
  agriShanXiPlotType: plain('agriShanXiPlotType'),
  agriShanXiPlotTypForeste: plain('agriShanXiPlotTypForeste'),
};

export type DataDictionaryType = DataDictionary;
