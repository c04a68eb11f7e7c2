/*
 * Exercises QueryProductService against the simulated gateway, with a clock that the tests move by
 * hand. The number of requests shows whether an answer came from a cache, and the toasts show what
 * the user is told when a result stays empty. Coverages are reused for five minutes and can also
 * be read from the offline store, where age does not matter; switches are kept for half an hour.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { CacheManager, CacheType } from '@/controller/cache/cache_manager';
import { QueryProductKindByRiskCodeReq } from '@/model/workbench/policyTasks/query_product_kind';
import { QueryShortRateReq } from '@/model/workbench/policyTasks/query_short_rate';
import { QuerySubsityReq, Subsity } from '@/model/workbench/policyTasks/subsity';
import { QueryProductService } from '@/services/workbench/policyTasks/query_product_service';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const minute = 60_000;

beforeEach(() => {
  // Only Date is faked. Timers keep running, so vi.waitFor can poll, while the age of a cached
  // entry is set through later.
  vi.useFakeTimers({ now: new Date(2026, 4, 17, 10), toFake: ['Date'] });
});

const later = (ms: number) => vi.setSystemTime(Date.now() + ms);

const coveragesOf = (riskcode: string, proposalflag: string | null = '1', type?: CacheType) =>
  QueryProductService.queryProductKindByRiskCode(
    QueryProductKindByRiskCodeReq.with({ riskcode, proposalflag }),
    { type },
  );

/**
 * The key is the address followed by the name=value pairs without separators. A null flag is
 * written out as null, so proposals and claims have keys of their own. kindflag, sent as null in
 * the body, is not part of it.
 */
const coverageKey = `${location.origin}/temp/api/v1/insurance/agriculture/queryProductKindListByRiskCoderiskCode=3102proposalflag=`;

test('the coverages of a risk are asked for once in five minutes, apart for proposals and claims', async () => {
  const { requests } = await useSignedInGateway();
  const coverages = await coveragesOf('3102');
  expect(coverages).toMatchObject([
    { kindcname: '小麦完全成本保险', itemcname: '小麦', rate: '3.5', coverage: '950' },
    { kindcname: '小麦赤霉病附加险', calculateflag: '2' },
  ]);
  later(4 * minute);
  expect(await coveragesOf('3102')).toEqual(coverages);
  expect(requests).toHaveLength(1);
  await coveragesOf('3102', null);
  expect(await requests[1]?.text()).toBe('{"kindflag":null,"proposalflag":null,"riskcode":"3102"}');
  expect(await CacheManager.openOffline().get(`${coverageKey}null`)).toHaveProperty('time');
  // 4 + 2 = 6 minutes have passed since the first answer, more than the limit of five, so a third
  // request goes out.
  later(2 * minute);
  await coveragesOf('3102');
  expect(requests).toHaveLength(3);

  later(365 * 24 * 60 * minute);
  // Offline reading ignores age: a year later the copy is still served and the request count stays
  // at three.
  expect(await coveragesOf('3102', '1', CacheType.offline)).toEqual(coverages);
  const downloaded = JSON.stringify({ productKindBaseDtos: [{ kindcode: '1', rate: 0.35 }] });
  // A downloaded entry is a JSON string, and the reader has to cope with its looser types: the
  // number 0.35 becomes '0.35' and a missing coverage becomes ''.
  await CacheManager.openOffline().save(`${coverageKey}1`, downloaded);
  expect(await coveragesOf('3102', '1', CacheType.offline)).toMatchObject([
    { kindcode: '1', rate: '0.35', coverage: '' },
  ]);
  // For a risk that was not stored, offline reading gives an empty list and does not fall back to
  // the gateway.
  expect(await coveragesOf('3101', '1', CacheType.offline)).toEqual([]);
  expect(requests).toHaveLength(3);
});

test('a risk without coverages is told once it is asked for, and not kept', async () => {
  const toasts = recordToasts();
  const { requests } = await useSignedInGateway();
  // Refreshing the offline store asks the gateway but stays silent about an empty list.
  expect(await coveragesOf('9999', '1', CacheType.offline_refresh)).toEqual([]);
  expect(toasts).toEqual([]);
  // Both calls send a request, as an empty list is not kept: one refresh plus these two makes
  // three.
  for (const _ of [1, 2]) expect(await coveragesOf('9999')).toEqual([]);
  await vi.waitFor(() => expect(toasts).toContain('该险种没有查到相应的条款信息请确认!'));
  expect(requests).toHaveLength(3);
});

