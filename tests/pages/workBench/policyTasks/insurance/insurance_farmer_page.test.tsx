import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { CustomerTargetDto } from '@/model/workbench/policyTasks/customer/customer_target_dto';
import InsuranceFarmerPage, {
  openFarmer,
} from '@/pages/workBench/policyTasks/insurance/insurance_farmer_page';
import { useSignedInGateway } from '../../../../support/gateway';
import { openMainPage, openScreen } from '../../../../support/screens';
import { samples } from './steps/base_step';

/** Title and value of the rows below a heading. */
const rowsBelow = (heading: string) => {
  const section = page.getByRole('heading', { name: heading }).first().element();
  const rows = section.closest('section')!.querySelectorAll('div > span:first-child');
  return Object.fromEntries(
    [...rows].map((title) => [title.textContent, title.nextElementSibling?.textContent]),
  );
};

test('a stored household shows its herds', async () => {
  const { state } = await useSignedInGateway();
  const keeper = state.farmers.find(({ customerCode }) => customerCode === 'C320832001202')!;
  const { identifyNumber } = keeper.customerBasicInfoDto;
  keeper.customerBasicInfoDto.regisCardFlag = '01';
  const map = { businessNo: samples.herd, identifyNumber, itemName: '育肥猪' };
  await openScreen(InsuranceFarmerPage, { map });
  await expect.element(page.getByText('王宝林').first()).toBeVisible();
  expect(rowsBelow('基本信息')).toMatchObject({
    农户类型: '个人',
    性别: '男',
    是否建档立卡户: '是',
    '国籍/地区': '中国',
  });
  expect(rowsBelow('银行信息')).toMatchObject({ 开户网点所在城市: '淮安市', 收款人户名: '王宝林' });
  expect(rowsBelow('投保标的-育肥猪')).toMatchObject({
    养殖地点: '前庄育肥舍',
    '耳标号/批次号': '132083200010101-132083200010260',
  });
});

test('a unit that was chosen shows what was chosen of it', async () => {
  await useSignedInGateway();
  const target = (templateCode: string, areaPlotName: string) =>
    CustomerTargetDto.fromJson({
      templateCode,
      administrationcname4: '稻香镇',
      customerTargetPlantNoDtoList: [{ areaPlotName: '一' }, { areaPlotName }],
    });
  await openMainPage();
  openFarmer({
    customerCode: 'C320832001203',
    coverages: '水稻、小麦',
    targetGroups: [
      { name: '钢架大棚保险', targets: [target('T04', '二号大棚')] },
      { name: '投保标的', targets: [target('T01', '北圩二号田')] },
    ],
  });
  await expect.element(page.getByText('农民专业合作社', { exact: true })).toBeVisible();
  expect(Object.keys(rowsBelow('基本信息')).join(' ')).toBe(
    '农户类型 农户姓名 证件类型 证件有效期 农业主类型 手机号码 邮箱 国籍/地区 邮政编码 通讯地址 详细地址',
  );
  expect(rowsBelow('投保标的-钢架大棚保险')).toMatchObject({ 地块名称: '二号大棚' });
  expect(rowsBelow('投保标的-水稻、小麦')).toMatchObject({
    投保行政区划: '稻香镇',
    地块名称: '北圩二号田',
  });
  expect(page.getByRole('heading', { name: 'NO.2' }).elements()).toHaveLength(2);
});
