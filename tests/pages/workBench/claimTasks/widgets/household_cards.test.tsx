import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { cleanup } from 'vitest-browser-react';
import { ChipDto } from '@/model/common/chip_dto';
import { HouseholdinfoDto } from '@/model/workbench/claimTasks/filingcase/householdinfo_resp_dto';
import { QueryToClaimDto } from '@/model/workbench/claimTasks/filingcase/query_to_claim_res_dto';
import { PrplvirturlitemDto } from '@/model/workbench/claimTasks/prplvirturlitem_dto';
import { AdjustmentBenifitInfo } from '@/pages/workBench/claimTasks/widgets/adjustment_benifit_info';
import {
  HouseholdCards,
  type HouseholdLook,
} from '@/pages/workBench/claimTasks/widgets/household_cards';
import { openScreen } from '../../../../support/screens';

const button = (name: string) => page.getByRole('button', { name, exact: true });
const row = (name: string) => page.getByRole('button', { name });
const degree = page.getByRole('textbox', { name: '损失程度(%)' });

const shared = { itemkindno: 1, kindname: '水稻保险', itemdetailname: '水稻', policyno: '213' };
/** One person with two plots, and two others under the same coverage. */
const persons = [
  {
    familyname: '朱立军',
    familyno: 1,
    identifynumber: '3208',
    areaplotno: 'A1',
    areaplotacreage: '12.5',
  },
  {
    familyname: '朱立军',
    familyno: 1,
    identifynumber: '3208',
    areaplotno: 'A2',
    areaplotacreage: '一亩',
  },
  { familyname: '葛红梅', familyno: 2, identifynumber: '3209', quantity: 30, cardnumber: '6217' },
].map((person) => QueryToClaimDto.fromJson({ ...shared, ...person }));

const lineAbout = (person: QueryToClaimDto) => {
  const line = HouseholdinfoDto.with({ serialno: 1, lossamount: 800 });
  line.updateHouseinfo(person);
  return Object.assign(line, { lossdegree: 40 });
};

async function open(view: () => React.ReactNode) {
  await cleanup();
  await openScreen(view);
}

const look: HouseholdLook = { insured: () => null, contact: () => null, capsDegree: true };

const openCards = (lines: HouseholdinfoDto[], options: object = {}) =>
  open(() => (
    <HouseholdCards
      look={look}
      lines={lines}
      persons={persons}
      unit="亩"
      riskcode="3101"
      canEdit
      keepsLast
      onAdd={() => {}}
      onDelete={() => {}}
      notice={(hidden) => `剩余${hidden}条`}
      {...options}
    />
  ));

test('the picker opens at the plot that a line is about, and a choice keeps the losses', async () => {
  const line = lineAbout(persons[1]!);
  // The policy was endorsed since.
  Object.assign(line, { cardnumber: '6230', residualinsurance: 500 });
  persons[1]!.residualinsurance = 900;
  await openCards([line]);
  await row('被保人').click();
  await button('确定').last().click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(line).toMatchObject({ landparcelnumber: 'A2', insuredobjectnumber: 0, lossamount: 800 });
  expect(line).toMatchObject({ cardnumber: '6230', residualinsurance: 900 });

  await row('被保人').click();
  const wheel = page.getByRole('listbox').element() as HTMLElement;
  wheel.focus();
  await page.getByRole('option', { name: '葛红梅' }).click();
  await button('确定').click();
  await expect.element(row('被保人')).toHaveTextContent('葛红梅-水稻保险-水稻-1');
  expect(line).toMatchObject({ insuredobjectnumber: 30, lossdegree: 0, lossamount: 800 });
});