const shortRate = (startDate: string, endDate: string) =>
  QueryProductService.queryShortRate(QueryShortRateReq.with({ startDate, endDate }));

test('a shorter period costs less, and no answer is no rate', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  // 18 May to 17 May is the full year at 100, and one day less already drops to 95. An end before
  // the start yields null and a message, not a rate of 0.
  expect(await shortRate('2026-05-18', '2027-05-17')).toMatchObject({ shortRate: 100 });
  expect(await shortRate('2026-05-18', '2027-05-16')).toMatchObject({ shortRate: 95 });
  expect(await shortRate('2026-05-18', '2026-08-17')).toMatchObject({ shortRate: 30 });
  expect(await shortRate('2026-05-18', '2026-05-17')).toBeNull();
  await vi.waitFor(() => expect(toasts).toEqual(['服务异常,异常信息：保险止期不能早于保险起期']));
});

const subsidiesOf = (riskCode: string) =>
  QueryProductService.querysubsity(QuerySubsityReq.with({ comCode: '32083200', riskCode }));

test('subsidies are shares or fixed amounts; what comes in place of a list is told, and counts as none', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const shares = await subsidiesOf('3102');
  expect(shares?.map(({ allowanceproportion }) => allowanceproportion)).toEqual([35, 25, 20]);
  expect(await subsidiesOf('3104')).toMatchObject([
    { allowancemode: '01', allowanceproportion: 40, allowancetypename: '省级财政补贴' },
    { allowancemode: '02', allowanceproportion: 100, allowancemodename: '定额补贴' },
  ]);
  expect(Subsity.fromJson({ allowanceproportion: '12.5', id: 7 })).toMatchObject({
    allowanceproportion: 12.5,
    id: '7',
  });
  expect(await subsidiesOf('3401')).toEqual([]);
  // splice(0) empties the recorded toasts while comparing them, so the next check sees only newer
  // ones.
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['该险种没有补贴！']));
  expect(await subsidiesOf('9999')).toEqual([]);
  await vi.waitFor(() => expect(toasts).toEqual(['机构或险种不存在']));
  answerRequests(() => Response.json(null));
  expect(await subsidiesOf('3102')).toEqual([]);
  await vi.waitFor(() => expect(toasts).toContain('服务异常!'));
});

test('a switch is on only when the gateway says "1", and its state is kept for half an hour', async () => {
  const { requests } = await useSignedInGateway();
  const isOn = (codetype: string) => QueryProductService.queryPrpdCode({ codetype, codecode: '1' });
  expect(await isOn('SaleSupport')).toBe(true);
  expect(await isOn('PerformanceEnter')).toBe(false);
  // Off is kept as well as on: both switches are answered from the cache and the count stays at
  // two.
  later(29 * minute);
  expect([await isOn('SaleSupport'), await isOn('PerformanceEnter')]).toEqual([true, false]);
  expect(requests).toHaveLength(2);
  const key = '{codetype: SaleSupport, codecode: 1}';
  expect(await CacheManager.openCache().get(key)).toHaveProperty('data');
  // 29 + 2 = 31 minutes, so the switch is asked for again. The number 1 is not the string '1', and
  // the switch counts as off.
  later(2 * minute);
  answerRequests(() => Response.json({ validstatus: 1 }));
  expect(await isOn('SaleSupport')).toBe(false);
});

test('agents with their agreements, salesmen and the risk of a customer', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const [agent] = await QueryProductService.getAgentByComCodeAndAgent('1', '32083200', '3101');
  expect(agent).toMatchObject({ name: '江苏禾兴保险代理有限公司' });
  const agreements = await QueryProductService.queryAgreement(agent!.code!);
  expect(agreements).toHaveLength(2);
  expect(agreements[0]).toMatchObject({ agentCode: agent!.code, startDate: '2025-05-17' });
  const salesmen = await QueryProductService.findPrpDUser('32083200');
  expect(salesmen.map(({ name }) => name)).toEqual(['李华', '周平', '王芳', '陈杰']);
  expect(await QueryProductService.queryRiskLevelByInsuredCode('K7')).toMatchObject({
    risklevel: '4',
    evaluationbase: '1',
  });
  expect(toasts).toEqual([]);

  expect(await QueryProductService.queryAgreement('X')).toEqual([]);
  await vi.waitFor(() => expect(toasts.splice(0)).toEqual(['代理人不存在']));
  answerRequests(() => Response.json({ rtnCode: '9999' }));
  expect(await QueryProductService.findPrpDUser('32083200')).toEqual([]);
  await vi.waitFor(() => expect(toasts).toEqual(['服务异常!']));
});
