import { beforeEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { isLoading, resetLoading } from '@/controller/event/loading_event';
import { navigator } from '@/controller/router/navigator';
import { RouterUtil } from '@/controller/router/router_util';
import { AdministrationModel } from '@/model/common/administration_model';
import {
  CustomerListReqDto,
  CustomerListRespDto,
} from '@/model/workbench/policyTasks/customer/customer_list_resp_dto';
import { PageMode } from '@/model/workbench/policyTasks/customer/customer_type';
import type { HistoryCustomerQueryRespDto } from '@/model/workbench/policyTasks/customer/history_customer_query_resp_dto';
import CustomerListPage, {
  chooseFarmers,
} from '@/pages/workBench/policyTasks/customer/customer_list_page';
import { Api } from '@/services/api/api';
import { CustomerService } from '@/services/workbench/policyTasks/customer_service';
import { answerAt, loseAnswers, useSignedInGateway } from '../../../../support/gateway';
import { openMainPage, openScreen } from '../../../../support/screens';
import { recordToasts } from '../../../../support/toasts';

/** On the screen that lies on top. */
const button = (name: string) => page.getByRole('button', { name, exact: true }).last();
const card = (text: string) => page.getByText(text, { exact: true }).last();

/** A whole town of the sample gateway. */
const area = Object.assign(new AdministrationModel(), { administration4: '320832101000' });

beforeEach(openMainPage);

test('a text is looked for as what it seems to be, and a blank one finds everybody', async () => {
  const { requests } = await useSignedInGateway();
  await openScreen(CustomerListPage);
  await expect.element(card('周德贵')).toBeVisible();
  const search = page.getByPlaceholder('请输入客户姓名、证件号码、手机号');
  for (const [text, criterion] of [
    ['周德贵', 'customerName'],
    ['13983016613', 'phoneNumber'],
    ['320832196203204510', 'identifyNumber'],
    [' ', ''],
  ]) {
    requests.length = 0;
    await search.fill(text!);
    await button('搜索').click();
    await vi.waitFor(() => expect(requests).toHaveLength(1));
    const { customerName, phoneNumber, identifyNumber } = await requests[0]!.json();
    const sent = Object.entries({ customerName, phoneNumber, identifyNumber });
    expect(sent.filter(([, value]) => value)).toEqual(criterion ? [[criterion, text]] : []);
  }
});

test('a deleted farmer leaves the list without loading it again', async () => {
  const { state, requests } = await useSignedInGateway();
  state.farmers = state.farmers.slice(0, 1);
  await openScreen(CustomerListPage);
  await button('删除').click();
  await expect.element(page.getByText(/是否删除该农户？\s+周德贵（320\*+4510）/)).toBeVisible();
  requests.length = 0;
  await button('确定').click();
  await expect.element(page.getByText('未查询到符合条件的农户')).toBeVisible();
  expect(requests).toHaveLength(1);
  expect(state.farmers).toEqual([]);
});

test('a household needs targets of its own, which stay chosen when they are opened again', async () => {
  await useSignedInGateway();
  const toasts = recordToasts();
  const chosen = chooseFarmers({
    mode: PageMode.select,
    templateCode: 'T01',
    groupNames: ['投保标的'],
    area,
  });
  await card('周德贵').click();
  await vi.waitFor(() => expect(toasts).toContain('未选择投保标的'));

  const targets = page.getByText('投保标的').first();
  await targets.click();
  await button('确定').click();
  await vi.waitFor(() => expect(toasts).toContain('请选择地块'));
  await card('东头田').click();
  await card('机耕路南田').click();
  await button('确定').click();
  await expect.element(page.getByText('已选2项')).toBeVisible();

  // Opened again, each plot is chosen once.
  await targets.click();
  await expect.element(page.getByRole('img', { name: '已选择' }).nth(1)).toBeInTheDocument();
  await card('东头田').click();
  await button('确定').click();
  await expect.element(page.getByText('已选1项')).toBeVisible();
  await card('周德贵').click();
  await expect.element(page.getByText('已选1条')).toBeVisible();
  await button('确定').click();

  const [farmer] = (await chosen)!;
  const plots = farmer!.targetGroups![0]!.targets.map(({ customerTargetPlantNoDtoList }) =>
    customerTargetPlantNoDtoList!.map(({ areaPlotName }) => areaPlotName),
  );
  expect(plots).toEqual([[], ['机耕路南田']]);
});

test.each(['is confirmed', 'gets no answer'])(
  'what is changed of a chosen farmer reaches the proposal when the save %s',
  async (outcome) => {
    await useSignedInGateway();
    const saved = await CustomerService.queryCustomerDetail('C320832001200');
    saved.customerBasicInfoDto!.mailAddress = '三组20号';
    saved.customerBankInfoDto!.accountNum = '6217000000000000001';
    const readLand = async () =>
      (await CustomerService.queryCustomerTargetInfo('C320832001200'))!.slice(0, 1);
    const [targets, insuredTargets] = [await readLand(), await readLand()];
    saved.customerTargetDtos![0]!.customerTargetPlantNoDtoList![1]!.areaPlotacreage = '4.8';
    const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementation(async () => {
      if (outcome === 'is confirmed') return saved;
      loseAnswers(Api.SAVE_CUSTOMER);
      await CustomerService.saveAppCustomerInfo(saved).catch(() => {});
    });
    const farmer = CustomerListRespDto.with({
      customerCode: 'C320832001200',
      targetGroups: [{ name: '投保标的', targets }],
    });
    const household = CustomerListRespDto.with({
      identifyNumber: '320832196203204510',
      targetGroups: [{ name: '投保标的', targets: insuredTargets }],
    });
    const options = { mode: PageMode.select, templateCode: 'T01' };
    const chosen = chooseFarmers({ ...options, chosen: [farmer], insured: [household] });
    await page.getByRole('button', { name: '编辑' }).first().click();
    await expect.element(card('江苏省淮安市泽安县稻香镇新圩村三组20号')).toBeVisible();
    await button('确定').click();
    expect(await chosen).toMatchObject([
      { identifyType: '01', accountNum: '6217000000000000001', targetGroups: farmer.targetGroups },
    ]);
    for (const [land] of [targets, insuredTargets]) {
      const plots = land!.customerTargetPlantNoDtoList!;
      expect(plots.map(({ areaPlotacreage }) => areaPlotacreage)).toEqual(['6.5', '4.8']);
    }
    open.mockRestore();
  },
);

/** Lets the editor of a farmer save a changed record at once. */
function saveInEditor(saved: HistoryCustomerQueryRespDto): void {
  vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementationOnce(async () => {
    await CustomerService.saveAppCustomerInfo(saved);
    saved.certificates.push(saved.customerBasicInfoDto!.certificate);
    return saved;
  });
}

test('plots are insured as the farmer has them now, and the farmer under the present code', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  const saved = await CustomerService.queryCustomerDetail('C320832001200');
  const targets = (await CustomerService.queryCustomerTargetInfo('C320832001200'))!;
  const farmer = CustomerListRespDto.with({
    customerCode: 'C320832001200',
    targetGroups: [{ name: '投保标的', targets }],
  });
  const options = { mode: PageMode.select, templateCode: 'T01', area };
  const chosen = chooseFarmers({ ...options, chosen: [farmer] });
  await expect.element(page.getByText('已选3项')).toBeVisible();

  const [near, far] = saved.customerTargetDtos!;
  far!.customerTargetPlantNoDtoList![0]!.areaPlotacreage = '3.9';
  saved.customerBasicInfoDto!.identifyNumber = '320832196203204529';
  saveInEditor(saved);
  // Nobody may confirm the choice with the certificate before.
  resetLoading();
  let isCovered = false;
  answerAt(Api.QUERY_CUSTOMER_LIST, (request, ask) => {
    isCovered ||= isLoading();
    return ask(request);
  });
  await page.getByRole('button', { name: '编辑' }).first().click();
  await vi.waitFor(() => expect(isCovered).toBe(true));
  await vi.waitFor(() => expect(farmer.customerCode).toBe(state.farmers[0]!.customerCode));
  await expect.element(page.getByText('已选3项')).toBeVisible();
  const plots = targets.flatMap((target) => target.customerTargetPlantNoDtoList!);
  expect(plots.at(-1)).toMatchObject({ areaPlotNo: 'XW-0207', areaPlotacreage: '3.9' });

  // Where one is gone, the farmer's land has to be chosen again, beginning with the others.
  near!.customerTargetPlantNoDtoList!.pop();
  saveInEditor(saved);
  await page.getByRole('button', { name: '编辑' }).first().click();
  await vi.waitFor(() => expect(toasts).toContain('未选择投保标的'));
  await expect.element(page.getByText('已选1条')).not.toBeInTheDocument();
  await page.getByText('投保标的').first().click();
  await vi.waitFor(() => expect(toasts).toContain('原选的部分标的已更改，请重新选择'));
  await button('确定').click();
  await expect.element(page.getByText('已选2项')).toBeVisible();
  await button('取消').click();
  expect(await chosen).toBeUndefined();
});

