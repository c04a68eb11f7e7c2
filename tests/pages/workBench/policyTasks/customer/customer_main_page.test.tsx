import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { AdministrationModel } from '@/model/common/administration_model';
import { LandType } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import CustomerMainPage from '@/pages/workBench/policyTasks/customer/customer_main_page';
import { CustomerMainPageState } from '@/pages/workBench/policyTasks/customer/customer_main_page_state';
import { CustomerLandItemWidgetState } from '@/pages/workBench/policyTasks/customer/widgets/customer_land_item_widget_state';
import { Api } from '@/services/api/api';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { AdministrationDialog } from '@/widgets/area/administration_dialog';
import { ShowDialogPage } from '@/widgets/base/show_dialog_page';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { openScreen, startState } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

type Farmer = HistoryCustomerQueryRespDto;

/** 周德贵, who has two plots in one target and one in another. */
const withLand = 'C320832001200';
/** 王宝林, who has two herds. */
const withHerds = 'C320832001202';
/** A cooperative. */
const unit = 'C320832001203';

const show = (map: Record<string, unknown>) => openScreen(CustomerMainPage, { map });

/** The editor without its markup, once it knows the farmer. */
async function open(map: Record<string, unknown>) {
  const state = startState(
    new CustomerMainPageState(await openScreen(() => null, { map }), undefined),
  );
  await vi.waitFor(() => expect(state.farmer).not.toBeNull());
  return { state, farmer: state.farmer! };
}

const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name });

const base = (fields: object) => (farmer: Farmer) =>
  Object.assign(farmer.customerBasicInfoDto!, fields);
const bank = (fields: object) => (farmer: Farmer) =>
  Object.assign(farmer.customerBankInfoDto!, fields);
const target = (fields: object) => (farmer: Farmer) =>
  Object.assign(farmer.customerTargetDtos![0]!, fields);
const plot = (index: number, fields: object) => (farmer: Farmer) =>
  Object.assign(farmer.customerTargetDtos![0]!.customerTargetPlantNoDtoList![index]!, fields);
const lastRange = (fields: object) => (farmer: Farmer) =>
  Object.assign(farmer.customerTargetDtos![0]!.customerTargetEarNoDtoList!.at(-1)!, fields);

test.each<[string, number, string, (farmer: Farmer) => unknown]>([
  ['请输入农户名称', 0, withLand, base({ customerName: '', identifyType: '' })],
  ['请选择农户性别', 0, withLand, base({ sex: '', linkName: '' })],
  ['请输入联系人姓名', 0, unit, base({ sex: '', linkName: '', phoneNumber: '' })],
  ['请选择农户通讯地址', 0, withLand, base({ administration4: '' })],
  ['请输入开户银行', 1, withLand, bank({ openBank: '', accountNum: '' })],
  ['请选择银行大类', 1, withLand, (farmer) => Object.assign(farmer, { customerBankInfoDto: null })],
  ['种植险请选择投保行政区划至镇级', 2, withLand, target({ administration4: '' })],
  ['种植险NO.2地块名称不能为空', 2, withLand, plot(1, { areaPlotName: '', unit: '' })],
  ['养殖险养殖方式不能为空', 2, withHerds, target({ breedType: '', animalAge: '' })],
  ['养殖险畜龄不能为空', 2, withHerds, target({ animalAge: '' })],
  ['养殖险耳标号/批次号不能为空', 2, withHerds, target({ customerTargetEarNoDtoList: [] })],
  ['养殖险请输入完整的耳标号/批次号', 2, withHerds, lastRange({ endEarLab: '' })],
  // Only the last line is checked, and none in a target that has no lines.
  ['保存成功', 2, withLand, plot(0, { areaPlotName: '' })],
  ['保存成功', 2, withLand, target({ administration4: '', customerTargetPlantNoDtoList: [] })],
])('saving says %s at step %i', async (message, step, code, change) => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const { state, farmer } = await open({ customerCode: code, pageIndex: 2 });
  change(farmer);
  await state.next();
  await vi.waitFor(() => expect(toasts).toEqual([message]));
  expect(state.step).toBe(step);
});

test('a farmer is saved once, and handed to the screen below', async () => {
  const { state: gateway, requests } = await useSignedInGateway();
  const { state, farmer } = await open({ customerCode: withLand, pageIndex: 2 });
  farmer.customerBankInfoDto!.accountNum = '6228480395260180000';
  await Promise.all([state.next(), state.next()]);
  expect(await state.route.closed).toBe(farmer);
  expect(requests.filter(({ url }) => url === Api.SAVE_CUSTOMER)).toHaveLength(1);
  expect(gateway.farmers[0]!.customerBankInfoDto!.accountNum).toBe('6228480395260180000');
});

