/*
 * The tests cover farmers and their insured targets as they are read from JSON, shown in lists and
 * sent back. They pin which fields are read but never written, which are computed from others, and
 * which of two spellings wins. List replies turn absent content into an empty list, whereas pages
 * of the customer master leave the key out.
 */
import { expect, test } from 'vitest';
import {
  CustomerListReqDto,
  CustomerListRespDto,
  QueryCustomerListResp,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import { CustomersRespPage } from '@/model/workbench/policyTasks/customer/customers_resp_page';
import {
  CustomerBasicInfoDto,
  HistoryCustomerQueryRespDto,
} from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import { missingKeys } from '../../../support/gateway_keys';

test('a farmer without targets or bank account', () => {
  const farmer = HistoryCustomerQueryRespDto.fromJson({ customerBasicInfoDto: { sex: 1 } });
  expect(farmer).toMatchObject({ customerTargetDtos: [], customerBankInfoDto: null });
  // Comparing entries instead of objects fixes the order of the keys too, with the bank account
  // last. An absent target list becomes [], an absent account null.
  expect(Object.entries(farmer.toJson())).toEqual([
    ['customerBasicInfoDto', expect.objectContaining({ sex: '1' })],
    ['customerTargetDtos', []],
    ['rtnCode', ''],
    ['rtnMsg', ''],
    ['customerBankInfoDto', null],
  ]);
});

test("what a household's base data brings besides is read and never sent", () => {
  const bank = {
    openBank: '农业银行',
    bankTypeCname: '农行',
    openBankProvinceName: '江苏省',
    openBankCityName: '淮安市',
    accountNum: '6228',
    accountName: '周德贵',
  };
  const farmer = CustomerBasicInfoDto.fromJson({ ...bank, sexName: '男', nationalityName: '中国' });
  // sexName is taken from the JSON but nationalityName is not, so it stays null until code assigns
  // it, as the next step does.
  expect(farmer).toMatchObject({ ...bank, sexName: '男', nationalityName: null });
  farmer.nationalityName = '中国';
  const keys =
    'administration1 administration1Name administration2 administration2Name administration3 ' +
    'administration3Name administration4 administration4Name administration5 administration5Name ' +
    'agrimainType agrimainTypecName customerName customerType customerTypeName email familyNo ' +
    'identifyNumber identifyType identifyTypecName identifyValidperiod linkAddress linkName ' +
    'linkPhoneNum mailAddress nationality occupation occupationName phoneNumber ' +
    'poorHouseHoldFlag poorHouseHoldFlagName postalCode regisCardFlag regisCardFlagName sex';
  expect(missingKeys(farmer.toJson(), keys)).toEqual([]);
  // join turns null into an empty text, so an empty result proves that neither the bank data, nor
  // sexName, nor the nationalityName assigned above reaches the output.
  expect(Object.values(farmer.toJson()).join('')).toBe('');
});

test("a target's area is told by the names of its levels", () => {
  const target = CustomerTargetDto.fromJson({
    administration: '别处',
    administrationcname1: '江苏省',
    administrationcname2: '淮安市',
    administrationcname3: '泽安县',
    administrationcname4: '稻香镇',
    quantityNumber: 12,
    unit: {},
  });
  // The area sent as '别处' is discarded and rebuilt by joining the level names in order; the absent
  // fifth level adds nothing. A record given as unit is read as an empty text here instead of
  // being refused.
  expect(target).toMatchObject({
    administration: '江苏省淮安市泽安县稻香镇',
    quantityNumber: '12',
    unit: '',
    customerTargetEarNoDtoList: [],
  });
  const keys =
    'administration administration1 administration2 administration3 administration4 ' +
    'administration5 administrationcname1 administrationcname2 administrationcname3 ' +
    'administrationcname4 administrationcname5 animalAge areaPlotName areaPlotNo areaPlotacreage ' +
    'breedAddress breedType breedTypeName customerForestTargetDtoList customerTargetEarNoDtoList ' +
    'customerTargetPlantNoDtoList earLab forestArea forestCertificate forestPowerNumber groupName ' +
    'quantityNumber templateCode unit unitName';
  expect(missingKeys(target.toJson(), keys)).toEqual([]);
  // Reading the output again rebuilds the same area from the same names, so the round trip is
  // stable.
  expect(CustomerTargetDto.fromJson(target.toJson())).toEqual(target);
  // The area is joined on reading; a target built with new has null, not an empty text.
  expect(new CustomerTargetDto().toJson()).toMatchObject({ administration: null });
});

// templateCode goes first and gives way when it is absent or null. An empty text counts as a value
// and hides the other spelling.
test.each([
  [{ templatecode: 'T02' }, 'T02'],
  [{ templateCode: null, templatecode: 'T02' }, 'T02'],
  [{ templateCode: '', templatecode: 'T02' }, ''],
])('the target %o has the template "%s"', (json, template) => {
  expect(CustomerTargetDto.fromJson(json).templateCode).toBe(template);
});

test('a household of a stored proposal becomes a farmer of the list', () => {
  const household = CustomerListRespDto.fromJsonWithPC({
    name: '周德贵',
    contactWay: 13983016613,
    identifyType: '01',
    itemCode: '1001',
    itemCodeName: '水稻',
    customerName: '别人',
  });
  // A stored proposal names the farmer in name, which wins over customerName, and the phone in
  // contactWay, whose number becomes a text. itemCodeName turns into itemName.
  expect(household).toMatchObject({
    customerName: '周德贵',
    phoneNumber: '13983016613',
    itemCode: '1001',
    itemName: '水稻',
    targetGroups: null,
  });
  household.targetGroups = [{ name: '投保标的', targets: [] }];
  // itemCode is put back by hand after the spread and still reads as null, so the plain fromJson
  // does not take it. The target groups do not survive the copy either.
  const copy = CustomerListRespDto.fromJson({ ...household.toJson(), itemCode: '1001' });
  expect(copy).toMatchObject({ customerName: '周德贵', itemCode: null, targetGroups: null });
});

test('the certificate tells a unit from a person', () => {
  // Types 71 and 73 give customer type '2'; '01' and even an empty type give '1'.
  const types = { '71': '2', '73': '2', '01': '1', '': '1' };
  for (const [identifyType, customerType] of Object.entries(types)) {
    const household = CustomerListRespDto.with({ identifyType });
    // The method stores its result in customerType, so the field has to be read after this call.
    household.exportCustomerType();
    expect(household.customerType).toBe(customerType);
  }
});

test('pages of the list', () => {
  const request = CustomerListReqDto.with({ pageNo: 3, customerName: '周' });
  expect(JSON.stringify(request)).toBe(
    '{"pageNo":3,"phoneNumber":null,"identifyNumber":null,"pageSize":10,"customerName":"周"}',
  );
  const page = QueryCustomerListResp.fromJson({ pages: 2, rtnCode: '0000' });
  // Of the absent values, the count stays null while the content becomes an empty list that can be
  // looped over at once.
  expect(page).toMatchObject({ pages: 2, totalCount: null, content: [], rtnCode: '0000' });
});

test('a page of the customer master leaves out what is absent, but for some parts', () => {
  expect(CustomersRespPage.fromJson({ pages: 0 }).toJson()).not.toHaveProperty('content');
  const customer = { totalPremium: 12.5, customerMainReqDto: { certificateValidDate: 86_400_000 } };
  const page = CustomersRespPage.fromJson({ content: [customer, { totalPremium: 12 }] });
  expect(page.content![0]!.customerMainReqDto).toMatchObject({
    certificateValidDate: 86_400_000,
    riskLevelSandard: null,
  });
  // Three keys are written with null even when absent, and the other absent ones are dropped.
  // toEqual would report an additional key with a value, null included.
  expect(page.content![1]!.toJson()).toEqual({
    customerUnitPropReqDto: null,
    customerUnitLinkmanReqDto: null,
    riskCodeList: null,
    totalPremium: 12,
  });
});
