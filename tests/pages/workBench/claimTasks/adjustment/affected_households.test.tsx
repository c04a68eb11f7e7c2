import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { PrplclaimpaymentDto } from '@/model/workbench/claimTasks/adjustment/prplclaimpayment_dto';
import { AdjustmentBasicPage } from '@/pages/workBench/claimTasks/adjustment/adjustment_basic_page';
import { updateAdjustment } from '@/pages/workBench/claimTasks/adjustment/update_adjustment';
import { payeesWithoutHousehold } from '@/pages/workBench/claimTasks/widgets/pay_to';
import { useSignedInGateway } from '../../../../support/gateway';
import { recordToasts } from '../../../../support/toasts';
import { openCase, samples, showStep, showStepOf } from './case';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const field = (name: string) => page.getByRole('textbox', { name });
const insured = page.getByRole('button', { name: '被保人' });

test('of six households five are shown, which can be looked at but not worked on', async () => {
  const toasts = recordToasts();
  await useSignedInGateway();
  const { adjustment } = await showStepOf(samples.sixHouseholds, AdjustmentBasicPage);
  await expect.element(page.getByText('剩余信息未展示，请在PC端查看及编辑')).toBeVisible();
  expect(insured.elements()).toHaveLength(5);
  await button('新增').first().click();
  await button('下一步').click();
  expect(toasts).toEqual(['更多信息请去PC端进行操作', '该单分户过多，请移至PC端操作']);
  expect(adjustment.prplvirturlitemDtos).toHaveLength(6);
});

test('another person, or another card, drops the payments that were made for a household', async () => {
  await useSignedInGateway();
  const { adjustment, persons } = await showStepOf(samples.rice, AdjustmentBasicPage);
  const households = adjustment.prplvirturlitemDtos!;
  const pay = () => {
    adjustment.householdPaymentDtoList = [new PrplclaimpaymentDto()];
    adjustment.mergedPaymentDtoList = [new PrplclaimpaymentDto()];
  };
  const payments = () => [adjustment.householdPaymentDtoList, adjustment.mergedPaymentDtoList];

  pay();
  await insured.first().click();
  await button('确定').click();
  await field('赔付金额(元)').first().fill('1200.5');
  expect(payments()).toMatchObject([[{}], [{}]]);
  await field('一卡通').first().fill('6');
  expect(payments()).toEqual([[], []]);

  await button('新增').first().click();
  pay();
  await insured.nth(1).click();
  await button('确定').click();
  expect(payments()).toEqual([[], []]);
  const [{ familyname, policyno }] = persons as [(typeof persons)[0]];
  expect(households).toMatchObject([
    { serialno: 1, lossamount: 1200.5, cardnumber: '6' },
    { serialno: 3, familyname, policyno, currency: 'CNY', deathunit: '1', lossamount: null },
    { serialno: 2 },
  ]);
  await expect.element(insured.nth(1)).toHaveTextContent(`${familyname}-水稻完全成本保险-水稻-1`);

  await button('删除').nth(1).click();
  await button('确定').click();
  expect(households.map(({ serialno }) => serialno)).toEqual([1, 2]);
});

test('nothing is paid when no household is left', async () => {
  await useSignedInGateway();
  const { adjustment } = await showStepOf(samples.rice, AdjustmentBasicPage);
  expect(adjustment.saveSumPaidReqDto!.sumdutypaid).toBe(46662);
  await button('新增').first().click();
  // Only the new one stays, which is nobody's yet.
  for (const household of [button('删除').first(), button('删除').last()]) {
    await household.click();
    await button('确定').click();
  }
  await button('下一步').click();
  await expect.element(page.getByText('暂无数据')).toBeVisible();
  expect(adjustment.saveSumPaidReqDto!.sumdutypaid).toBe(0);
});

test('the quantities of the case follow its households until others are entered', async () => {
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  const { adjustment, facts } = editor;
  const [first] = adjustment.prplvirturlitemDtos!;
  adjustment.prplvirturlitemDtos = [first!];
  updateAdjustment(editor);
  const { lossquantity: lossesnumber } = first!;
  expect(adjustment.saveAdjustBasicReqDto).toMatchObject({ damageinsured: 1, lossesnumber });
  facts.lossesnumber = 50;
  Object.assign(first!, { lossquantity: 40, disasterarea: 45 });
  updateAdjustment(editor);
  expect(facts).toMatchObject({ lossesnumber: 50, disasterarea: 45 });
});

test('a new household isn’t paid what was entered for a deleted one', async () => {
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  const { adjustment, persons } = editor;
  const households = adjustment.prplvirturlitemDtos!;
  const payees = () => adjustment.payments!.map(({ payfeename }) => payfeename);
  const before = payees();
  await showStep(AdjustmentBasicPage, editor);
  await button('删除').last().click();
  await button('确定').click();
  await button('新增').click();
  const stranger = persons.find(({ familyname }) => !before.includes(familyname))!;
  households[1]!.updateHouseinfo(stranger);
  await button('下一步').click();
  await expect.element(page.getByText('费用信息')).toBeVisible();
  expect(payees()).toEqual(before);
  expect(payeesWithoutHousehold(adjustment.payments, households, persons)).toEqual([before[1]]);
});

test('two people whose losses were mixed up get each other’s payment', async () => {
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  const { adjustment, persons } = editor;
  const paid = () =>
    adjustment.payments!.map(({ payfeename, payreffee }) => [payfeename, payreffee]);
  const [[first, most], [second, least]] = paid() as [unknown[], unknown[]];
  const [line, other] = adjustment.prplvirturlitemDtos!;
  const personOf = (name: unknown) => persons.find(({ familyname }) => familyname === name)!;
  line!.updateHouseinfo(personOf(second));
  updateAdjustment(editor);
  other!.updateHouseinfo(personOf(first));
  updateAdjustment(editor);
  const swapped = [
    [second, most],
    [first, least],
  ];
  expect(paid()).toEqual(swapped);
  line!.updateHouseinfo(personOf(first));
  other!.updateHouseinfo(personOf(second));
  updateAdjustment(editor);
  expect(paid()).toEqual([
    [first, most],
    [second, least],
  ]);
});

test('the degree of a loss stays within 100 %', async () => {
  await useSignedInGateway();
  const { adjustment } = await showStepOf(samples.sow, AdjustmentBasicPage);
  const [sow] = adjustment.prplvirturlitemDtos!;
  await expect.element(field('耳标号区间')).toBeVisible();
  const degree = field('损失程度(%)');
  await degree.fill('37.5');
  await degree.fill('150');
  expect(sow!.lossdegree).toBe(37.5);
  await button('增加').click();
  await expect.element(degree).toHaveValue('38.5');
  await degree.fill('0.5');
  await button('减少').click();
  expect(sow!.lossdegree).toBe(0);
  await degree.fill('-5');
  expect(sow!.lossdegree).toBe(0);
});