test('whoever is entered over a farmer takes neither their row nor their place in the proposal', async () => {
  await useSignedInGateway();
  const saved = await CustomerService.queryCustomerDetail('C320832001200');
  const person = { customerName: '钱有福', identifyNumber: '320832197903054418' };
  Object.assign(saved.customerBasicInfoDto!, person);
  saved.certificates = [];
  const [zhou] = (await CustomerService.queryCustomerListInfo(
    CustomerListReqDto.with({ pageNo: 1 }),
  ))!.content!;
  const household = CustomerListRespDto.with({ ...zhou });
  chooseFarmers({ mode: PageMode.select, templateCode: 'T01', insured: [household] });
  await expect.element(card('周德贵')).toBeVisible();
  saveInEditor(saved);
  await page.getByRole('button', { name: '编辑' }).first().click();
  await expect.element(card('钱有福')).toBeVisible();
  await expect.element(card('周德贵')).toBeVisible();
  expect(household).toEqual(zhou);
});

test('who leaves without a choice leaves the chosen targets as they were', async () => {
  await useSignedInGateway();
  const targets = (await CustomerService.queryCustomerTargetInfo('C320832001200'))!;
  const farmer = CustomerListRespDto.with({
    customerCode: 'C320832001200',
    targetGroups: [{ name: '投保标的', targets }],
  });
  const chosen = chooseFarmers({
    mode: PageMode.select,
    templateCode: 'T01',
    chosen: [farmer],
    area,
  });
  expect(navigator.isWatermarked).toBe(true);
  await page.getByText('投保标的').first().click();
  await card('东头田').click();
  await button('确定').click();
  await expect.element(page.getByText('已选2项')).toBeVisible();
  await button('取消').click();
  expect(await chosen).toBeUndefined();
  expect(farmer.targetGroups).toEqual([{ name: '投保标的', targets }]);
});

