// The administrative areas where the insurer works. 泽安县 and all towns and villages are made up.
import { type Endpoints, refuse } from './endpoint';

/** Provinces, their cities and their counties, each with the last digits of its code. */
const counties = `
11 北京市
  01 北京市: 01 东城区, 02 西城区, 05 朝阳区, 06 丰台区, 07 石景山区, 08 海淀区, 09 门头沟区, 11 房山区, 12 通州区, 13 顺义区, 14 昌平区, 15 大兴区, 16 怀柔区, 17 平谷区, 18 密云区, 19 延庆区
15 内蒙古自治区
  01 呼和浩特市: 02 新城区, 03 回民区, 04 玉泉区, 05 赛罕区, 21 土默特左旗, 22 托克托县, 23 和林格尔县, 24 清水河县, 25 武川县
  02 包头市: 02 东河区, 03 昆都仑区, 04 青山区, 05 石拐区, 06 白云鄂博矿区, 07 九原区, 21 土默特右旗, 22 固阳县, 23 达尔罕茂明安联合旗
  04 赤峰市: 02 红山区, 03 元宝山区, 04 松山区, 21 阿鲁科尔沁旗, 22 巴林左旗, 23 巴林右旗, 24 林西县, 25 克什克腾旗, 26 翁牛特旗, 28 喀喇沁旗, 29 宁城县, 30 敖汉旗
  05 通辽市: 02 科尔沁区, 21 科尔沁左翼中旗, 22 科尔沁左翼后旗, 23 开鲁县, 24 库伦旗, 25 奈曼旗, 26 扎鲁特旗, 81 霍林郭勒市
  07 呼伦贝尔市: 02 海拉尔区, 03 扎赉诺尔区, 21 阿荣旗, 22 莫力达瓦达斡尔族自治旗, 23 鄂伦春自治旗, 24 鄂温克族自治旗, 25 陈巴尔虎旗, 26 新巴尔虎左旗, 27 新巴尔虎右旗, 81 满洲里市, 82 牙克石市, 83 扎兰屯市, 84 额尔古纳市, 85 根河市
  08 巴彦淖尔市: 02 临河区, 21 五原县, 22 磴口县, 23 乌拉特前旗, 24 乌拉特中旗, 25 乌拉特后旗, 26 杭锦后旗
32 江苏省
  01 南京市: 02 玄武区, 04 秦淮区, 05 建邺区, 06 鼓楼区, 11 浦口区, 13 栖霞区, 14 雨花台区, 15 江宁区, 16 六合区, 17 溧水区, 18 高淳区
  02 无锡市: 05 锡山区, 06 惠山区, 11 滨湖区, 13 梁溪区, 14 新吴区, 81 江阴市, 82 宜兴市
  03 徐州市: 02 鼓楼区, 03 云龙区, 05 贾汪区, 11 泉山区, 12 铜山区, 21 丰县, 22 沛县, 24 睢宁县, 81 新沂市, 82 邳州市
  04 常州市: 02 天宁区, 04 钟楼区, 11 新北区, 12 武进区, 13 金坛区, 81 溧阳市
  05 苏州市: 05 虎丘区, 06 吴中区, 07 相城区, 08 姑苏区, 09 吴江区, 81 常熟市, 82 张家港市, 83 昆山市, 85 太仓市
  06 南通市: 12 通州区, 13 崇川区, 14 海门区, 23 如东县, 81 启东市, 82 如皋市, 85 海安市
  07 连云港市: 03 连云区, 06 海州区, 07 赣榆区, 22 东海县, 23 灌云县, 24 灌南县
  08 淮安市: 03 淮安区, 04 淮阴区, 12 清江浦区, 13 洪泽区, 26 涟水县, 30 盱眙县, 31 金湖县, 32 泽安县
  09 盐城市: 02 亭湖区, 03 盐都区, 04 大丰区, 21 响水县, 22 滨海县, 23 阜宁县, 24 射阳县, 25 建湖县, 81 东台市
  10 扬州市: 02 广陵区, 03 邗江区, 12 江都区, 23 宝应县, 81 仪征市, 84 高邮市
  11 镇江市: 02 京口区, 11 润州区, 12 丹徒区, 81 丹阳市, 82 扬中市, 83 句容市
  12 泰州市: 02 海陵区, 04 姜堰区, 81 兴化市, 82 靖江市, 83 泰兴市
  13 宿迁市: 02 宿城区, 11 宿豫区, 22 沭阳县, 23 泗阳县, 24 泗洪县
`;