test('plots and namesakes can be told apart where one is chosen', async () => {
  const people = [
    ['朱立军', '320832198507096159', 'XW-0008', '42.5'],
    ['朱立军', '320832198507096159', 'XW-0009', '17.9'],
    ['葛红梅', '320832197706122140', 'XW-0121', '5'],
    ['葛红梅', '320832198801015526', 'XW-0122', '5'],
    ['徐兰英', '320832197109183623', 'DT-0031', '8.1'],
  ].map(([familyname, identifynumber, areaplotno, areaplotacreage]) =>
    QueryToClaimDto.fromJson({
      ...shared,
      familyname,
      identifynumber,
      areaplotno,
      areaplotacreage,
    }),
  );
  await openCards([lineAbout(people[0]!)], { persons: people });
  await row('被保人').click();
  const options = page.getByRole('option');
  await expect.element(options.first()).toBeVisible();
  expect(options.elements().map(({ textContent }) => textContent)).toEqual([
    '朱立军-水稻保险-水稻-1（证件尾号6159，XW-0008，42.5亩）',
    '朱立军-水稻保险-水稻-1（证件尾号6159，XW-0009，17.9亩）',
    '葛红梅-水稻保险-水稻-1（证件尾号2140，XW-0121，5亩）',
    '葛红梅-水稻保险-水稻-1（证件尾号5526，XW-0122，5亩）',
    '徐兰英-水稻保险-水稻-1',
  ]);
});

test('the picker opens at the person that a line is about, and nothing changes by "确定"', async () => {
  const herds = [
    { batchnumber: 'E1', quantity: 5, residualinsurance: 500 },
    { batchnumber: 'E2', quantity: 6, residualinsurance: 600 },
    // Only their size tells these apart.
    { quantity: 7, residualinsurance: 700 },
    { quantity: 8, residualinsurance: 800 },
  ].map((herd) =>
    QueryToClaimDto.fromJson({ ...shared, familyname: '朱立军', familyno: 1, ...herd }),
  );
  const other = persons[2]!;
  const corrected = Object.assign(lineAbout(herds[1]!), { earlabrange: 'E3', cardnumber: '6230' });
  for (const line of [...herds.map(lineAbout), corrected]) {
    const before = line.toJson();
    await openCards([line], { persons: [other, ...herds], riskcode: '3201' });
    await row('被保人').click();
    await button('确定').last().click();
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
    expect(line.toJson()).toEqual(before);
  }
});

test('a registration takes 100 for a higher loss degree', async () => {
  const line = lineAbout(persons[0]!);
  expect(line.insuredobjectnumber).toBe(12.5);
  await openCards([line]);
  for (const [typed, stored] of [
    ['99.5', 99.5],
    ['150', 100],
    // What can't be read changes nothing.
    ['四十', 100],
    ['0.3', 0.3],
  ] as const) {
    await degree.fill(typed);
    expect(line.lossdegree).toBe(stored);
  }
  await button('增加').click();
  expect(line.lossdegree).toBe(1.3);
  await expect.element(degree).toHaveValue('1.3');
  await button('减少').click();
  await button('减少').click();
  expect(line.lossdegree).toBe(0);
});

test('five lines are shown, and a single one stays', async () => {
  await openCards(Array.from({ length: 7 }, () => lineAbout(persons[0]!)));
  await expect.element(page.getByText('剩余2条')).toBeVisible();
  expect(row('被保人').elements()).toHaveLength(5);
  await openCards([lineAbout(persons[0]!)]);
  await vi.waitFor(() => expect(button('新增').elements()).toHaveLength(1));
  await expect.element(button('删除')).not.toBeInTheDocument();
  await openCards([lineAbout(persons[0]!)], { canEdit: false });
  await expect.element(button('新增')).not.toBeInTheDocument();
  expect(page.getByRole('textbox').elements()).toEqual([]);
  expect(row('被保人').elements()).toEqual([]);
});

test('an adjustment counts in the unit of the case', async () => {
  const line = PrplvirturlitemDto.with({ riskcode: '3201', lossdegree: 40 });
  await open(() => (
    <AdjustmentBenifitInfo
      canEdit
      persons={persons}
      households={[line]}
      unit={ChipDto.of('2', '头')}
      onAdd={() => {}}
      onDelete={() => {}}
    />
  ));
  await row('被保人').click();
  await button('确定').last().click();
  await expect.element(row('被保人')).toHaveTextContent('朱立军');
  expect(line).toMatchObject({ currency: 'CNY', killunit: '2', policyno: '213', lossdegree: 40 });
  await page.getByRole('textbox', { name: '一卡通' }).fill('6228');
  expect(line.cardnumber).toBe('6228');

  await degree.fill('150');
  expect(line.lossdegree).toBe(40);
  (document.activeElement as HTMLElement).blur();
  await expect.element(degree).toHaveValue('40');
});
