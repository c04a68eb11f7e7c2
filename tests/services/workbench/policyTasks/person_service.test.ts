import { expect, test, vi } from 'vitest';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { Content } from '@/model/workbench/policyTasks/customer/customers_resp_page';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { Api } from '@/services/api/api';
import { PersonService } from '@/services/workbench/policyTasks/person_service';
import { answerAt, useSignedInGateway } from '../../../support/gateway';

/** Answers as the sample gateway does, but has one farmer in the register, or none. */
async function useFarmer(farmer: object | null) {
  await useSignedInGateway();
  answerAt(Api.QUERY_CUSTOMERINFO, farmer ?? (() => Response.error()));
}

const household = (fields: Partial<CustomerListRespDto>) =>
  CustomerListRespDto.with({
    customerType: '1',
    customerName: '周德贵',
    customerCode: 'C1',
    identifyType: '01',
    identifyNumber: '320832196805123417',
    ...fields,
  });

async function newPerson(from?: CustomerListRespDto) {
  const person = new PrpTinsured();
  await PersonService.initPrp(person, from);
  return person;
}

test('a person who is nobody yet is a Chinese man with an identity card', async () => {
  await useSignedInGateway();
  expect(await newPerson()).toMatchObject({
    countryregionsname: '中国',
    insurednature: '3',
    insurednaturename: '自然人',
    insuredtypename: '个人',
    identifytypename: '居民身份证',
    sexname: '男',
    reserved2: '1',
    riskLevel: '4',
    language: 'C',
    birthday: null,
  });
});

test('a household brings what the farmer register knows', async () => {
  await useFarmer({
    customerBasicInfoDto: {
      identifyValidperiod: '长期',
      phoneNumber: '13983016613',
      nationality: 'CHN',
      administration1: '320000000000',
      administration1Name: '江苏省',
      administration2: '3208',
    },
    customerBankInfoDto: { openBank: '泽安农商行', accountNum: '62230' },
  });
  vi.useFakeTimers({ now: new Date(2026, 4, 11), toFake: ['Date'] });
  expect(await newPerson(household({}))).toMatchObject({
    insuredname: '周德贵',
    identifyvaatelidperiod: '长期',
    mobile: '13983016613',
    linkermobile: '13983016613',
    countryregionsname: '中国',
    addressprovince: '320000',
    addressprovincename: '江苏省',
    addressprefecture: '3208',
    bank: '泽安农商行',
    account: '62230',
    sex: '1',
    sexname: '男',
    age: '57',
    birthday: '1968-05-12',
  });
});

test('sex, age and birthday come from the certificate of a person only', async () => {
  await useFarmer(null);
  const old = await newPerson(household({ identifyNumber: '320832680512342' }));
  expect(old).toMatchObject({ sexname: '女', birthday: '1968-05-12', age: null, mobile: null });

  const none = { sex: null, sexname: '', age: null, birthday: null };
  const unit = { customerType: '2', identifyType: '73', identifyNumber: '913208321968051234' };
  expect(await newPerson(household(unit))).toMatchObject({ ...none, insurednature: '4' });
  expect(await newPerson(household({ customerCode: null }))).toMatchObject(none);
});

const address = { provinceCode: '320000', cityCode: '320800', areaCode: '320832' };

test('a customer of the insurer replaces the person', async () => {
  await useSignedInGateway();
  vi.useFakeTimers({ now: new Date(2026, 0, 2), toFake: ['Date'] });
  const person = await newPerson();
  const customer = Content.fromJson({
    customerMainReqDto: {
      customerCName: '唐国梁',
      customerId: 'K7',
      certificateType: '01',
      certificateNumber: '320832198511302126',
      nationality: 'CHN',
    },
    customerIdvReqDto: { birthDate: new Date(1985, 10, 30).getTime(), sexCode: '2' },
    customerAddressReqDto: [
      { addressNature: '0', address: '单位' },
      { addressNature: '1', address: '新圩村', ...address },
    ],
    customerMobileReqDto: [
      { linkType: '3', mobile: 't@example.com' },
      { linkType: '1', mobile: '138' },
    ],
    totalPremium: 12.5,
  });
  await PersonService.refreshFromCustomer(person, customer, '3101');
  expect(person).toMatchObject({
    insuredname: '唐国梁',
    insuredcode: 'K7',
    insuredtypename: '个人',
    identifytypename: '居民身份证',
    identifyvaatelidperiod: '',
    countryregionsname: '中国',
    sexname: '女',
    birthday: '1985-11-30',
    // Not 41, which is the years' difference.
    age: '40',
    mobile: '138',
    email: 't@example.com',
    addressprovincename: '江苏省',
    addressprefecturename: '淮安市',
    addresscountyname: '泽安县',
    insuredaddress: '新圩村',
    totalPremium: 12.5,
  });
  expect(PrpTinsured.fromJson(person.toJson())).toMatchObject({
    insuredname: '唐国梁',
    insuredcode: '',
    totalPremium: null,
  });
});

test('a unit brings its contact and who stands for it', async () => {
  await useSignedInGateway();
  const person = await newPerson();
  const customer = Content.fromJson({
    customerMainReqDto: {
      certificateType: '73',
      certificateValidDate: new Date(2037, 8, 14).getTime(),
    },
    customerUnitPropReqDto: { linkManName: '王会计', unitNature: '06' },
    customerUnitLinkmanReqDto: [
      { linkManName: '' },
      { linkManName: '唐国梁', linkManIdentifyType: '01', linkManType: '3' },
    ],
    customerAddressReqDto: [{ addressNature: '1', ...address }],
  });
  await PersonService.refreshFromCustomer(person, customer, '3101');
  expect(person).toMatchObject({
    insuredtype: '2',
    insuredtypename: '单位',
    identifyvaatelidperiod: '2037-09-14',
    linkername: '王会计',
    artifcompanynaturename: '农民专业合作社',
    sex: '',
    sexname: '',
    addressprovince: null,
    addressprovincename: '',
    otherpersonname: '唐国梁',
    otherpersonidentifytypename: '居民身份证',
    otherpersontypename: '法定代表人或负责人',
    otherpersonidentifyval: '',
  });
});

test('another customer inherits nothing from the one before', async () => {
  await useSignedInGateway();
  const person = await newPerson();
  const choose = (certificateType: string, certificateNumber: string, parts = {}) =>
    PersonService.refreshFromCustomer(
      person,
      Content.fromJson({ customerMainReqDto: { certificateType, certificateNumber }, ...parts }),
      '3101',
    );
  await choose('71', '91320832MA20F5QX8B', {
    customerUnitPropReqDto: { linkManName: '王会计', linkManMobile: '139', unitNature: '06' },
  });
  person.organizecode = '91320832MA20F5QX8B';
  await choose('01', '320832198507096159', { customerIdvReqDto: { occupationCode: '0101' } });
  expect(person).toMatchObject({
    linkername: null,
    linkermobile: null,
    organizecode: null,
    artifcompanynature: null,
    insurednaturename: '自然人',
    occupationname: '种植业人员',
  });
  person.linkermobile = '138';
  await choose('01', '320832198507096159');
  expect(person.linkermobile).toBe('138');
});
