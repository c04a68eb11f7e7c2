// The farmer register: people and units of 泽安县 with their bank accounts and what they can insure.
import { pathTo } from './areas';
import { nameOf } from './dictionaries';
import { type Endpoints, pageOf, refuse } from './endpoint';
import type { State } from './state';

/** A record as the application reads and saves it, and what only the insurer knows. */
export interface Farmer {
  customerCode: string;
  /** What the farmer has paid for insurance so far. */
  totalPremium: number;
  customerBasicInfoDto: Record<string, string | null>;
  customerBankInfoDto: Record<string, string | null> | null;
  customerTargetDtos: object[];
}

/**
 * Name, certificate, phone, village (in 泽安县) and address, kind of operator, bank, account, premium
 * paid so far, and for a unit its contact person. The lines below a farmer are what they can insure:
 * - land and greenhouses: village, group, then each plot with number, name, acreage and unit;
 * - a herd: village, group, site, heads with their unit, how they are kept, months, then ear tags;
 * - forest: village, group, then each plot with number, name, certificate, compartment, acreage and
 *   what of it is insured.
 */
const register = `
周德贵 320832196203204510 13983016613 101201 三组18号 00 103 6228480395260181593 2864.5
  land 101201 三组: XW-0112 东头田 6.5 1, XW-0113 河边田 4.2 1
  land 101201 四组: XW-0207 机耕路南田 3.8 1
徐兰英 320832197109183623 18796030824 101202 二组7号 00 402 6217993081860913907 1296
  land 101202 二组: DT-0031 塘西大田 8.1 1
王宝林 320832195811022716 18793518190 101203 一组32号 01 314 6224526116281948215 8120
  herd 101203 一组 前庄母猪舍 24 2 01 26: 132083200010001-132083200010012, 132083200010031-132083200010042
  herd 101203 一组 前庄育肥舍 160 2 01 4: 132083200010101-132083200010260
泽安县丰禾农机专业合作社 93320832MA1W7K2R41 15843231948 101001 稻香路66号 03 103 6228480399378657973 150000 蒋学明
  land 101201 一组: XW-0301 北圩一号田 126.4 1, XW-0302 北圩二号田 98.7 1
  land 101204 五组: ZW-0118 高标准农田东片 215 1
陈秀珍 320832194906071823 13752760189 101204 五组3号 00 403 6217993087574911863 0
刘长富 320832196608255332 15271049746 101205 六组21号 02 314 6224526115559797114 5430.8
  land 101205 六组: HK-0042 一号钢架大棚 1200 9, HK-0043 二号钢架大棚 960 9
  land 101205 六组: HK-0051 河口南田 11.6 1
孙广才 320832197502144110 15142366712 101206 四组9号 01 103 6228480395075291702 1750
  herd 101206 四组 东滩羊场 85 3 02 9: 332083200020001-332083200020085
吴凤霞 320832198011303249 15863212233 101207 一组15号 00 402 6217993087684268469 638.4
  land 101207 一组: HHD-0016 荷花荡西田 5.3 1
  herd 101207 一组 吴家牛棚 1 2 01 38: 232083200030007-232083200030007
朱立军 320832198507096159 18159952890 101201 一组5号 02 314 6224526110792440267 3977
  land 101201 一组: XW-0008 村部后田 42.5 1, XW-0009 渠东田 17.9 1
马玉兰 320832196304012665 13931372159 102203 二组11号 00 103 6228480397866661762 212.6
  forest 102203 二组: LW-031 河堤杨树林 泽林证字(2016)第0417号 05-12 12 12
胡建国 320832195510192172 13913962459 104202 七组2号 00 403 6217993080109281597 905
  forest 104202 七组: SD-008 西坡杉木林 泽林证字(2014)第0126号 02-07 20.5 18
  land 104202 七组: SD-0210 坡脚旱地 2.4 1
泽安县清荷生态养殖有限公司 91320832MA20F5QX8B 13821547280 103204 工业园区8号 04 105 6224526115711777749 86400 唐国梁
  herd 103204 三组 清荷一场 1200 2 01 5: 132083200041001-132083200042200
高文斌 320832199003161310 15285253888 105201 三组26号 02 103 6228480393852808418 4210
  land 105201 三组: SQ-0066 桥东大田 63 1
何桂香 320832196812224488 18050047439 200202 一组8号 00 402 6217993085393363381 0
  land 200 渔业队: BLH-0003 湖滨圩田 7.7 1
`;

