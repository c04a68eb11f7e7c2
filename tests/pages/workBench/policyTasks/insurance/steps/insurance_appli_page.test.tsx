import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { render } from 'vitest-browser-react';
import { RouterUtil } from '@/controller/router/router_util';
import { ChipDto } from '@/model/common/chip_dto';
import { CustomerListRespDto } from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { Content } from '@/model/workbench/policyTasks/customer/customers_resp_page';
import { ProposalSaveReq } from '@/model/workbench/policyTasks/proposal/proposal_save_req';
import { PrpTinsured } from '@/model/workbench/policyTasks/proposal/prp_tinsured';
import { personsOf } from '@/pages/workBench/policyTasks/insurance/proposal_persons';
import { InsuranceAppliPage } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page';
import { InsuranceAppliPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_appli_page_state';
import { InsuranceBaseInfoPageState } from '@/pages/workBench/policyTasks/insurance/steps/insurance_base_info_page_state';
import { ProposalEditor } from '@/pages/workBench/policyTasks/insurance/steps/proposal_editor';
import { followHouseholds } from '@/pages/workBench/policyTasks/insurance/steps/update_persons';
import { Api } from '@/services/api/api';
import { EncryptUtils } from '@/utils/encrypt_utils';
import { OVKPickerDataService } from '@/widgets/pickers/ovk_picker_data_service';
import { answerAt, useSignedInGateway } from '../../../../../support/gateway';
import { newRoute, startState } from '../../../../../support/screens';
import { recordToasts } from '../../../../../support/toasts';

const household = (customerName: string, customerCode: string, identifyNumber: string) =>
  CustomerListRespDto.with({
    customerName,
    customerCode,
    identifyNumber,
    identifyType: '01',
    customerType: '1',
  });

const households = [
  household('周德贵', 'C320832001200', '320832196203204510'),
  household('徐兰英', 'C320832001201', '320832197109183623'),
];

/** The cooperative that has paid 150000 so far. */
const unit = {
  insuredname: '泽安县丰禾农机专业合作社',
  insuredtype: '2',
  identifytype: '73',
  identifynumber: '93320832MA1W7K2R41',
};

/** An editor whose proposal has these persons, if any. */
function edit(applicant?: Partial<PrpTinsured>, insured: Partial<PrpTinsured> = {}) {
  const proposal = ProposalSaveReq.init();
  proposal.tmainQueryDetailRespDto!.startdate = '2026-06-01';
  if (applicant) {
    proposal.tappliQueryDetailjRespDtos = [
      PrpTinsured.with({ insuredflag: '2', insuredname: '周德贵', ...applicant }),
    ];
    proposal.tinsuredQueryDetailjRespDtos = [
      PrpTinsured.with({ insuredflag: '1', insuredname: '徐兰英', ...insured }),
    ];
  }
  return new ProposalEditor(proposal, [...households]);
}

async function open(editor: ProposalEditor) {
  await render(<InsuranceAppliPage editor={editor} />);
  const step = editor.step as InsuranceAppliPageState;
  const { applicant, insured } = step;
  return { proposal: editor.proposal, step, applicant, insured };
}

const section = (name: string) => page.getByRole('region', { name });
const field = (person: string, name: string) =>
  section(person)
    .getByRole('textbox', { name: new RegExp(`${name}$`) })
    .first();

/** Types a text and leaves the field. */
async function type(person: string, name: string, text: string) {
  await field(person, name).fill(text);
  (document.activeElement as HTMLElement).blur();
}

/** Answers the next picker of a dictionary. */
const pick = (code: string, name: string) =>
  vi
    .spyOn(OVKPickerDataService, 'pickSingleData')
    .mockImplementationOnce(async (choose) => choose(ChipDto.of(code, name)));

test('both persons are made once, of the first household', async () => {
  await useSignedInGateway();
  const editor = edit();
  const { proposal } = editor;
  const show = async () => {
    const state = startState(new InsuranceAppliPageState(newRoute(), editor));
    await vi.waitFor(() => expect(state.insured.isUnknownFarmer).toBe(false));
    return state;
  };
  const { applicant } = await show();
  const made = { insuredname: '周德贵', mobile: '13983016613', birthday: '1962-03-20' };
  expect(proposal).toMatchObject({
    tappliQueryDetailjRespDtos: [{ insuredflag: '2', ...made }],
    tinsuredQueryDetailjRespDtos: [{ insuredflag: '1', ...made }],
    tbeneficialownerDtos: [{ name: null }],
  });

  applicant.insuredname = '';
  applicant.mobile = '13800000000';
  expect((await show()).applicant).toBe(applicant);
  expect(applicant).toMatchObject({ ...made, mobile: '13800000000' });
  expect(proposal.tinsuredQueryDetailjRespDtos![0]).toMatchObject(made);
});

test('a farmer register that didn’t answer is asked again, and what was typed stays', async () => {
  await useSignedInGateway();
  const reconnect = answerAt(Api.QUERY_CUSTOMERINFO, () => Response.error());
  const { proposal, step, applicant } = await open(edit());
  await vi.waitFor(() => expect(proposal.tinsuredQueryDetailjRespDtos).toHaveLength(1));
  const typed = { idstartdate: '2018-06-21', mobile: '13800000000' };
  for (const person of [applicant, step.insured]) Object.assign(person, typed);
  expect(await step.check()).toBe(false);
  reconnect();
  expect(await step.check()).toBe(true);
  expect(applicant).toMatchObject({ ...typed, insuredflag: '2', countryregions: 'CHN' });
  expect(step.insured).toMatchObject({ ...typed, insuredflag: '1', countryregions: 'CHN' });
});

const optional = ['单位性质', '证件有效期', '证件有效起期', '联系人姓名', '手机号', '职业(工种)'];

test.each([
  ['1', '01', ['证件有效起期', '手机号', '职业(工种)']],
  ['1', '02', ['手机号']],
  ['2', '71', ['单位性质', '证件有效期', '联系人姓名']],
])('the form follows the types %s and %s', async (insuredtype, identifytype, rows) => {
  await useSignedInGateway();
  await open(edit({ insuredtype, identifytype }, { insuredtype: '1' }));
  const shown = (title: string) => section('投保人').getByText(title, { exact: true });
  expect(optional.filter((title) => shown(title).elements().length > 0)).toEqual(rows);
  const isUnit = insuredtype === '2';
  expect(page.getByText('注：该客户满足', { exact: false }).elements()).toHaveLength(
    isUnit ? 1 : 0,
  );
  expect(section('受益所有人').elements()).toHaveLength(isUnit ? 1 : 0);
  expect(page.getByRole('button', { name: '身份证识别' }).elements()).toHaveLength(
    identifytype === '01' ? 1 : 0,
  );
});

test('another customer type brings its certificate, and the same one changes nothing', async () => {
  await useSignedInGateway();
  const { insured } = await open(edit({}, { insuredtype: '1', identifytype: '02' }));
  const type = section('被保人').getByRole('button', { name: '客户类型' });
  pick('1', '个人');
  await type.click();
  expect(insured).toMatchObject({ insuredtypename: '个人', identifytype: '02' });
  pick('2', '单位');
  await type.click();
  await vi.waitFor(() =>
    expect(insured).toMatchObject({
      insuredtype: '2',
      identifytype: '71',
      identifytypename: '组织机构代码证',
      insurednature: '4',
      insurednaturename: '法人及其他组织',
    }),
  );
  await expect.element(section('被保人').getByText('单位性质')).toBeVisible();
  expect(section('受益所有人').elements()).toHaveLength(0);
});

test.each([
  ['320832196805123427', { sex: '2', sexname: '女', birthday: '1968-05-12' }],
  ['320832680512341', { sex: '1', sexname: '男', birthday: '1968-05-12', age: '30' }],
  ['3208321968', { sex: '9', sexname: '未说明', birthday: '', age: '30' }],
])('the identity number %s tells who it is', async (number, told) => {
  await useSignedInGateway();
  const before = { sex: '9', sexname: '未说明', birthday: '1996-01-01', age: '30' };
  const { applicant } = await open(edit({ insuredtype: '1', identifytype: '01', ...before }));
  await type('投保人', '证件号', number);
  await vi.waitFor(() => expect(applicant).toMatchObject(told));
  if (number.length === 18) expect(Number(applicant.age)).toBeGreaterThan(50);
});

test('a number that was touched and is the same changes nothing', async () => {
  await useSignedInGateway();
  const identifynumber = '320832196805123427';
  const entered = { identifynumber, birthday: '1996-01-01', sexname: '男', riskLevel: '2' };
  const { applicant, insured } = await open(
    edit({ insuredtype: '1', identifytype: '01', ...entered }),
  );
  await field('投保人', '证件号').fill('3208');
  await type('投保人', '证件号', identifynumber);
  await type('投保人', '邮箱', 'a@b.cn');
  await type('被保人', '年龄', '-5');
  expect(applicant).toMatchObject(entered);
  expect(insured.age).toBe('5');
  // It is that of today, whatever was stored.
  expect(Number(applicant.age)).toBeGreaterThan(50);
});

test('somebody else who is entered has nothing of the one before', async () => {
  await useSignedInGateway();
  const card = { idstartdate: '2010-01-01', identifyvaatelidperiod: '长期' };
  const account = { bank: '中国农业银行', account: '6228480395260181593' };
  const home = { insuredaddress: '三组18号', email: 'zhou@163.com', linkeremail: 'zhou@163.com' };
  const own = { ...card, ...account, ...home, mobile: '13983016613' };
  const { applicant, step } = await open(
    edit({ insuredtype: '1', identifytype: '01', identifynumber: '3208', ...own }),
  );
  await type('投保人', '证件号', '320832196805123427');
  await type('投保人', '手机号', '13852310946');
  expect(applicant).toMatchObject({ ...own, mobile: '13852310946' });
  await type('投保人', '客户名称', '沈桂芳');
  const nothing = Object.fromEntries(Object.keys(own).map((field) => [field, null]));
  expect(applicant).toMatchObject({ ...nothing, mobile: '13852310946' });

  // Of another household, the farmer register knows what the certificate doesn't tell.
  await type('投保人', '客户名称', '徐兰英');
  await type('投保人', '证件号', '320832197109183623');
  await step.check();
  expect(applicant).toMatchObject({ insuredaddress: '二组7号', identifyvaatelidperiod: '长期' });
});

test('what a unit has paid belongs to its certificate', async () => {
  const { requests } = await useSignedInGateway();
  const { applicant } = await open(edit({ ...unit, organizecode: '1', totalPremium: 7 }));
  const asked = () => requests.filter(({ url }) => url.includes(Api.QUERY_CUSTOMERS));
  await type('投保人', '客户名称', '丰禾');
  await type('投保人', '证件号', '9');
  await vi.waitFor(() => expect(applicant.totalPremium).toBeNull());
  expect(applicant).toMatchObject({ insuredcode: '', organizecode: '9' });
  await type('投保人', '证件号', unit.identifynumber);
  await vi.waitFor(() => expect(applicant.totalPremium).toBe(150000));
  expect(applicant.organizecode).toBe(unit.identifynumber);
  expect(applicant.insuredcode).toMatch(/^C3208/);
  expect(asked()).toHaveLength(2);
  const { data } = await asked()[1]!.json();
  expect(JSON.parse(EncryptUtils.aesDecrypt(data))).toMatchObject({
    customerName: '丰禾',
    identifyNumber: unit.identifynumber,
    identityType: '73',
    pageNo: 1,
    pageSize: 10,
    inceptionDate: '2026-06-01',
  });
});

test('the insured becomes a copy of the applicant, or a customer of the register', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { proposal, applicant } = await open(
    edit({ ...unit, insuredcode: 'C1', otherpersonname: '蒋学明' }),
  );
  await page.getByRole('button', { name: '同步投保人信息' }).click();
  await vi.waitFor(() => expect(toasts).toEqual(['同步成功']));
  expect(proposal.tinsuredQueryDetailjRespDtos).toMatchObject([
    { insuredflag: '1', ...unit, insuredcode: '', otherpersonname: '蒋学明' },
  ]);

  const answer = vi.spyOn(RouterUtil, 'navigateWithParameter').mockResolvedValue(undefined);
  const search = section('被保人').getByRole('button', { name: '查询' });
  await search.click();
  expect(answer).toHaveBeenCalledWith('/queryCustomer/', '');
  const main = { customerCName: '刘长富', certificateType: '01', certificateNumber: '3208' };
  answer.mockResolvedValue(Content.fromJson({ customerMainReqDto: main, totalPremium: 5430.8 }));
  await search.click();
  await expect.element(field('被保人', '客户名称')).toHaveValue('刘长富');
  expect(proposal.tinsuredQueryDetailjRespDtos).toMatchObject([
    { insuredtype: '1', identifynumber: '3208', totalPremium: 5430.8 },
  ]);
  expect(applicant).toMatchObject(unit);
});

