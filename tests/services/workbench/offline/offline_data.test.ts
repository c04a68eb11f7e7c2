import { expect, test, vi } from 'vitest';
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { isLoading } from '@/controller/event/loading_event';
import { Api } from '@/services/api/api';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { OfflineService } from '@/services/workbench/offline/offline_service';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { answerAt, answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const cache = CacheManager.openOffline();

const loseNetwork = () =>
  answerRequests(() => {
    throw new TypeError('Failed to fetch');
  });

test('the types of photos and identity cards are downloaded once, and then there offline', async () => {
  const { requests } = await useSignedInGateway();
  expect(await OfflineService.cacheInsurancesData(CacheType.offline)).toBe(false);
  expect(requests).toHaveLength(0);

  const download = OfflineService.cacheInsurancesData(CacheType.offline_refresh);
  expect(isLoading()).toBe(true);
  expect(await download).toBe(true);
  loseNetwork();
  expect(await OfflineService.cacheInsurancesData(CacheType.offline)).toBe(true);
  expect(isLoading()).toBe(false);
});

test('the products of every class are there offline, under the keys of their queries', async () => {
  const { requests } = await useSignedInGateway();
  expect(await OfflineService.cacheRiskInfo()).toBe(true);
  const queries = requests.map(({ url }) => url.split('?')[1]);
  expect(queries.filter((query) => !query?.startsWith('riskcode='))).toEqual([
    undefined,
    'classCode=31',
    'classCode=32',
    'classCode=33',
    'classCode=34',
  ]);
  expect(await cache.get('ISCACHEDRISK')).toBe('1');

  loseNetwork();
  const base = `${location.origin}/temp/api/v1/insurance/agriculture`;
  const risks = await cache.getWithTime<string>(
    `${base}/prpdrisk/getRiskByTemplateCodeValidclasscode=32templatecode=null`,
    60_000,
  );
  expect(JSON.parse(risks!)).toMatchObject([
    { riskcode: '3201', riskcname: '能繁母猪养殖保险', templatecode: 'T02' },
    { riskcode: '3202' },
    { riskcode: '3203' },
  ]);
  const coverages = await cache.get<string>(
    `${base}/queryProductKindListByRiskCoderiskCode=3202proposalflag=1`,
  );
  expect(JSON.parse(coverages!).productKindBaseDtos).toMatchObject([
    { kindcname: '育肥猪养殖保险', calculateflag: '1' },
    { kindcname: '育肥猪疫病扑杀附加险', calculateflag: '2' },
  ]);
  for (const [codeType, name] of [
    ['BusinessType', '中央政策性'],
    ['InsuredMethod', '个人'],
  ] as const) {
    const list = await DataDictionaryService.getDataDictionary(codeType, '3202', {
      type: CacheType.offline,
    });
    expect(list?.[0]?.codecname).toBe(name);
  }
  const detail = await InsuranceListService.getRiskDetail('3302', CacheType.offline);
  expect(detail).toMatchObject({ riskcname: '商品林综合保险', businesstypeagr: '03' });
});

const classes = {
  result: [
    { codeCode: '31', codecname: '种植险' },
    { codeCode: '32', codecname: '养殖险' },
  ],
};

/** The gateway lists two classes; `second` is what it says of the last one. */
const answerWith = (second: () => Response) =>
  answerRequests(({ url }) => {
    if (url.endsWith('=31')) return Response.json({ riskInformationMap: {} });
    return url.endsWith('=32') ? second() : Response.json(classes);
  });

const refuse = () =>
  Response.json({ rtnCode: '9999', rtnMsg: '未查询到数据', riskInformationMap: {} });

test.each([() => new Response(), () => Response.json({ rtnCode: '0000' }), refuse])(
  'a class without products is left out',
  async (answer) => {
    answerWith(answer);
    expect(await OfflineService.cacheRiskInfo()).toBe(true);
    const key = `${location.origin}/temp/api/v1/insurance/agriculture/prpdrisk/getRiskByTemplateCodeValidclasscode=`;
    expect(await cache.getWithTime(`${key}31templatecode=null`, 60_000)).toBe('[]');
    expect(await cache.get(`${key}32templatecode=null`)).toBeNull();
  },
);

test('products whose details the gateway can’t give are there nevertheless', async () => {
  answerWith(() => Response.json({ riskInformationMap: { 3201: { riskResBaseDto: {} } } }));
  answerAt(Api.RISK_DETAIL_NEW, () => new Response('', { status: 500 }));
  expect(await OfflineService.cacheRiskInfo()).toBe(true);
});

test.each([
  { failure: 'no network', answer: loseNetwork, messages: ['网络错误，请稍候再试(ERROR)'] },
  {
    failure: 'no classes',
    answer: () => answerRequests(() => Response.json({})),
    messages: ['险种数据下载失败，请重试'],
  },
  {
    failure: 'refusals instead of products',
    answer: () =>
      answerRequests(({ url }) => (url.includes('=') ? refuse() : Response.json(classes))),
    messages: [
      '种植险未下载：未查询到数据',
      '养殖险未下载：未查询到数据',
      '险种数据下载失败，请重试',
    ],
  },
])('a download of products that ends with $failure is none', async ({ answer, messages }) => {
  const toasts = recordToasts();
  answer();
  expect(await OfflineService.cacheRiskInfo()).toBe(false);
  await vi.waitFor(() => expect(toasts).toEqual(messages));
  expect(await cache.get('ISCACHEDRISK')).toBeNull();
  expect(isLoading()).toBe(false);
});

test('a failed download of photo types is told once, and leaves no loading overlay', async () => {
  const toasts = recordToasts();
  const download = () => OfflineService.cacheInsurancesData(CacheType.offline_refresh);
  loseNetwork();
  expect(await download()).toBe(false);
  answerRequests(() => Response.json({ rtnCode: '9999' }));
  expect(await download()).toBe(false);
  expect(await OfflineService.cacheInsurancesData(CacheType.offline)).toBe(false);
  const messages = ['网络错误，请稍候再试(ERROR)', '影像资料数据下载失败，请重试'];
  await vi.waitFor(() => expect(toasts).toEqual(messages));
  expect(isLoading()).toBe(false);
});