/** An area's codes and names, from the province down. */
function areaFields(village: string, nameKey: (level: number) => string) {
  return Object.fromEntries(
    pathTo(`320832${village}`).flatMap(({ codeCode, codecname }, index) => [
      [`administration${index + 1}`, codeCode],
      [nameKey(index + 1), codecname],
    ]),
  );
}

/** Words of a line under the names of the fields that they fill. */
const named = (fields: string, words: string[]): Record<string, string> =>
  Object.fromEntries(fields.split(' ').map((field, index) => [field, words[index] ?? '']));

const withUnitName = (target: Record<string, string | undefined>) => ({
  ...target,
  unitName: nameOf('UnitCode', target.unit ?? ''),
});

const forestFields =
  'areaPlotNo areaPlotName forestPowerNumber forestCertificate forestArea areaPlotacreage';

/** What the words of a line after the village mean, and those of each entry behind its colon. */
const targetKinds: Record<string, (words: string[], entries: string[][]) => object> = {
  land: ([groupName], plots) => ({
    templateCode: 'T01',
    customerTargetPlantNoDtoList: plots.map((plot) =>
      withUnitName({ ...named('areaPlotNo areaPlotName areaPlotacreage unit', plot), groupName }),
    ),
  }),
  herd: (words, tags) => ({
    templateCode: 'T02',
    ...withUnitName(named('groupName breedAddress quantityNumber unit breedType animalAge', words)),
    customerTargetEarNoDtoList: tags.map(([range = '']) =>
      named('startEarLab endEarLab', range.split('-')),
    ),
  }),
  forest: ([groupName], plots) => ({
    templateCode: 'T03',
    customerForestTargetDtoList: plots.map((plot) =>
      withUnitName({ ...named(forestFields, plot), unit: '1', groupName }),
    ),
  }),
};

function readTarget(line: string) {
  const [head = '', entries = ''] = line.trim().split(': ');
  const [kind = '', village = '', ...words] = head.split(' ');
  return {
    ...areaFields(village, (level) => `administrationcname${level}`),
    ...targetKinds[kind]!(
      words,
      entries.split(', ').map((entry) => entry.split(' ')),
    ),
  };
}

const farmerFields =
  'customerName identifyNumber phoneNumber village mailAddress agrimainType ' +
  'bankType accountNum premium contact';

function readFarmer(lines: string[], index: number): Farmer {
  const [person = '', ...targets] = lines;
  const { village, bankType, accountNum, premium, contact, ...base } = named(
    farmerFields,
    person.split(' '),
  );
  const { customerName, identifyNumber, phoneNumber, mailAddress, agrimainType } = base;
  const isUnit = contact !== '';
  const identifyType = isUnit ? '73' : '01';
  const bankTypeCname = nameOf('AccBankCode', bankType);
  return {
    customerCode: `C32083200${1200 + index}`,
    totalPremium: Number(premium),
    customerBasicInfoDto: {
      ...base,
      customerType: isUnit ? '2' : '1',
      identifyType,
      identifyTypecName: nameOf('IdentifyType', identifyType),
      identifyValidperiod: isUnit || identifyNumber.slice(6, 10) < '1972' ? '长期' : '2038-06-20',
      nationality: 'CHN',
      agrimainTypecName: nameOf('SubjectNumber', agrimainType),
      ...areaFields(village, (level) => `administration${level}Name`),
      postalCode: '223232',
      ...(isUnit
        ? { linkName: contact, linkAddress: mailAddress, linkPhoneNum: phoneNumber }
        : {
            sex: Number(identifyNumber[16]) % 2 ? '1' : '2',
            occupation: '0101',
            occupationName: nameOf('OccupationB', '0101'),
            regisCardFlag: '00',
            regisCardFlagName: '否',
            poorHouseHoldFlag: '00',
            poorHouseHoldFlagName: '否',
          }),
    },
    customerBankInfoDto: {
      bankType,
      bankTypeCname,
      openBank: `${bankTypeCname}泽安县支行`,
      openBankProvince: '320000000000',
      openBankCity: '320800',
      accountName: customerName,
      accountNum,
    },
    customerTargetDtos: targets.map(readTarget),
  };
}