test('a new farmer replaces a known one with the same certificate only if the user wants it', async () => {
  const { state: gateway, sent } = await useSignedInGateway();
  const toasts = recordToasts();
  const known = await CustomerService.queryCustomerDetail(withLand);
  const { state, farmer } = await open({ customerType: '1' });
  const { customerBasicInfoDto, customerBankInfoDto } = known;
  Object.assign(farmer, { customerBasicInfoDto, customerBankInfoDto });
  const answer = vi.spyOn(ShowDialogPage, 'showCommonDialog').mockResolvedValueOnce();
  await state.goTo(2);
  await state.next();
  expect(answer.mock.lastCall![0]).toContain('该证件已登记农户“周德贵”');
  expect(state.step).toBe(0);
  expect(await sent(Api.SAVE_CUSTOMER)).toEqual([]);

  // Whoever asks again after a save without an answer has made up their mind.
  answer.mockImplementationOnce(async (_, yes) => yes());
  const restore = answerAt(Api.SAVE_CUSTOMER, () => Response.error());
  await state.goTo(2);
  await state.next().catch(() => {});
  restore();
  await state.next();
  expect(toasts).toContain('保存成功');
  expect(answer).toHaveBeenCalledTimes(2);
  expect(gateway.farmers[0]!.customerTargetDtos).toEqual([]);
});

test.each([true, false])(
  'who corrects a certificate may delete the old entry: %s',
  async (isUnwanted) => {
    const { state: gateway } = await useSignedInGateway();
    const before = gateway.farmers.map(({ customerCode }) => customerCode);
    const { state, farmer } = await open({ customerCode: withLand, pageIndex: 2 });
    farmer.customerBasicInfoDto!.identifyNumber = '320832196203204529';
    const question = vi
      .spyOn(ShowDialogPage, 'showCommonDialog')
      .mockImplementation(async (_, yes) => void (isUnwanted && yes()));
    await state.next();
    expect(question.mock.lastCall![0]).toContain('原登记“周德贵（320******4510）”仍在农户列表中');
    expect(await state.route.closed).toBe(farmer);
    const [corrected, ...others] = gateway.farmers;
    expect(corrected!.customerBasicInfoDto.identifyNumber).toBe('320832196203204529');
    expect(others.map(({ customerCode }) => customerCode)).toEqual(
      before.filter((code) => !isUnwanted || code !== withLand),
    );
    question.mockRestore();
  },
);

test.each([
  ['corrects a certificate', '周小龙', '320832199205114541', ['周小龙']],
  ['goes on with another farmer', '周小虎', '320832199205114541', ['周小虎', '周小龙']],
  ['goes on with a namesake', '周小龙', '320832198904154519', ['周小龙', '周小龙']],
])('who %s after a save without an answer keeps each farmer once', async (...example) => {
  const [, next, number, kept] = example;
  const { state: gateway } = await useSignedInGateway();
  const known = await CustomerService.queryCustomerDetail(withLand);
  const { state, farmer } = await open({ customerType: '1' });
  vi.spyOn(ShowDialogPage, 'alert').mockImplementation(async (_, yes) => yes());
  const save = async (customerName: string, identifyNumber: string) => {
    const person = { customerName, identifyNumber };
    Object.assign(farmer.customerBasicInfoDto!, person);
    await state.settle();
    Object.assign(farmer.customerBasicInfoDto!, known.customerBasicInfoDto, person);
    farmer.customerBankInfoDto = known.customerBankInfoDto;
    state.step = 2;
    await state.next().catch(() => {});
  };
  vi.spyOn(ShowDialogPage, 'showCommonDialog').mockImplementation(async (_, yes) => yes());
  const answer = loseAnswers(Api.SAVE_CUSTOMER);
  await save('周小龙', '320832199205114533');
  answer();
  await save(next, number);
  const names = gateway.farmers.map(({ customerBasicInfoDto: base }) => base.customerName!);
  expect(names.filter((name) => name.startsWith('周小'))).toEqual(kept);
});

test.each([
  ['沈桂芳', '320832196805123427'],
  ['周德贵，的儿子', '320832198904154519'],
])('%s, entered over another farmer, begins with nothing of theirs', async (name, number) => {
  await useSignedInGateway();
  await show({ customerCode: withLand });
  const ask = vi.spyOn(ShowDialogPage, 'alert');
  await field('农户姓名').fill(name.split('，')[0]!);
  await field('证件号码').fill(number);
  await field('手机号码').click();
  await button('另一位农户').click();
  await expect.element(field('手机号码')).toHaveValue('');
  await field('手机号码').fill('13800000001');
  await button('下一步').click();
  await expect.element(field('开户银行')).toHaveValue('');
  await button('上一步').click();
  await expect.element(field('证件号码')).toHaveValue(number);
  await expect.element(field('手机号码')).toHaveValue('13800000001');
  expect(ask).toHaveBeenCalledOnce();
});

test('a farmer that could not be read cannot be saved over, and is asked for again', async () => {
  const { state: gateway } = await useSignedInGateway();
  const [farmer] = gateway.farmers.splice(0, 1);
  await show({ customerCode: withLand, pageIndex: 2, pageIndex_land: 1 });
  await expect.element(page.getByText('农户信息加载失败')).toBeVisible();
  await expect.element(button('保存')).not.toBeInTheDocument();

  gateway.farmers.unshift(farmer!);
  await button('重试').click();
  const tab = page.getByRole('tab', { name: '养殖险' });
  await expect.element(tab).toHaveAttribute('aria-selected', 'true');
  await expect.element(button('保存')).toBeVisible();
  // It opens at once there, and not by way of the first tab.
  const land = page.getByRole('tabpanel', { name: '种植险', includeHidden: true });
  await expect.element(land).toBeEmptyDOMElement();
});

