import { beforeEach, expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { ChipDto } from '@/model/common/chip_dto';
import { ChooseDialog } from '@/widgets/pickers/choose_dialog';
import { confirmed, heard, openForm, tap } from './picker';

const coverages = (
  [
    ['A01', '水稻', '1', '1'],
    ['A01', '水稻', '2', '2'],
    ['A01', '水稻', '3', '2'],
    ['B02', '小麦', '2', '1'],
  ] as const
).map(([code, name, serialnum, flag]) =>
  Object.assign(ChipDto.of(code, name), { serialnum, flag }),
);
const [first, second, third, fourth] = coverages;

const row = (name: string) => page.getByRole('checkbox', { name });

beforeEach(openForm);

test('the items chosen before come first, then the others as they were tapped', async () => {
  ChooseDialog.multy(heard, ['B02,2', 'A01,2'], coverages);
  await expect.element(row('附加险   A01-水稻-2')).toBeChecked();
  await expect.element(row('附加险   A01-水稻-3')).not.toBeChecked();
  await row('A01-水稻-3').click();
  await row('主险       A01-水稻-1').click();
  expect(await confirmed()).toEqual([second, fourth, third, first]);
});

test('a second tap takes an item out again', async () => {
  ChooseDialog.multy(heard, ['A01,1'], coverages);
  for (const name of ['A01-水稻-1', 'B02-小麦-2', 'B02-小麦-2']) await row(name).click();
  expect(await confirmed()).toEqual([]);
});

test('a cancelled change is not reported', async () => {
  ChooseDialog.multy(heard, [], coverages);
  await row('A01-水稻-1').click();
  await tap('取消');
  expect(heard).not.toHaveBeenCalled();
});
