import { expect, test, vi } from 'vitest';
import { CacheManager } from '@/controller/cache/cache_manager';
import { isLoading } from '@/controller/event/loading_event';
import {
  CustomerListReqDto,
  type QueryCustomerListResp,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import {
  CustomerBasicInfoDto,
  HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { HttpError } from '@/platform/http';
import { Api } from '@/services/api/api';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { answerRequests, refuseAt, useSignedInGateway } from '../../../support/gateway';
import { recordToasts } from '../../../support/toasts';

const search = (criteria: Partial<CustomerListReqDto> = {}) =>
  CustomerService.queryCustomerListInfo(
    CustomerListReqDto.with({ pageNo: 1, ...criteria }),
  ) as Promise<QueryCustomerListResp>;

/** The whole record of the farmer with that name. */
async function open(customerName: string) {
  const [row] = (await search({ customerName })).content!;
  return CustomerService.queryCustomerDetail(row!.customerCode!);
}

const lookUp = (identifyNumber: string | null, identifyType: string | null = '01') =>
  CustomerService.queryHistoryCustomerInfo(null, '1', identifyNumber, identifyType, null);

test('the register is read in pages and searched by name, phone or certificate', async () => {
  await useSignedInGateway();
  const first = await search();
  expect(first.content).toHaveLength(10);
  const second = await search({ pageNo: 2 });
  expect(second).toMatchObject({ pageNum: 2, startRow: 10, totalCount: 14, pages: 2 });
  expect(second.content).toHaveLength(4);

  const found = [
    await search({ customerName: '德贵', phoneNumber: '', identifyNumber: '' }),
    await search({ phoneNumber: '13983016613' }),
    await search({ identifyNumber: '320832196203204510' }),
  ];
  for (const { content } of found) {
    expect(content).toHaveLength(1);
    expect(content![0]).toMatchObject({
      customerName: '周德贵',
      customerTypeName: '个人',
      address: '江苏省淮安市泽安县稻香镇新圩村三组18号',
    });
  }
});

test('a farmer comes with the names of all codes', async () => {
  await useSignedInGateway();
  expect(await open('周德贵')).toMatchObject({
    customerBasicInfoDto: { sexName: '男', nationalityName: '中国' },
    customerBankInfoDto: { openBankProvinceName: '江苏省', openBankCityName: '淮安市' },
    customerTargetDtos: [
      { administration: '江苏省淮安市泽安县稻香镇新圩村', templateCode: 'T01' },
      { customerTargetPlantNoDtoList: [{ unitName: '亩', areaPlotacreage: '3.8' }] },
    ],
  });
  const { customerTargetDtos: herds } = await open('王宝林');
  expect(herds).toMatchObject([{ unitName: '头', breedTypeName: '圈养' }, { unitName: '头' }]);
});

test('names that cannot be looked up stay as the gateway sent them', async () => {
  const { state } = await useSignedInGateway();
  const [farmer] = state.farmers;
  Object.assign(farmer!.customerBasicInfoDto, { sex: '5' });
  Object.assign(farmer!.customerBankInfoDto!, { openBankCity: '3208', openBankCityName: '淮安' });
  expect(await open('周德贵')).toMatchObject({
    customerBasicInfoDto: { sexName: '' },
    customerBankInfoDto: { openBankCityName: '淮安' },
  });

  await CacheManager.openOffline().clear('harvo_offline_box');
  answerRequests(({ url }) =>
    url.startsWith(Api.QUERY_CUSTOMERINFO)
      ? Response.json({ rtnCode: '1', customerBasicInfoDto: { sex: '2', nationality: 'CHN' } })
      : Response.error(),
  );
  const record = await CustomerService.queryCustomerDetail('C1');
  expect(record.customerBasicInfoDto).toMatchObject({ sexName: '女', nationalityName: '' });
  expect(record).toMatchObject({ rtnCode: '1', customerBankInfoDto: null });
});

test('what is saved shows in the list, and the certificate tells who it is', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const farmer = await open('周德贵');
  const base = farmer.customerBasicInfoDto!;
  base.phoneNumber = '13800000000';
  farmer.customerTargetDtos!.pop();
  expect(await CustomerService.saveAppCustomerInfo(farmer)).toBe(true);
  expect((await search()).totalCount).toBe(14);
  expect((await open('周德贵')).customerTargetDtos).toHaveLength(1);

  Object.assign(base, { customerName: '沈桂芳', identifyNumber: '320832196805123427' });
  expect(await CustomerService.saveAppCustomerInfo(farmer)).toBe(true);
  const { content, totalCount } = await search({ phoneNumber: '13800000000' });
  expect(totalCount).toBe(2);
  expect(content![0]).toMatchObject({ customerName: '沈桂芳' });

  expect(await CustomerService.deleteCustomer(content![0]!.customerCode!)).toBe(true);
  expect((await search()).totalCount).toBe(14);
  expect(toasts).toEqual([]);

  base.identifyNumber = '';
  expect(await CustomerService.saveAppCustomerInfo(farmer)).toBe(false);
  expect(await CustomerService.deleteCustomer(content![0]!.customerCode!)).toBe(false);
  await vi.waitFor(() => expect(toasts).toEqual(['证件类型和证件号码不能为空', '农户信息不存在']));
  // Without an answer it may have been saved.
  answerRequests(() => new Response());
  expect(await CustomerService.saveAppCustomerInfo(farmer)).toBeNull();
});

test('a certificate is looked up once number and type are there', async () => {
  const { requests } = await useSignedInGateway();
  const toasts = recordToasts();
  expect(await lookUp('', null)).toBeNull();
  expect(await lookUp('320832196203204510', '')).toBeNull();
  expect(requests).toEqual([]);

  expect(await lookUp('320832196805123427')).toEqual(new HistoryCustomerQueryRespDto());
  expect(await requests[0]!.text()).toBe(
    '{"customerName":null,"identifyNumber":"320832196805123427","identifyType":"01",' +
      '"customerType":"1","identifyVatelidPeriod":null}',
  );
  expect(await lookUp('320832196203204510')).toMatchObject({
    customerBasicInfoDto: { customerName: '周德贵', sexName: '男' },
  });
  expect(toasts).toEqual(['请输入证件号码！', '请选择证件类型！', '未查询到相关信息！']);
});

test('the targets alone; none are another thing than none to be had', async () => {
  await useSignedInGateway();
  const targetsOf = async (customerName: string) => {
    const [row] = (await search({ customerName })).content!;
    return CustomerService.queryCustomerTargetInfo(row!.customerCode!);
  };
  expect(await targetsOf('陈秀珍')).toEqual([]);
  expect(await targetsOf('马玉兰')).toMatchObject([
    { templateCode: 'T03', customerForestTargetDtoList: [{ unitName: '亩' }] },
  ]);
  refuseAt(Api.QUERYCUSTOMERTARGETINFO);
  expect(await targetsOf('马玉兰')).toBeNull();
});

test('a refusal is told in its own words, if it has any', async () => {
  const toasts = recordToasts();
  const covered: boolean[] = [];
  const operations: [() => Promise<unknown>, unknown][] = [
    [
      () => CustomerService.queryCustomerDetail('C&1'),
      {
        customerBasicInfoDto: new CustomerBasicInfoDto(),
        customerBankInfoDto: { openBank: null },
        customerTargetDtos: [],
        rtnCode: null,
      },
    ],
    // Without an answer nobody knows.
    [
      async () =>
        Boolean(await CustomerService.saveAppCustomerInfo(new HistoryCustomerQueryRespDto())),
      false,
    ],
    [() => CustomerService.deleteCustomer('C&1'), false],
  ];
  for (const [operation, result] of operations) {
    for (const reply of [{ rtnCode: '9999', rtnMsg: '系统升级中' }, { rtnCode: '9999' }, null]) {
      answerRequests(({ url }) => {
        covered.push(isLoading());
        expect(new URL(url).searchParams.get('customerCode') ?? 'C&1').toBe('C&1');
        return Response.json(reply);
      });
      const answer = await operation();
      if (typeof result === 'object' && result) expect(answer).toMatchObject(result);
      else expect(answer).toBe(result);
    }
    await vi.waitFor(() =>
      expect(toasts.splice(0)).toEqual(['系统升级中', '服务异常!', '服务异常!']),
    );
  }
  expect(covered).toEqual(Array(9).fill(true));
  answerRequests(() => {
    throw new Error('Nothing may be asked');
  });
  expect(await CustomerService.deleteCustomer('')).toBe(false);
});

test('a list that is refused differs from one that never came', async () => {
  for (const query of [search, () => CustomerService.queryCustomerTargetInfo('C1')]) {
    answerRequests(() => Response.json({ rtnCode: 'E1024', rtnMsg: '系统繁忙' }));
    expect(await query()).toBeNull();
    answerRequests(() => Response.json(null));
    await expect(query()).rejects.toThrow(HttpError);
  }
});
