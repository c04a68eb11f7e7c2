import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { Api } from '@/services/api/api';
import type { InsureArea } from '@/widgets/area/insure_area_state';
import { CommonWidget } from '@/widgets/base/common_widget';
import { answerRequests, useSignedInGateway } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';
import { expectSheet, startAnew, tap } from './sheet';

beforeEach(startAnew);

/** Codes and names from the province down, each as "320000 江苏省". */
function open(levels: string[] = [], type?: CacheType) {
  const callback = vi.fn<(area: InsureArea) => void>();
  const [province, city, county, town, village] = Array.from({ length: 5 }, (_, level) => {
    const [code = '', name = ''] = levels[level]?.split(' ') ?? [];
    return [code, name] as const;
  });
  CommonWidget.showInsureAreaDialogNew(
    callback,
    ...city,
    ...county,
    ...province,
    ...town,
    ...village,
    { type },
  );
  return callback;
}

test('leads down to the town, and says what is missing on the way', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const callback = open();
  await expectSheet('[请选择]    ', '江苏省 内蒙古自治区 北京市');
  await tap('确定', '市', '北京市');
  await expectSheet('北京市 [请选择]   ', '北京市');
  await tap('确定');
  await page.getByRole('list', { name: '市' }).getByRole('button').click();
  await expectSheet('北京市 北京市 [请选择]  ', '东城区 西城区');
  await tap('确定', '通州区');
  await expectSheet('北京市 北京市 通州区 [请选择] ', '平安镇');
  await tap('确定', '村', '平安镇');
  await expectSheet('北京市 北京市 通州区 平安镇 [请选择]', '新建村');
  await tap('确定');
  expect(toasts).toEqual([
    '省级不能为空！',
    '请选择省',
    '市级不能为空！',
    '区/县级不能为空！',
    '乡/镇级不能为空！',
    '请选择村',
  ]);
  expect(callback.mock.calls).toEqual([
    [
      {
        insureAreaNew: '北京市通州区平安镇',
        provinceCodeNew: '110000000000',
        provinceNameNew: '北京市',
        cityCodeNew: '110100000000',
        cityNameNew: '北京市',
        countryCodeNew: '110112000000',
        countryNameNew: '通州区',
        townCodeNew: '110112100000',
        townNameNew: '平安镇',
        villageCodeNew: '',
        villageNameNew: '',
      },
    ],
  ]);
});

const county = ['320000 江苏省', '320800 淮安市', '320832 泽安县'];
const village = [...county, '320832101000 稻香镇', '320832101201 新圩村'];

test.each<[string, string[], string, string]>([
  ['a province', ['320000 江苏省', '', '320832 泽安县'], '[请选择]  泽安县  ', '[江苏省]'],
  ['a city', county.slice(0, 2), '江苏省 [淮安市]   ', '南京市 无锡市'],
  ['a county', county, '江苏省 淮安市 [泽安县]  ', '淮安区 淮阴区'],
  ['a village', village, '江苏省 淮安市 泽安县 稻香镇 [新圩村]', '稻香社区 [新圩村]'],
  [
    'codes without names',
    village.map((level) => level.split(' ')[0]),
    '江苏省 淮安市 泽安县 稻香镇 [新圩村]',
    '稻香社区 [新圩村]',
  ],
  ['a district as city', ['110000', '110112'], '北京市 [通州区]   ', '北京市'],
])('opens at %s', async (_, start, levels, areas) => {
  await useSignedInGateway();
  open(start);
  await expectSheet(levels, areas);
});

test('a province alone is no answer, codes without names come back whole', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const refused = open(['320000 江苏省', '', '320832 泽安县']);
  await tap('确定');
  expect(toasts).toEqual(['市级不能为空！']);
  await tap('取消');
  expect(refused).not.toHaveBeenCalled();

  const callback = open(['320000', '320800', '320832 泽安县', '320832101000 稻香镇']);
  await expectSheet('江苏省 淮安市 泽安县 [稻香镇] ', '泽城街道 [稻香镇]');
  await tap('确定');
  expect(callback.mock.calls[0][0]).toMatchObject({
    insureAreaNew: '江苏省淮安市泽安县稻香镇',
    provinceCodeNew: '320000000000',
    cityCodeNew: '320800000000',
  });
});

test('a city without counties is enough, and areas listed twice do no harm', async () => {
  const twice = { codeCode: '460000000000', codecname: '海南省' };
  const listQueryRespDtoList = [
    twice,
    twice,
    {
      codeCode: '440000000000',
      codecname: '广东省',
      listQueryRespDtos: [{ codeCode: '441900000000', codecname: '东莞市' }],
    },
  ];
  answerRequests(() => Response.json({ rtnCode: '0000', listQueryRespDtoList }));
  const callback = open();
  await tap('广东省', '东莞市');
  await expectSheet('广东省 [东莞市]   ', '');
  await tap('确定');
  expect(callback.mock.calls[0][0].insureAreaNew).toBe('广东省东莞市');
});

test('offline, what was never loaded is not asked for, and what is known can be confirmed', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  const callback = open(village.slice(0, 4), CacheType.offline);
  await expect.element(page.getByRole('button', { name: '加载失败，点击重试' })).toBeVisible();
  await tap('省 江苏省');
  await expectSheet('[江苏省] 淮安市 泽安县 稻香镇 ', '');
  await tap('确定');
  expect(callback.mock.calls[0][0].insureAreaNew).toBe('江苏省淮安市泽安县稻香镇');
  expect(toasts).toEqual(['该区域离线数据检查失败，请先在联网环境下载相应离线数据']);
  expect(requests).toEqual([]);
});

test.each<[string, number, CacheType, string, number]>([
  ['of this week is used', 6, CacheType.online, '旧省', 0],
  ['of last week is used and renewed', 8, CacheType.online, '旧省', 1],
  ['of last week is all there is offline', 8, CacheType.offline, '旧省', 0],
  ['of years ago is replaced', 1001, CacheType.online, '江苏省', 1],
])("the user's copy of the area tree %s", async (_, days, type, province, renewals) => {
  const { requests } = await useSignedInGateway();
  const key = `${Api.GET_ADMINISTRATIONS}comLevel=3userCode=lihua`;
  const copy = JSON.stringify([{ codeCode: '990000000000', codecname: '旧省' }]);
  vi.useFakeTimers({ now: Date.now() - days * 24 * 3_600_000, toFake: ['Date'] });
  await CacheManager.openCache().saveWithTime(key, copy);
  vi.useRealTimers();

  open([], type);
  await expectSheet('[请选择]    ', province);
  expect(requests.map(({ url }) => new URL(url).search)).toEqual(
    Array(renewals).fill('?comLevel=3'),
  );
  const stored = () => CacheManager.openCache().getWithTime<string>(key, 24 * 3_600_000);
  if (renewals) await expect.poll(stored).toContain('江苏省');
});

test('a refused area tree is told and not kept', async () => {
  const toasts = recordToasts();
  const listQueryRespDtoList = [{ codeCode: '320000000000', codecname: '江苏省' }];
  answerRequests(() => Response.json({ rtnCode: '9999', listQueryRespDtoList }));
  open();
  const retry = page.getByRole('button', { name: '加载失败，点击重试' });
  await expect.element(retry).toBeVisible();
  expect(toasts).toEqual(['服务异常!']);
  await useSignedInGateway();
  await retry.click();
  await expectSheet('[请选择]    ', '江苏省 内蒙古自治区');
});