test('the copy of an applicant goes with the same household', async () => {
  await useSignedInGateway();
  const editor = edit();
  const card = { openBank: '中国农业银行泽安县支行', accountNum: '6228480395260181593' };
  const take = (fields: Partial<CustomerListRespDto>) => {
    editor.households[0] = CustomerListRespDto.with({ ...editor.households[0], ...fields });
  };
  take(card);
  const { proposal, step } = await open(editor);
  await vi.waitFor(() => expect(step.insured.isUnknownFarmer).toBe(false));
  step.sameToAppli();
  startState(new InsuranceBaseInfoPageState(newRoute(), editor));
  take({ accountNum: '6230662034512345678' });
  followHouseholds(editor);
  const persons = () => personsOf(proposal);
  expect(persons().map(({ account }) => account)).toEqual(Array(2).fill('6230662034512345678'));
  editor.households.shift();
  followHouseholds(editor);
  expect(persons().map(({ insuredname }) => insuredname)).toEqual(['徐兰英', '徐兰英']);
});

test('a photographed identity card fills in the applicant', async () => {
  await useSignedInGateway();
  const before = { identifytype: '01', idstartdate: '2010-01-01', birthday: '1962-03-20' };
  const { applicant } = await open(edit(before));
  const answer = vi.spyOn(RouterUtil, 'navigateTo').mockResolvedValue(undefined);
  const scan = page.getByRole('button', { name: '身份证识别' });
  await scan.click();
  expect(applicant).toMatchObject({ insuredname: '周德贵', ...before });
  answer.mockResolvedValue({
    name: '沈桂芳',
    idCardNumber: '320832196805123427',
    sex: '女',
    startDate: null,
    endDate: '2038.06.21',
  });
  await scan.click();
  await expect.element(field('投保人', '客户名称')).toHaveValue('沈桂芳');
  expect(applicant).toMatchObject({
    identifynumber: '320832196805123427',
    sex: '2',
    // That of another card.
    idstartdate: null,
    identifyvaatelidperiod: '2038-06-21',
    birthday: '1968-05-12',
  });
});

test('the first empty row of the applicant is told first', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { step } = await open(edit({ identifynumber: '320832196805123427' }, { insuredname: '' }));
  await type('投保人', '客户名称', '');
  expect(await step.check()).toBe(false);
  await vi.waitFor(() => expect(toasts).toEqual(['请输入客户名称']));
  await type('投保人', '客户名称', '周德贵');
  expect(await step.check()).toBe(false);
  await vi.waitFor(() => expect(toasts.at(-1)).toBe('请选择客户类型'));
});

test('a proposal that cannot be edited is only shown', async () => {
  await useSignedInGateway();
  const editor = edit({ ...unit, insuredtypename: '单位' });
  editor.proposal.canEdit = false;
  await open(editor);
  await expect.element(section('投保人').getByText(unit.identifynumber)).toBeVisible();
  expect(page.getByRole('button').elements()).toEqual([]);
  expect(page.getByRole('textbox').elements()).toEqual([]);
});
