import { expect, test, vi } from 'vitest';
import { RouterUtil } from '@/controller/router/router_util';
import { CustomerType } from '@/model/workbench/policyTasks/customer/customer_type';
import {
  CustomerBankInfoDto,
  CustomerBasicInfoDto,
  HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { CustomerBaseinfoPageState } from '@/pages/workBench/policyTasks/customer/customer_baseinfo_page_state';
import { settleHolder } from '@/pages/workBench/policyTasks/customer/other_farmer';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { useSignedInGateway } from '../../../../support/gateway';
import { newRoute, startState } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

function open(type: CustomerType, base: Partial<CustomerBasicInfoDto>) {
  const farmer = HistoryCustomerQueryRespDto.with({
    customerBasicInfoDto: CustomerBasicInfoDto.with(base),
    customerBankInfoDto: CustomerBankInfoDto.with({ openBank: '旧行' }),
    customerTargetDtos: [],
  });
  const onChanged = () => settleHolder(farmer);
  const state = startState(new CustomerBaseinfoPageState(newRoute(), { type, farmer, onChanged }));
  return { state, farmer };
}

test('a recognised identity card fills the form', async () => {
  const { state } = open(CustomerType.person, { phoneNumber: '13800000000' });
  const card = { name: '沈桂芳', idCardNumber: '320832196805123427', sex: '女' };
  const answer = vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue(undefined);
  await state.readIdentityCard();
  expect(state.base.customerName).toBeNull();

  for (const [endDate, identifyValidperiod] of [
    ['2038.06.21', '2038-06-21'],
    ['长期', '长期'],
    [null, null],
  ]) {
    answer.mockResolvedValue({ ...card, endDate });
    await state.readIdentityCard();
    expect(state.base).toMatchObject({
      customerName: '沈桂芳',
      identifyNumber: '320832196805123427',
      sex: '2',
      sexName: '女',
      phoneNumber: '13800000000',
      identifyValidperiod,
    });
  }
  answer.mockResolvedValue({ ...card, sex: '不详' });
  await state.readIdentityCard();
  expect(state.base).toMatchObject({ sex: '', sexName: '不详' });
});

test('the card of a namesake brings nothing of the one before', async () => {
  const father = { customerName: '周德贵', identifyNumber: '320832196203204510' };
  const { state, farmer } = open(CustomerType.person, { ...father, phoneNumber: '13800000000' });
  farmer.holder = father;
  const son = { name: '周德贵', idCardNumber: '320832198904154519' };
  vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue(son);
  const ask = vi.spyOn(ShowDialogPage, 'alert').mockImplementationOnce(async (_, yes) => yes());
  await state.readIdentityCard();
  expect(ask.mock.lastCall![0]).toContain('“周德贵（320******4519）”是另一位农户吗？');
  expect(state.base).toMatchObject({ identifyNumber: son.idCardNumber, phoneNumber: null });
  expect(farmer.customerBankInfoDto!.openBank).toBeNull();
});

test('what the insurer knows of a certificate replaces the whole record, if the user wants it', async () => {
  const { state: gateway } = await useSignedInGateway();
  const toasts = recordToasts();
  const ask = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValue();
  const { state, farmer } = open(CustomerType.enterprise, {
    identifyType: '73',
    identifyTypecName: '统一社会信用代码证书',
    identifyNumber: '0',
  });
  await state.queryHistory();
  expect(state.hasNoHistory).toBe(true);
  expect(toasts).toEqual(['未查询到相关信息！']);

  const cooperative = gateway.farmers[3]!;
  Object.assign(cooperative.customerBasicInfoDto, { phoneNumber: '1', linkPhoneNum: '2' });
  state.base.identifyNumber = '93320832MA1W7K2R41';
  await state.queryHistory();
  expect(state.hasNoHistory).toBe(false);
  const [question, confirm] = ask.mock.lastCall!;
  expect(question).toBe(
    '为您查询到该农户历史信息，是否带入\n\n' +
      '泽安县丰禾农机专业合作社-统一社会信用代码证书-93320832MA1W7K2R41',
  );
  expect(farmer.customerBankInfoDto!.openBank).toBe('旧行');
  confirm();
  expect(state.base).toMatchObject({ linkName: '蒋学明', phoneNumber: '2', customerType: '2' });
  // Or the next lookup would bring the old one back.
  state.phone.onChanged('3');
  expect(state.base).toMatchObject({ phoneNumber: '3', linkPhoneNum: '3' });
  expect(farmer).toMatchObject({
    customerBankInfoDto: { openBank: '中国农业银行泽安县支行' },
    customerTargetDtos: [{ templateCode: 'T01' }, { templateCode: 'T01' }],
  });
});