/** What kind of unit it is, as a code of "ArtifCompanyNature". */
export const unitNatureOf = (name: string | null | undefined) =>
  name?.includes('合作社') ? '06' : '03';

/** The one that was added last comes first. */
export const sampleFarmers = (): Farmer[] =>
  register
    .trim()
    .split(/\n(?=\S)/)
    .map((text) => text.split('\n'))
    .map(readFarmer);

/** Where somebody lives, in one line. */
export const addressOf = ({ customerBasicInfoDto: base }: Farmer) =>
  [1, 2, 3, 4, 5].map((level) => base[`administration${level}Name`] ?? '').join('') +
  (base.mailAddress ?? '');

export const withTypeName = (base: Farmer['customerBasicInfoDto']) => ({
  ...base,
  customerTypeName: base.customerType === '2' ? '单位' : '个人',
});

/** A farmer as the list shows them. */
const rowOf = (farmer: Farmer) => ({
  ...withTypeName(farmer.customerBasicInfoDto),
  customerCode: farmer.customerCode,
  address: addressOf(farmer),
  accountNum: farmer.customerBankInfoDto?.accountNum,
  openBank: farmer.customerBankInfoDto?.openBank,
});

const searchFields = ['customerName', 'identifyNumber', 'phoneNumber'];

const findByCertificate = (
  state: State,
  { identifyType, identifyNumber }: Record<string, string>,
) =>
  state.farmers.find(
    ({ customerBasicInfoDto: base }) =>
      base.identifyType === identifyType && base.identifyNumber === identifyNumber,
  );

/** The record of a farmer, without what is none of the application's business. */
function recordOf(farmer: Farmer | undefined) {
  if (!farmer) return refuse('农户信息不存在');
  const { customerBasicInfoDto, customerBankInfoDto, customerTargetDtos } = farmer;
  return {
    customerBasicInfoDto: withTypeName(customerBasicInfoDto),
    customerBankInfoDto,
    customerTargetDtos,
  };
}

const findByCode = (state: State, query: Record<string, string>) =>
  state.farmers.find(({ customerCode }) => customerCode === query.customerCode);

const path = '/api/v1/agriculture/household/auth/customerInfo';

export const farmerEndpoints: Endpoints = {
  [`POST ${path}/queryAppListCustomer`]: ({ body, state }) =>
    pageOf(
      state.farmers
        .filter(({ customerBasicInfoDto: base }) =>
          searchFields.every((field) => (base[field] ?? '').includes(body[field]?.trim() ?? '')),
        )
        .map(rowOf),
      body.pageNo,
      body.pageSize,
    ),

  [`POST ${path}/queryAppCustomerInfo`]: ({ query, state }) => recordOf(findByCode(state, query)),

  [`POST ${path}/queryCustomerTargetInfo`]: ({ query, state }) => {
    const farmer = findByCode(state, query);
    return farmer ? { customerTargetDtos: farmer.customerTargetDtos } : recordOf(farmer);
  },

  'POST /api/v1/agriculture/household/nauth/customerInfo/queryHistoryCustomerInfo': ({
    body,
    state,
  }) => recordOf(findByCertificate(state, body)),

  // The certificate tells who is meant: a record comes without its code.
  [`POST ${path}/saveAppCustomerInfo`]: ({ body, state }) => {
    const { customerBasicInfoDto, customerBankInfoDto, customerTargetDtos } = body;
    if (!customerBasicInfoDto?.identifyType || !customerBasicInfoDto.identifyNumber) {
      return refuse('证件类型和证件号码不能为空');
    }
    const record = { customerBasicInfoDto, customerBankInfoDto, customerTargetDtos };
    const known = findByCertificate(state, customerBasicInfoDto);
    if (known) Object.assign(known, record);
    else {
      state.farmers.unshift({ customerCode: crypto.randomUUID(), totalPremium: 0, ...record });
    }
    return {};
  },

  [`POST ${path}/deleteAppCustomerInfo`]: ({ query, state }) => {
    const farmer = findByCode(state, query);
    if (!farmer) return recordOf(farmer);
    state.farmers.splice(state.farmers.indexOf(farmer), 1);
    return {};
  },
};
