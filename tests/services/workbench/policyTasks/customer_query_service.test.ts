import { expect, test } from 'vitest';
import { QueryCustomerReq } from '@/model/workbench/policyTasks/customer/query_customer_req';
import { settings } from '@/platform/settings';
import { CustomerQueryService } from '@/services/workbench/policyTasks/customer_query_service';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { answerRequests, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const search = (criteria: Partial<QueryCustomerReq> = {}) =>
  CustomerQueryService.queryCustomers(
    QueryCustomerReq.with({ pageNo: 1, pageSize: 20, inceptionDate: '', ...criteria }),
  );

test('the customer master is asked and answers in cipher', async () => {
  const { requests } = await useSignedInGateway();
  settings.businessLine = 'AGRICULTURE';
  const page = await search({ customerName: '丰禾', identityType: '73' });
  expect(page).toMatchObject({ pageNum: 1, totalCount: 1 });
  expect(page.content![0]).toMatchObject({
    customerMainReqDto: { customerCName: '泽安县丰禾农机专业合作社', certificateType: '73' },
    totalPremium: 150000,
  });

  const body = await requests[0]!.json();
  expect(Object.keys(body)).toEqual(['data']);
  expect(EncryptUtils.aesDecrypt(body.data)).toBe(
    '{"comCode":null,"customerName":"丰禾","identifyNumber":null,"identityType":"73","pageNo":1,' +
      '"pageSize":20,"secretCode":"AGRICULTURE","systemCode":"AGRICULTURE","inceptionDate":""}',
  );
});

test('only who has been insured is a customer', async () => {
  const { state } = await useSignedInGateway();
  const { content, totalCount } = await search();
  expect(totalCount).toBe(state.farmers.filter(({ totalPremium }) => totalPremium > 0).length);
  const [person] = content!;
  expect(new Date(person!.customerIdvReqDto!.birthDate!).toISOString()).toContain('1962-03-20');
  expect((await search({ identifyNumber: '320832194906071823' })).content).toEqual([]);
});

test('a page that cannot be had has no rows', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const cipher = (value: unknown) => EncryptUtils.aesEncrypt(JSON.stringify(value));
  const replies = [
    null,
    { rtnCode: '0000', data: '' },
    { rtnCode: '0000', data: 'not encrypted' },
    { rtnCode: '0000', data: cipher([]) },
    { rtnCode: '0000', data: cipher({ pages: '一' }) },
    { rtnCode: '9999', data: cipher({ pages: 1 }) },
  ];
  for (const reply of replies) {
    answerRequests(() => Response.json(reply));
    expect(await search()).toMatchObject({ pageNum: 1, pageSize: 10, pages: null, content: null });
  }
  expect(toasts).toEqual([]);
});
