import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import type { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { AdjustmentBasicPage } from '@/pages/workBench/claimTasks/adjustment/adjustment_basic_page';
import { updateAdjustment } from '@/pages/workBench/claimTasks/adjustment/update_adjustment';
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

test('households are added, given to somebody and deleted', async () => {
  await useSignedInGateway();
  const { adjustment, persons } = await showStepOf(samples.rice, AdjustmentBasicPage);
  const households = adjustment.prplvirturlitemDtos!;
  await field('赔付金额(元)').first().fill('1200.5');
  await field('一卡通').first().fill('6');
  await button('新增').first().click();
  await insured.nth(1).click();
  await button('确定').click();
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

test('who had a household stays the payee until the user enters who has it now', async () => {
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  const { adjustment, persons } = editor;
  const households = adjustment.prplvirturlitemDtos!;
  const payees = () =>
    adjustment.payments!.map((payment) => [payment.payfeename, payment.unitname]);
  const [first, second] = payees();
  expect(second![1]).toBeTruthy();
  await showStep(AdjustmentBasicPage, editor);
  await button('删除').last().click();
  await button('确定').click();
  await button('新增').click();
  const known = [first![0], second![0]];
  const stranger = persons.find(({ familyname }) => !known.includes(familyname))!;
  households[1]!.updateHouseinfo(stranger);
  await button('下一步').click();
  await expect.element(page.getByText('费用信息')).toBeVisible();
  expect(payees()).toEqual([first, second]);
});

test('two people whose losses were mixed up get each other’s amount', async () => {
  await useSignedInGateway();
  const editor = (await openCase(samples.rice)).editor!;
  const { adjustment, persons } = editor;
  const [line, other] = adjustment.prplvirturlitemDtos!;
  const { familyname: first, lossamount: most } = line!;
  const { familyname: second, lossamount: least } = other!;
  const personOf = (name: unknown) => persons.find(({ familyname }) => familyname === name)!;
  const give = (household: PrplvirturlitemDto, name: unknown) => {
    household.updateHouseinfo(personOf(name));
    updateAdjustment(editor);
  };
  const paid = () =>
    Object.fromEntries(adjustment.payments!.map((row) => [row.payfeename, row.payreffee]));
  give(line!, second);
  give(other!, first);
  expect(paid()).toEqual({ [first!]: least, [second!]: most });
  give(line!, first);
  give(other!, second);
  expect(paid()).toEqual({ [first!]: most, [second!]: least });
  expect(adjustment.payments!.every(({ unitname }) => unitname)).toBe(true);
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