/** Below the areas of these codes; anywhere else the names are drawn from a stock. */
const known: Record<string, string> = {
  '320832':
    '001 泽城街道, 101 稻香镇, 102 柳湾镇, 103 清荷镇, 104 石渡镇, 105 双桥镇, 200 白鹭湖乡',
  '320832101':
    '001 稻香社区, 201 新圩村, 202 大塘村, 203 前庄村, 204 周圩村, 205 河口村, 206 东滩村, 207 荷花荡村',
};
const townStock =
  '永丰镇 太平镇 清河镇 石桥镇 大柳镇 东沟镇 新安镇 长兴镇 三河镇 平安镇 红星镇 兴隆镇 白塔镇 龙泉镇 南阳镇 双河镇 高庄镇';
const villageStock =
  '前进村 新建村 胜利村 东风村 和平村 联合村 向阳村 光明村 大杨村 小李庄村 张圩村 王庄村 陈集村 河西村 河东村 北湖村 南岗村 桃园村 柳林村';

interface Area {
  codeType: string;
  codeCode: string;
  codecname: string;
  codeLevel: string;
  upperCode: string;
  listQueryRespDtos?: Area[];
}

/** Codes of every level have 12 digits. */
const area = (level: number, code: string, codecname: string, upper: string): Area => ({
  codeType: `Administration${level}`,
  codeCode: code.padEnd(12, '0'),
  codecname,
  codeLevel: String(level),
  upperCode: upper.padEnd(12, '0'),
});

const entries = (list: string) =>
  list.split(', ').map((entry) => entry.split(' ') as [string, string]);

/** Provinces with their cities and counties. */
function readTree(): Area[] {
  const tree: Area[] = [];
  for (const line of counties.trim().split('\n')) {
    const [place = '', below] = line.trim().split(': ');
    const [digits = '', name = ''] = place.split(' ');
    if (!below) {
      tree.push({ ...area(1, digits, name, ''), listQueryRespDtos: [] });
      continue;
    }
    const province = tree.at(-1)!;
    const code = province.codeCode.slice(0, 2) + digits;
    province.listQueryRespDtos!.push({
      ...area(2, code, name, province.codeCode),
      listQueryRespDtos: entries(below).map(([last, county]) => area(3, code + last, county, code)),
    });
  }
  return tree;
}

const tree = readTree();
const flat = (areas: Area[]): Area[] =>
  areas.flatMap((node) => [node, ...flat(node.listQueryRespDtos ?? [])]);
const upToCounties = flat(tree);

/** What the dictionaries of areas hold. */
export const provinces = tree.map(({ listQueryRespDtos: _, ...province }) => province);
/** Their own dictionary has codes of 6 digits and counts the country as the first level. */
export const divisions = upToCounties.map(({ codeCode, codecname, codeLevel, upperCode }) => ({
  codeType: 'AdminDivisionCode',
  codeCode: codeCode.slice(0, 6),
  codecname,
  codeLevel: String(Number(codeLevel) + 1),
  upperCode: upperCode.slice(0, 6),
}));

/** Some of the stock, the same ones for the same place each time. */
function drawn(stock: string, place: string, firstNumber: number): [string, string][] {
  const names = stock.split(' ');
  const count = 5 + (Number(place) % 4);
  return Array.from({ length: count }, (_, index) => [
    String(firstNumber + index),
    names[(Number(place) * 3 + index) % names.length]!,
  ]);
}

export function townsOrVillages(level: number, upperCode: string): Area[] {
  const place = upperCode.slice(0, level === 4 ? 6 : 9);
  const below = known[place]
    ? entries(known[place])
    : drawn(level === 4 ? townStock : villageStock, place, level === 4 ? 100 : 201);
  return below.map(([last, name]) => area(level, place + last, name, upperCode));
}

/** An area with all that lies above it, the province first; the code goes as far as the area does. */
export const pathTo = (code: string): Area[] =>
  [2, 4, 6, 9, 12]
    .filter((digits) => digits <= code.length)
    .map((digits, index) => {
      const whole = code.slice(0, digits).padEnd(12, '0');
      const upper = code.slice(0, digits - 3).padEnd(12, '0');
      const areas = index < 3 ? upToCounties : townsOrVillages(index + 1, upper);
      return areas.find(({ codeCode }) => codeCode === whole)!;
    });

export const areaEndpoints: Endpoints = {
  'GET /api/v1/insurance/public/getAdministrations': () => ({ listQueryRespDtoList: tree }),

  // The map and the core system use the same codes here.
  'POST /api/v1/insurance/public/checkAdministrative': ({ query: { administrative } }) =>
    administrative ? { rtnMsg: administrative } : refuse('行政区划代码不能为空'),

  'POST /temp/api/v1/insurance/autoMobile/getByCodeTypeAndUpperCode': ({ body }) => {
    const level = Number(body.codeType.replace('Administration', ''));
    if (level === 1) return provinces;
    if (level > 3) return townsOrVillages(level, body.upperCode);
    return upToCounties
      .filter(
        ({ codeType, upperCode }) => codeType === body.codeType && upperCode === body.upperCode,
      )
      .map(({ listQueryRespDtos: _, ...found }) => found);
  },
};
