import { expect, test, vi } from 'vitest';
import { CacheType } from '@/controller/cache/cache_manager';
import { AreaList, QueryAreaReq, QueryAreaResp } from '@/model/common/query_area_resp';
import { QueryAreaService } from '@/services/common/query_area_service';
import { answerRequests, useSignedInGateway } from '../../support/gateway';
import { recordToasts } from '../../support/toasts';

const ask = (codeType: string, upperCode: string, type?: CacheType) =>
  QueryAreaService.queryAreaInfo(QueryAreaReq.with({ codeType, upperCode }), {
    type,
  });

test('areas lead from the province to the village, and each is looked up once', async () => {
  const { requests } = await useSignedInGateway();
  const path = ['江苏省', '淮安市', '泽安县', '稻香镇', '新圩村'];
  let upperCode = '';
  for (const [index, name] of path.entries()) {
    const answer = await ask(`Administration${index + 1}`, upperCode);
    const area = answer?.areaList?.find(({ codecname }) => codecname === name);
    expect(area).toMatchObject({ codeLevel: String(index + 1), listQueryRespDtos: [] });
    upperCode = area!.codeCode!;
  }
  expect(upperCode).toBe('320832101201');
  expect(requests).toHaveLength(5);

  const [towns, again] = await Promise.all([
    ask('Administration4', '320803000000'),
    ask('Administration4', '320803000000'),
  ]);
  expect(towns!.areaList!.length).toBeGreaterThan(4);
  expect(again).toEqual(towns);
  vi.useFakeTimers({ now: Date.now() + 7 * 24 * 3_600_000, toFake: ['Date'] });
  expect(await ask('Administration4', '320803000000', CacheType.offline)).toEqual(towns);
  vi.useRealTimers();
  expect(requests).toHaveLength(6);
});

test('offline, an area that was never looked up is missing, and the user is told', async () => {
  const toasts = recordToasts();
  expect(await ask('Administration4', '320832000000', CacheType.offline)).toBeNull();
  await vi.waitFor(() =>
    expect(toasts).toEqual(['该区域离线数据检查失败，请先在联网环境下载相应离线数据']),
  );
});

test('an empty answer is kept, a refusal is told and not kept', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '系统繁忙' }));
  expect(await ask('Administration5', '1')).toBeNull();
  await vi.waitFor(() => expect(toasts).toEqual(['系统繁忙']));
  answerRequests(() => Response.json([]));
  expect((await ask('Administration5', '1'))?.areaList).toEqual([]);
  answerRequests(() => Response.json([{ codeCode: '2' }]));
  expect((await ask('Administration5', '1'))?.areaList).toEqual([]);
});

test('an area is read tolerantly, with what lies below it', () => {
  const area = { codeCode: 320832, codeLevel: 4, validdate: null, listQueryRespDtos: [{}] };
  const answer = QueryAreaResp.fromJson([area]);
  expect(answer.areaList?.[0]).toMatchObject({ codeCode: '320832', codeLevel: '4', validdate: '' });
  expect(answer.areaList?.[0]?.listQueryRespDtos?.[0]).toBeInstanceOf(AreaList);
  expect(Object.keys(answer.areaList![0]!.toJson())[0]).toBe('listQueryRespDtos');
  expect(new QueryAreaResp().toJson()).toEqual({});
});
