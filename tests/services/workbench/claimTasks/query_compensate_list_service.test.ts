import { expect, test } from 'vitest';
import {
  AppQueryByBusinessnoReq,
  AppQueryByClaimnoReq,
  AppQueryByPolicynoReq,
  AppQueryByRegistnoReq,
} from '@/model/workbench/claimTasks/app_query_req';
import { CompensateListQueryReq } from '@/model/workbench/claimTasks/compensate_list_query';
import { QueryCompensateListService as Service } from '@/services/workbench/claimTasks/query_compensate_list_service';
import { answerRequests } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const policy = AppQueryByPolicynoReq.with({ policyno: '2' });
const report = AppQueryByRegistnoReq.with({ registno: '4' });
const business = AppQueryByBusinessnoReq.with({ businessNo: '6' });

test('amounts and areas keep their fractions, also those that come as text', async () => {
  answerRequests(() =>
    Response.json({
      sumthispaid: 1234.56,
      disasterarea: '12.5',
      deathquantity: 3,
      sumdutypaid: '88.8',
      sumnodutyfee: '无',
      paidFeeToAppDtoList: [{ chargeamount: 200.5 }],
      prpcinsuredSummaryDtoList: [],
    }),
  );
  expect(await Service.queryCompensateSummaryInfo(report)).toMatchObject({
    sumthispaid: 1234.56,
    disasterarea: 12.5,
    deathquantity: 3,
    prpcinsuredSummaryDtoList: [],
  });
  expect(await Service.queryCompensateSumpayInfo(report)).toMatchObject({
    sumdutypaid: 88.8,
    sumnodutyfee: 0,
  });
  const { paidFeeToAppDtoList: fees } = await Service.queryCompensateFeeInfo(report);
  expect(fees?.[0]?.chargeamount).toBe(200.5);
});

test('a refusal is read like any reply, and told where a list is looked for', async () => {
  const toasts = recordToasts();
  answerRequests(() => Response.json({ rtnCode: '9999', rtnMsg: '无数据' }));
  expect(await Service.queryCompensateList(new CompensateListQueryReq())).toBeNull();
  expect(toasts.splice(0)).toEqual(['无数据']);
  expect((await Service.queryCompensateBasicInfo(policy)).residualinsurance).toBeNull();
  expect((await Service.queryCompensateHistoryInfo(business)).queryDtoList).toBeNull();
  expect(toasts).toEqual([]);
});

test('without a reply that can be read the user is told, and the record is empty', async () => {
  const toasts = recordToasts();
  answerRequests(() => new Response(null, { status: 204 }));
  await expect(Service.queryCompensateList(new CompensateListQueryReq())).rejects.toThrow();
  expect(await Service.queryCompensateBasicInfo(policy)).toMatchObject({
    policyno: '',
    residualinsurance: 0,
    sumamount: 0,
  });
  const claim = AppQueryByClaimnoReq.with({ claimno: '5', compensateno: '6' });
  expect((await Service.queryCompensateClaimInfo(claim)).prplltextContexts).toBeNull();
  expect(new Set(toasts.splice(0))).toEqual(new Set(['服务异常!']));

  answerRequests(() => Response.json({ residualinsurance: '无' }));
  expect((await Service.queryCompensateBasicInfo(policy)).residualinsurance).toBe(0);
  expect(toasts).toEqual(['服务异常!']);
});