test('an ear tag can be chosen again only by whom the proposal has insured with it', async () => {
  const { state } = await useSignedInGateway();
  const toasts = recordToasts();
  const keeper = state.farmers.find(({ customerCode }) => customerCode === 'C320832001202')!;
  const [herd] = (await CustomerService.queryCustomerTargetInfo('C320832001202'))!;
  state.farmers = [keeper];
  const targetGroups = [{ name: '投保标的', targets: [herd!] }];
  const insured = CustomerListRespDto.with({ customerName: '吴凤霞', targetGroups });
  insured.identifyNumber = '320832196803154127';
  const options = { mode: PageMode.select, templateCode: 'T02', groupNames: ['投保标的'], area };
  chooseFarmers({ ...options, insured: [insured] });
  await page.getByText('投保标的').first().click();
  await card('前庄母猪舍').click();
  await button('确定').click();
  await card('王宝林').click();
  await vi.waitFor(() => expect(toasts).toContain('耳标号 132083200010001 已经被吴凤霞选择了'));

  // Under a mistyped certificate it is his own.
  const { customerName, identifyNumber } = keeper.customerBasicInfoDto;
  Object.assign(insured, { customerName, identifyNumber: identifyNumber!.slice(0, -1) });
  await card('王宝林').click();
  await expect.element(page.getByText('已选1条')).toBeVisible();
});

test('land that is added along with a corrected certificate can be chosen at once', async () => {
  const { state } = await useSignedInGateway();
  const [farmer] = state.farmers;
  state.farmers = [farmer!];
  const saved = await CustomerService.queryCustomerDetail(farmer!.customerCode);
  const land = farmer!.customerTargetDtos;
  farmer!.customerTargetDtos = [];
  vi.spyOn(RouterUtil, 'navigateWithMap').mockImplementationOnce(async () => {
    const identifyNumber = '320832196203204518';
    saved.customerBasicInfoDto!.identifyNumber = identifyNumber;
    // The gateway makes another farmer of that, and the user has deleted the one before.
    farmer!.customerCode = 'C2';
    Object.assign(farmer!, { customerTargetDtos: land });
    farmer!.customerBasicInfoDto.identifyNumber = identifyNumber;
    return saved;
  });
  chooseFarmers({ mode: PageMode.select, templateCode: 'T01', groupNames: ['投保标的'], area });
  await page.getByText('投保标的').first().click();
  await button('新增标的').click();
  await expect.element(card('东头田')).toBeVisible();
});

test('a farmer without fitting land leads into the editor, whose changes show in the list', async () => {
  await useSignedInGateway();
  const saved = await CustomerService.queryCustomerDetail('C320832001200');
  saved.customerBasicInfoDto!.phoneNumber = '13900000000';
  const open = vi.spyOn(RouterUtil, 'navigateWithMap').mockResolvedValue(saved);
  const options = { mode: PageMode.select, templateCode: 'T03', groupNames: ['投保标的'], area };
  chooseFarmers(options);
  await page.getByText('投保标的').first().click();
  await button('新增标的').click();
  expect(open).toHaveBeenCalledWith(
    '/customer_main/',
    expect.objectContaining({ pageIndex: 2, pageIndex_land: 2 }),
  );
  open.mockRestore();
  await button('选择其他农户').click();
  await expect.element(card('13900000000')).toBeVisible();
});