test('land is added plot by plot, each only after the one before is complete', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  vi.spyOn(AdministrationDialog, 'show').mockImplementation(async (callback) => {
    const area = { administration4: '320832101000', administrationname4: '稻香镇' };
    callback(Object.assign(new AdministrationModel(), area));
  });
  await show({ customerType: '2' });
  await expect.element(page.getByRole('heading', { name: '农户信息(企业)' })).toBeVisible();
  await page.getByRole('button', { name: '标的信息' }).click();
  await button('新增').click();
  await button('增加一条').click();
  await page.getByRole('button', { name: '投保行政区划' }).click();
  await expect.element(page.getByText('稻香镇')).toBeVisible();
  await button('新增').click();
  for (const name of ['地块编号', '地块名称', '组别']) await field(name).fill('一');
  await field('地块投保面积').fill('6.50');
  await page.getByRole('button', { name: '计量单位' }).click();
  await button('确定').click();
  await expect.element(field('地块投保面积')).toHaveValue('6.5');

  await button('增加一条').click();
  await expect.element(page.getByRole('heading', { name: 'NO.2' })).toBeVisible();
  await button('新增').click();
  await vi.waitFor(() =>
    expect(toasts).toEqual([
      '请选择投保行政区划至镇级',
      'NO.1地块编号不能为空',
      'NO.2地块编号不能为空',
    ]),
  );
  // The first plot goes, the second, empty one stays; with it the whole target goes.
  await button('删除').first().click();
  await expect.element(field('地块编号')).toHaveValue('');
  await button('删除').first().click();
  await expect.element(field('地块编号')).not.toBeInTheDocument();
  await expect.element(button('新增')).toBeVisible();
});

test('only the gateway writes the area of a target in one text', async () => {
  await useSignedInGateway();
  const { state, farmer } = await open({ customerCode: withLand });
  const step = new CustomerLandItemWidgetState(state.route, { type: LandType.plant, farmer });
  step.addTarget();
  const area = { administrationname4: '荷塘镇', administration4: '320832102000' };
  vi.spyOn(AdministrationDialog, 'show').mockImplementation(async (choose) =>
    choose(Object.assign(new AdministrationModel(), area)),
  );
  for (const target of step.targets) step.chooseArea(target);
  const texts = step.targets.map(({ administration }) => administration);
  expect(texts).toEqual(['荷塘镇', '荷塘镇', null]);
});

test('the tabs of the targets make room on the way down a long list, and come back on the way up', async () => {
  await useSignedInGateway();
  await show({ customerCode: withLand, pageIndex: 2 });
  const tab = page.getByRole('tab', { name: '种植险' });
  await expect.element(field('地块编号').first()).toBeVisible();
  const list = page.getByRole('tabpanel', { name: '种植险' }).element().firstElementChild!;
  const isCovered = () => {
    const { x, y, width, height } = tab.element().getBoundingClientRect();
    return !tab.element().contains(document.elementFromPoint(x + width / 2, y + height / 2));
  };
  await vi.waitFor(() => expect(isCovered()).toBe(false));
  list.scrollTop = 300;
  await vi.waitFor(() => expect(isCovered()).toBe(true));
  list.scrollTop = 200;
  await vi.waitFor(() => expect(isCovered()).toBe(false));
});

test('animals are counted by their ear tags', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  await show({ customerType: '1' });
  await page.getByRole('button', { name: '标的信息' }).click();
  await page.getByRole('tab', { name: '养殖险' }).click();
  const herd = page.getByRole('tabpanel', { name: '养殖险' });
  await herd.getByRole('button', { name: '新增' }).click();
  await herd.getByRole('button', { name: '删除' }).first().click();
  await herd.getByRole('button', { name: '增加一条' }).click();

  const quantity = herd.getByRole('textbox', { name: '投保数量' });
  await quantity.fill('5');
  const count = async (...tags: string[]) => {
    for (const [index, tag] of tags.entries()) {
      await herd
        .getByRole('textbox', { name: /行(起始|终止)号/ })
        .nth(index)
        .fill(tag);
    }
    await herd.getByRole('button', { name: '按耳标号计算' }).click();
  };
  await count('1', '10', '21', '');
  await count('1', '10', '5', '5');
  await count('甲', '乙');
  await expect.element(quantity).toHaveValue('5');
  await count('1', '10', '21', '30');
  await expect.element(quantity).toHaveValue('18');
  // Longer than a number can tell apart.
  await count('13208320001000000001', '13208320001000000013', '1', '2');
  await expect.element(quantity).toHaveValue('13');
  expect(toasts).toEqual([
    '至少保留一条耳标号/批次号',
    '第2行耳标号/批次号不能为空',
    '第2行耳标号/批次号输入有误，请重新输入',
    '第1行耳标号/批次号输入有误，请重新输入',
  ]);
});
