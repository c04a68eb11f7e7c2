import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { isLoading } from '@/controller/event/loading_event';
import { RiskDetailRsp, TemplateCodeReqDto } from '@/model/workbench/policyTasks/risk';
import { InsuranceListService } from '@/services/workbench/policyTasks/insurance_list_service';
import { answerRequests, loseNetwork, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const minute = 60_000;
const hour = 60 * minute;
const day = 24 * hour;
const base = location.origin;

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10), toFake: ['Date'] });
});

const later = (ms: number) => vi.setSystemTime(Date.now() + ms);

async function risksOf(classcode: string, type?: CacheType) {
  const request = TemplateCodeReqDto.with({ classcode });
  const risks = await InsuranceListService.getRisk(request, { showLoading: true, type });
  return risks?.map(({ riskcname }) => riskcname);
}

/** The gateway has one risk of this name. */
function sell(riskcname: string) {
  const requests: { text: Promise<string>; covered: boolean }[] = [];
  answerRequests((request) => {
    requests.push({ text: request.text(), covered: isLoading() });
    return Response.json({ riskResBaseDtos: [{ riskcname, maxinsurancesection: '366' }] });
  });
  return requests;
}

test('the risks of a class come from the phone, and are renewed behind it once an hour', async () => {
  const first = sell('水稻');
  expect(await risksOf('31')).toEqual(['水稻']);
  expect(await first[0]?.text).toBe('{"classcode":"31","templatecode":null}');
  expect(first[0]?.covered).toBe(true);
  const key = `${base}/temp/api/v1/insurance/agriculture/prpdrisk/getRiskByTemplateCodeValidclasscode=31templatecode=null`;
  expect(await CacheManager.openOffline().get(key)).toEqual({
    time: '2026-05-17 10:00:00',
    data: '[{"riskcname":"水稻","maxinsurancesection":"366"}]',
  });

  later(59 * minute);
  const second = sell('小麦');
  expect(await risksOf('31')).toEqual(['水稻']);
  expect(second).toHaveLength(0);
  later(2 * minute);
  expect(await risksOf('31')).toEqual(['水稻']);
  await vi.waitFor(async () => expect(await risksOf('31')).toEqual(['小麦']));
  expect(second).toMatchObject([{ covered: false }]);

  later(day);
  sell('玉米');
  expect(await risksOf('31')).toEqual(['玉米']);
  sell('大豆');
  expect(await risksOf('31', CacheType.offline_refresh)).toEqual(['大豆']);
});

test('nobody waits for the gateway where the phone has the risks', async () => {
  sell('水稻');
  await risksOf('33');
  later(2 * hour);
  answerRequests(() => new Promise(() => {}));
  expect(await risksOf('33')).toEqual(['水稻']);
});

test('without a network the risks on the phone do, whatever their age', async () => {
  const toasts = recordToasts();
  expect(await risksOf('32', CacheType.offline)).toEqual([]);
  sell('水稻');
  await risksOf('31');
  loseNetwork();
  later(2 * hour);
  expect(await risksOf('31')).toEqual(['水稻']);
  later(400 * day);
  expect(await risksOf('31', CacheType.offline)).toEqual(['水稻']);
  expect(toasts).toEqual([]);
  await expect(risksOf('31')).rejects.toThrow();
});

test('where the gateway has no list, there is none and nothing is kept', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '0000' }));
  expect(await risksOf('31')).toBeUndefined();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '险类已停售' }));
  expect(await risksOf('31')).toBeUndefined();
  answerRequests(() => new Response());
  expect(await risksOf('31')).toBeUndefined();
  await vi.waitFor(() => expect(toasts).toEqual(['险类已停售', '服务异常!']));
  expect(await risksOf('31', CacheType.offline)).toEqual([]);
});

test('what is laid down for a risk is asked for once in half an hour, and stays there offline', async () => {
  const { requests } = await useSignedInGateway();
  const detail = await InsuranceListService.getRiskDetail('3302');
  expect(detail).toMatchObject({
    newCodeCode: '05',
    riskcname: '商品林综合保险',
    maxinsurancesection: 366,
    businesstypeagr: '03',
    awardfill: null,
  });
  later(29 * minute);
  expect(await InsuranceListService.getRiskDetail('3302')).toEqual(detail);
  expect(requests.map(({ url }) => url)).toEqual([
    `${base}/api/v1/agriculture/product/auth/prpdrisk/queryRiskInfo?riskcode=3302`,
  ]);
  later(2 * minute);
  await InsuranceListService.getRiskDetail('3302');
  expect(requests).toHaveLength(2);

  later(200 * day);
  expect(await InsuranceListService.getRiskDetail('3302', CacheType.offline)).toEqual(detail);
  expect(requests).toHaveLength(2);
});

test('a risk without a code or an answer gives an empty record', async () => {
  const toasts = recordToasts();
  const empty = new RiskDetailRsp();
  expect(await InsuranceListService.getRiskDetail('')).toEqual(empty);
  answerRequests(() => new Response());
  const { offline_refresh } = CacheType;
  expect(await InsuranceListService.getRiskDetail('3101', offline_refresh)).toEqual(empty);
  expect(toasts).toEqual([]);
  expect(await InsuranceListService.getRiskDetail('3101')).toEqual(empty);
  await vi.waitFor(() => expect(toasts).toEqual(['服务异常!']));
  expect(await InsuranceListService.getRiskDetail('3101', CacheType.offline)).toBeNull();
});
