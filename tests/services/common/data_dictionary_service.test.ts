import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { isLoading } from '@/controller/event/loading_event';
import { QueryDictionaryReq, type Result } from '@/model/common/query_dictionary_resp';
import { DataDictionaryService } from '@/services/common/data_dictionary_service';
import { answerRequests, loseNetwork, useSignedInGateway } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';

const { online, offline, offline_refresh } = CacheType;
const minute = 60_000;
const day = 24 * 60 * minute;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10), toFake: ['Date'] });
});

const later = (ms: number) => vi.setSystemTime(Date.now() + ms);
const names = (items: Result[] | null) => items?.map(({ codecname }) => codecname);

/** The gateway answers with one entry of this name. */
function answerWith(codecname: string, rtnCode = '0000'): Request[] {
  const requests: Request[] = [];
  answerRequests((request) => {
    requests.push(request.clone());
    return Response.json({ rtnCode, result: [{ codeCode: '1', codecname }] });
  });
  return requests;
}

const askForRisk = (type?: CacheType) =>
  DataDictionaryService.getDataDictionary('BusinessType', '3101', { type });

const askByRequest = (type?: CacheType) => {
  const request = QueryDictionaryReq.with({ codeType: 'IdentifyType' });
  return DataDictionaryService.getDataDictionaryByCodetype(request, { type });
};

const riskKey = `${location.origin}/temp/api/v1/public/dictionary/queryByCodeTypeAndCodeCodeAndRiskCoderiskCode=3101codeType=BusinessType`;
const requestKey = `${location.origin}/temp/api/v1/insurance/public/getCodeTypecodeType={codeCode: null, codeLevel: null, codeType: IdentifyType, upperCode: null}`;
const severalKey = `${location.origin}/temp/api/v1/insurance/public/getByMoreCodeTypecodeType=[MaterialType, ImageType]`;

test.each([
  { list: 'for a risk', ask: askForRisk, key: riskKey, life: 30 * minute, missing: null },
  { list: 'by a request', ask: askByRequest, key: requestKey, life: day, missing: [] },
])(
  'a list $list is asked for once while its copy is young, and serves offline at any age',
  async ({ ask, key, life, missing }) => {
    const { requests } = await useSignedInGateway();
    expect(await ask(offline)).toEqual(missing);
    expect(requests).toHaveLength(0);
    const [first, second] = await Promise.all([ask(), ask()]);
    expect(first!.length).toBeGreaterThan(2);
    expect(second).toEqual(first);
    later(life - 1000);
    expect(await ask(online)).toEqual(first);
    expect(requests).toHaveLength(1);
    expect(await CacheManager.openOffline().get(key)).toHaveProperty('data');

    later(2000);
    const toasts = recordToasts();
    loseNetwork();
    expect(await ask()).toEqual(first);
    answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '系统繁忙' }));
    expect(await ask()).toEqual(first);
    expect(toasts).toEqual([]);
    const newer = answerWith('新');
    expect(names(await ask())).toEqual(['新']);
    expect(newer).toHaveLength(1);
    later(3000 * day);
    expect(names(await ask(offline))).toEqual(['新']);
  },
);

test('a failed request without a copy fails the query, and the user is told', async () => {
  const toasts = recordToasts();
  loseNetwork();
  for (const ask of [askForRisk, askByRequest]) await expect(ask()).rejects.toThrow();
  await vi.waitFor(() => expect(toasts).toHaveLength(2));
});

test('what a download for offline work asks for, and what it keeps', async () => {
  answerWith('旧');
  await askByRequest();
  await askForRisk(offline_refresh);
  expect(await CacheManager.openOffline().get(riskKey)).toMatch('旧');

  answerWith('新');
  expect(names(await askByRequest(offline_refresh))).toEqual(['新']);
  expect(names(await askByRequest(offline))).toEqual(['新']);
  // The risk download has just stored it; it is not fetched again.
  expect(names(await askForRisk(offline_refresh))).toEqual(['旧']);
  // An entry without a time is too old for everyday work.
  expect(names(await askForRisk())).toEqual(['新']);

  loseNetwork();
  await expect(askByRequest(offline_refresh)).rejects.toThrow();
});

test('a refused list for a risk is shown but not kept, and an empty list is never kept', async () => {
  answerWith('甲', '9999');
  expect(names(await askForRisk())).toEqual(['甲']);
  expect(await askForRisk(offline)).toBeNull();
  answerRequests(() => Response.json({ rtnCode: '0000' }));
  expect(await askForRisk()).toEqual([]);
  expect(await askByRequest()).toEqual([]);
  expect(await CacheManager.openOffline().get(requestKey)).toBeNull();
});

async function askForSeveral(type?: CacheType, showLoading = true) {
  const { queryByMoreCodeType } = DataDictionaryService;
  return names(await queryByMoreCodeType(['MaterialType', 'ImageType'], showLoading, { type }));
}

test('several lists come from the device at once and are renewed behind it', async () => {
  expect(await askForSeveral(offline)).toEqual([]);
  const requests = answerWith('旧');
  expect(await askForSeveral()).toEqual(['旧']);
  expect(await requests[0]?.json()).toEqual([
    { codeType: 'MaterialType' },
    { codeType: 'ImageType' },
  ]);
  expect(await CacheManager.openOffline().get(severalKey)).toMatchObject({
    data: '[{"codeCode":"1","codecname":"旧"}]',
  });

  later(4 * minute);
  const early = answerWith('新');
  expect(await askForSeveral()).toEqual(['旧']);
  expect(early).toHaveLength(0);

  later(2 * minute);
  let covered = false;
  answerRequests(() => {
    covered = isLoading();
    return Response.json({ rtnCode: '0000', result: [{ codeCode: '1', codecname: '新' }] });
  });
  expect(await askForSeveral()).toEqual(['旧']);
  await vi.waitFor(async () => expect(await askForSeveral(offline)).toEqual(['新']));
  expect(covered).toBe(false);
});

test('without a network several lists still come from the device; a download says it failed', async () => {
  const toasts = recordToasts();
  answerWith('旧');
  await askForSeveral();
  later(900 * day);
  loseNetwork();
  expect(await askForSeveral()).toEqual(['旧']);
  expect(toasts).toEqual([]);
  await expect(askForSeveral(offline_refresh)).rejects.toThrow();
  later(200 * day);
  await expect(askForSeveral()).rejects.toThrow();
});
